using Vellaro.Server.Battle;

namespace Vellaro.Server.Store;

/// All that a player owns and has done.
internal sealed class Player
{
    public long Id { get; set; }
    public string Name { get; set; } = "";
    public string Region { get; set; } = "";
    public string Language { get; set; } = "";
    public string Icon { get; set; } = "";
    public string Avatar { get; set; } = "";
    public int Frame { get; set; }
    public long Created { get; init; }

    /// Has seen the lobby.
    public bool HasEntered { get; set; }

    public long Coins { get; set; }
    public int Cups { get; set; }
    public int MaxCups { get; set; }
    public int Stars { get; set; }

    /// Characters, perks and whatever else is counted, by id.
    public SortedDictionary<int, int> Cards { get; init; } = [];
    public SortedDictionary<int, int> Perks { get; init; } = [];
    public SortedDictionary<int, int> Goods { get; init; } = [];

    /// The look that each character wears.
    public Dictionary<int, int> Skins { get; init; } = [];
    public int SpinStars { get; set; }

    public int Battles { get; set; }
    public int Wins { get; set; }
    public int WinsInARow { get; set; }
    public int LossesInARow { get; set; }
    public int LongestRow { get; set; }
    public int BestScore { get; set; }
    public long ScoreInAll { get; set; }

    public string Uid => Id.ToString();
}

/// A battle from its start record to its settlement.
internal sealed class BattleRecord
{
    public required string Room { get; init; }
    public required List<BattleSide> Sides { get; init; }
    public long Begun { get; init; }

    public BattleSide? SideOf(Player player) => Sides.Find(side => side.Player == player.Id);
}

internal sealed class BattleSide
{
    /// 0 for the computer.
    public long Player { get; init; }
    public int Card { get; init; }
    public int[] Perks { get; init; } = [];

    /// The perks have been taken from the player.
    public bool HasPaid { get; set; }

    /// What the player was told of the end.
    public Settlement? Settlement { get; set; }
}
