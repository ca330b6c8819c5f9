using Vellaro.Server.Battle;

namespace Vellaro.Server.Store;

/// A battle from its start record to its settlement.
internal sealed class BattleRecord
{
    public required string Room { get; init; }
    public required List<BattleSide> Sides { get; init; }
    public long Begun { get; init; }

    /// The client's number for this kind of battle.
    public int Mode { get; init; }

    /// Moves of both sides, without those won on the board.
    public int Moves { get; init; }

    /// Points that bring its stars, where there is no rival.
    public int[] Goals { get; init; } = [];

    /// How strong the computer plays in it.
    public int Level { get; init; }

    public BattleSide? SideOf(Player player) => Sides.Find(side => side.Player == player.Id);
}

internal sealed class BattleSide
{
    /// 0 for the computer.
    public long Player { get; init; }
    public int Card { get; init; }
    public int[] Perks { get; init; } = [];

    public bool HasPaid { get; set; }

    /// Perks that it has taken from the player.
    public int[] PaidPerks { get; set; } = [];

    /// Trophies count twice for who began on fire.
    public bool IsOnFire { get; set; }

    /// What the player was told of the end.
    public Settlement? Settlement { get; set; }
}
