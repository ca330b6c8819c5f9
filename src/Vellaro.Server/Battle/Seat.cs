using Vellaro.Server.Players;

namespace Vellaro.Server.Battle;

/// A player's place in a search and then in a battle. Its ticket identifies the player on the socket, even after a break.
internal sealed class Seat(string ticket, Player player, BattleSide side, int mode, string friend, TimeSpan since)
{
    private List<byte[]> _frames = [];

    public string Ticket => ticket;
    public long PlayerId => player.Id;
    public Player Player => player;
    public BattleSide Side => side;
    public int Mode => mode;

    /// The player this one is waiting for; empty for anybody.
    public string Friend => friend;

    /// Those who were asked to join, but don't want to.
    public HashSet<long> Declined { get; } = [];

    public Line? Line { get; set; }
    public Room? Room { get; set; }

    /// When the player arrived.
    public TimeSpan Since { get; } = since;

    /// When their last frame came in a battle, except for emotes, or before that, when the friend was last seen; and when their
    /// connection broke, if it is broken.
    public TimeSpan Heard { get; set; } = since;
    public TimeSpan? Gone { get; set; }

    /// How long they had been away before that, in all.
    public TimeSpan Away { get; set; }

    /// The final scores as the player reported them, starting with the side that moved first.
    public int[]? Report { get; set; }

    /// The time left in the player's turn as last reported, in hundredths of a second, and when that was; null if not reported yet.
    public (int Hundredths, TimeSpan At)? TimeLeft { get; private set; }

    /// The player gave up, or moved on to another battle.
    public bool HasLeft { get; set; }

    /// Everything the player has sent so far, in order: frame number n is at n - 1.
    public IReadOnlyList<byte[]> Frames => _frames;

    public void Keep(byte[] frame)
    {
        _frames.Add(frame);
        if (frame[0] == Battle.Frames.Turn)
            TimeLeft = null;
    }

    /// False for time that would come back within a turn: clocks only run down or stand still.
    public bool TellTimeLeft(int hundredths, TimeSpan now)
    {
        if (hundredths > TimeLeft?.Hundredths)
            return false;
        TimeLeft = (Math.Max(0, hundredths), now);
        return true;
    }

    /// They are only needed until the battle is over, but the seat stays for those who ask for the result later.
    public void ForgetFrames() => _frames = [];

    /// Friends are matched with each other, everybody else with whoever comes.
    public bool Suits(Seat other) => other.PlayerId != PlayerId && mode == other.Mode
        && (friend == "" && other.Friend == "" || friend == other.Player.Uid && other.Friend == player.Uid);
}
