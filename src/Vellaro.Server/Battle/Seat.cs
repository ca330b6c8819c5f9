using Vellaro.Server.Store;

namespace Vellaro.Server.Battle;

/// A player's place in a search and then in a battle. Its ticket stands for the player on the socket, also after a break.
internal sealed class Seat(string ticket, Player player, BattleSide side, int mode, string friend, TimeSpan since)
{
    private readonly List<byte[]> _frames = [];
    private readonly HashSet<int> _usedPerks = [];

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

    /// Perks that were pressed and not taken back.
    public IReadOnlyCollection<int> UsedPerks => _usedPerks;

    public void Abandon() => HasLeft = Report == null;

    public void Keep(byte[] frame)
    {
        _frames.Add(frame);
        var (first, second) = (Battle.Frames.At(frame, 1), Battle.Frames.At(frame, 2));
        switch (frame[0])
        {
            case Battle.Frames.Turn:
                Turn = (first, second);
                break;
            case Battle.Frames.Perk:
                _usedPerks.Add(first);
                break;
            case Battle.Frames.PerkTakenBack:
                _usedPerks.Remove(first);
                break;
        }
    }

    /// Friends wait for each other, the others for whoever comes.
    public bool Suits(Seat other) => other.PlayerId != PlayerId && mode == other.Mode
        && (friend == "" && other.Friend == "" || friend == other.Player.Uid && other.Friend == player.Uid);

    public int Mode => mode;

    /// The player for whom this one waits; empty for anybody.
    public string Friend => friend;
}
