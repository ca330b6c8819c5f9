using Vellaro.Match3;
using Vellaro.Match3.Datas;
using Vellaro.Match3.Types;
using Vellaro.Match3.Views;
using ZEPHEngine.Lua;

namespace Vellaro.Bench;

/// <summary>Whether skills and perks do as much as their texts say, as the first act of a battle.</summary>
internal static class PowerDeeds
{
    private const int Seed = 7, FirstPerk = 201, StepsBetween = 20;
    private const double LongestAct = 60;

    /// <summary>What happened to the board: the pieces that burst, the first ones first, the special ones that it has now, the colours of
    /// which no piece was left, how many more there were of the player's colour, and the moves gained.</summary>
    private sealed record Effect(List<Piece> Burst, List<ItemType> Made, int Cleared, int Own, int Moves)
    {
        public int Columns => Burst.Select(piece => piece.Column).Distinct().Count();
        public int Rows => Burst.Select(piece => piece.Row).Distinct().Count();
    }

    private readonly record struct Piece(int Column, int Row, ColorType Colour);

    /// <summary>By the numbers in the text, in its order.</summary>
    private static readonly Dictionary<int, Func<Effect, int[], bool>> Deeds = new()
    {
        [101] = (did, said) => did.Burst.Count >= said[0] && did.Burst.Take(said[0]).All(piece => piece.Colour != ColorType.Color1),
        [102] = (did, said) => did.Made.Count == said[0],
        [106] = (did, said) => did.Burst.Count == said[0],
        [107] = (did, said) => did.Burst.Count >= said[0],
        [108] = (did, _) => did.Burst.Count > 0 && did.Rows == 1,
        [109] = (did, said) => did.Burst.Count > said[0],
        [117] = (did, said) => did.Cleared >= said[0],
        [118] = (did, said) => did.Moves == said[0],
        [125] = (did, said) => did.Made.Count(type => type == ItemType.Mushroom) == said[0],
        [126] = (did, said) => did.Made.Count(type => type == ItemType.Skull) == said[0],
        [131] = (did, said) => did.Columns == said[0],
        [201] = (did, _) => did.Burst.Count == 1,
        [203] = (did, _) => did.Burst.Count > 0 && did.Columns == 1,
        [208] = (did, said) => did.Own >= said[0] && did.Own <= said[1],
        [209] = (did, _) => did.Cleared > 0,
        [210] = (did, said) => did.Burst.Count >= 3 * said[0],
        [211] = (did, _) => did.Burst.Count > 1,
        [212] = (did, said) => did.Made.Count(type => type == ItemType.Lightning) == said[0],
    };

    /// <summary>What is wrong, or nothing.</summary>
    public static string Try(int id)
    {
        if (!Deeds.TryGetValue(id, out var isKept))
            return "";
        var text = id < FirstPerk ? $"skill.{id}" : $"item.info.guide{id}";
        var effect = Act(id);
        return isKept(effect, Said.Numbers(text)) ? "" : $"\"{Said.Text(text)}\", but {effect.Burst.Count} pieces burst in {effect.Columns} columns and {effect.Rows} rows, "
            + $"{effect.Own} change to the player's colour, {effect.Moves} moves are gained, and there are new: {string.Join(' ', effect.Made)}";
    }

    private static Effect Act(int id)
    {
        using var battle = new ShownBattle(Seed, id < FirstPerk ? $"card={id} perks=0 rivalPerks=0" : $"perks={id} card=110 rivalPerks=0");
        var (level, user) = (ShownBattle.Controller.LevelPresenter, BattleInfo.UserInfo!);
        var before = Pieces().ToDictionary(item => item, item => (Piece: new Piece(item.Cell!.X, item.Cell.Y, item.ColorType), item.ItemType));
        var (burst, own, moves) = (new List<ItemView>(), CountOwn(), user.Step);
        var mostOwn = own;
        SignalBus.OnExplodeItem += burst.Add;
        user.Energy = user.MaxEnergy;
        if (id < FirstPerk)
            level.Card(user.UserId!);
        else
            ShownBattle.Controller.PerksPresenter!.UserPerks.Single().Btn!.Click();
        var (random, begun) = (new Random(Seed), Time.Step);
        Func<double> roll = random.NextDouble;
        var autopilot = LuaEnvManager.GetInstance()!.RequireAndGetLocalTable("Game/Battle/Autopilot")!;
        GameLoop.StepUntil(() =>
        {
            // Chooses a piece if one is wanted.
            if (Time.Step % StepsBetween == 0 && ShownBattle.State != "CheckInputState")
                autopilot.CallStaticAction("Act", roll);
            mostOwn = Math.Max(mostOwn, CountOwn());
            return Time.Step > begun + StepsBetween && ShownBattle.State == "CheckInputState";
        }, LongestAct);
        SignalBus.OnExplodeItem -= burst.Add;
        var made = Pieces().Where(item => item.ItemType != ItemType.NormalColor && item.ItemType != before.GetValueOrDefault(item).ItemType).Select(item => item.ItemType);
        return new Effect([.. burst.Distinct().Where(before.ContainsKey).Select(item => before[item].Piece)], [.. made],
            before.GroupBy(was => was.Value.Piece.Colour).Count(same => !same.Any(was => Pieces().Contains(was.Key))), mostOwn - own, user.Step - moves);

        IEnumerable<ItemView> Pieces() => level.GridPresenter.ExistingCells.Select(cell => cell.MatchItem).OfType<ItemView>();
        int CountOwn() => Pieces().Count(item => item.ColorType == ColorType.Color1);
    }
}
