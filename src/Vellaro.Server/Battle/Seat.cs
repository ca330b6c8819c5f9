using Vellaro.Server.Store;

namespace Vellaro.Server.Battle;

/// A player's place in a search and then in a battle. Its ticket stands for the player on the socket, also after a break.
internal sealed class Seat(string ticket, Player player, BattleSide side, int mode, string friend, TimeSpan since)
{
    private readonly List<byte[]> _frames = [];

    public string Ticket => ticket;
    public long PlayerId => player.Id;
    public Player Player => player;
    public BattleSide Side => side;
    public Line? Line { get; set; }
    public Room? Room { get; set; }

    /// When it came, and later when its last frame did, or when its connection broke.
    public TimeSpan Since { get; set; } = since;

    /// What it says of the end: own score, other score, whether it gives up.
    public (int Own, int Other, bool HasGivenUp)? Report { get; set; }

    /// Went on without the battle, before its end.
    public bool HasLeft { get; private set; }

    /// All that it has sent so far, in order: the frame with the number n at n - 1.
    public IReadOnlyList<byte[]> Frames => _frames;

    /// The last turn for which it was ready.
    public (int Round, int Side) Turn { get; private set; }

    public void Abandon() => HasLeft = Report == null;

    public void Keep(byte[] frame)
    {
        _frames.Add(frame);
        if (frame[0] == Battle.Frames.Turn)
            Turn = (Battle.Frames.At(frame, 1), Battle.Frames.At(frame, 2));
    }

    /// Friends wait for each other, the others for whoever comes.
    public bool Suits(Seat other) => other.PlayerId != PlayerId && mode == other.Mode
        && (friend == "" && other.Friend == "" || friend == other.Player.Uid && other.Friend == player.Uid);

    private int Mode => mode;
    private string Friend => friend;
}
