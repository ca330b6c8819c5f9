using Vellaro.Server.Players;

namespace Vellaro.Server.Battle;

/// A player's place in a search and then in a battle. Its ticket identifies the player on the socket, even after a break.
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

    /// When the player arrived; later, when their last frame came or their connection broke.
    public TimeSpan Since { get; set; } = since;

    /// The player's report of the result: own score, the other's score, whether they gave up.
    public (int Own, int Other, bool HasGivenUp)? Report { get; set; }

    /// What the player last said about the time left in their turn, in hundredths of a second; null before they did.
    public int? TimeLeft { get; set; }

    /// The player moved on before the battle ended.
    public bool HasLeft { get; private set; }

    /// Everything the player has sent so far, in order: frame number n is at n - 1.
    public IReadOnlyList<byte[]> Frames => _frames;

    /// The last turn the player was ready for.
    public (int Round, int Side) Turn { get; private set; }

    /// Perks that were used and not taken back.
    public IReadOnlyCollection<int> UsedPerks => _usedPerks;

    public void Abandon() => HasLeft = Report == null;

    public void Keep(byte[] frame)
    {
        _frames.Add(frame);
        var (first, second) = (Battle.Frames.At(frame, 1), Battle.Frames.At(frame, 2));
        switch (frame[0])
        {
            case Battle.Frames.Turn:
                (Turn, TimeLeft) = ((first, second), null);
                break;
            case Battle.Frames.Perk:
                _usedPerks.Add(first);
                break;
            case Battle.Frames.PerkTakenBack:
                _usedPerks.Remove(first);
                break;
        }
    }

    /// Friends are matched with each other, everybody else with whoever comes.
    public bool Suits(Seat other) => other.PlayerId != PlayerId && mode == other.Mode
        && (friend == "" && other.Friend == "" || friend == other.Player.Uid && other.Friend == player.Uid);

    public int Mode => mode;

    /// The player this one is waiting for; empty for anybody.
    public string Friend => friend;
}
