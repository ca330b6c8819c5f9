namespace Vellaro.Match3.Tools;

/// <summary>Columns multiply scores by 1 to 7, from left to right.</summary>
public class ModeLadderColumns() : FlagMode(slot => SignalBus.OnModeLadderColumns = slot)
{
    public static readonly List<int> ColumnMultiples = [1, 2, 3, 4, 5, 6, 7];

    public static int GetColumnMultiple(int x) => SignalBus.OnModeLadderColumns != null && x < ColumnMultiples.Count ? ColumnMultiples[x] : 1;
}

/// <summary>The multipliers of matched columns grow from turn to turn.</summary>
public class ModeColumnMania : BaseModeElement
{
    private const int DefaultMultiple = 1;
    private const int MaxMultiple = 10;

    public static readonly List<int> ColumnMultiples = [1, 1, 1, 1, 1, 1, 1];
    public static readonly HashSet<int> ColumnSet = [];

    public static int GetColumnMultiple(int x) => SignalBus.OnModeColumnMania != null && x < ColumnMultiples.Count ? ColumnMultiples[x] : 1;

    public static void AddColumns(List<CellView> cells) => ColumnSet.UnionWith(cells.Where(c => c.MatchItem != null).Select(c => c.X));

    public override void Init(ModeData modeData)
    {
        base.Init(modeData);
        SignalBus.OnModeColumnMania = OnModeColumnMania;
        ColumnSet.Clear();
    }

    public override void Release()
    {
        base.Release();
        SignalBus.OnModeColumnMania = null;
        ColumnSet.Clear();
        for (var x = 0; x < ColumnMultiples.Count; x++)
            ColumnMultiples[x] = DefaultMultiple;
    }

    /// <summary>Called without a swap when the turn has ended.</summary>
    public int OnModeColumnMania(Combo? combo)
    {
        if (combo == null)
            AutoUpdateCellMultiple();
        return 0;
    }

    private static void AutoUpdateCellMultiple()
    {
        if (ColumnSet.Count == 0 || ConfigStateManager.Instance.IsPerksUsing())
            return;
        var grown = Enumerable.Range(0, ColumnMultiples.Count).Where(x => ColumnSet.Contains(x) && ColumnMultiples[x] < MaxMultiple).ToArray();
        foreach (var x in grown)
            ColumnMultiples[x]++;
        if (grown.Length > 0)
            SignalBus.OnModeColumnMultipleUpdate?.Invoke(ColumnMultiples);
        ColumnSet.Clear();
    }
}

/// <summary>Each neutral colour has its own value.</summary>
public class ModeBountyHunter() : FlagMode(slot => SignalBus.OnModeBountyHunter = slot)
{
    public static readonly Dictionary<ColorType, int> ItemScoreDict = new()
    {
        [ColorType.Color3] = 2,
        [ColorType.Color6] = 3,
        [ColorType.Color5] = 4,
        [ColorType.Color4] = 5,
    };

    public static int GetColorTypeItemMultiple(ColorType c) =>
        SignalBus.OnModeBountyHunter != null ? ItemScoreDict.GetValueOrDefault(c, 1) : 1;
}

/// <summary>Colours that nobody matches become more valuable; a matched colour drops to the lowest value.</summary>
public class ModeScoreMarket : BaseModeElement
{
    private const int DefaultScore = 3;
    private const int MaxScore = 10;
    private const int MinScore = 1;

    public static readonly Dictionary<ColorType, int> ItemScoreDict = new()
    {
        [ColorType.Color3] = DefaultScore,
        [ColorType.Color4] = DefaultScore,
        [ColorType.Color5] = DefaultScore,
        [ColorType.Color6] = DefaultScore,
    };

    public static readonly HashSet<ColorType> ColorSet = [];

    public static int GetColorTypeItemMultiple(ColorType c) =>
        SignalBus.OnModeScoreMarket != null ? ItemScoreDict.GetValueOrDefault(c, 1) : 1;

    public static void AddColors(List<CellView> cells) => ColorSet.UnionWith(cells.Select(c => c.MatchItem).OfType<ItemView>().Select(i => i.ColorType));

    public override void Init(ModeData modeData)
    {
        base.Init(modeData);
        ColorSet.Clear();
        SignalBus.OnModeScoreMarket = OnModeScoreMarket;
    }

    public override void Release()
    {
        base.Release();
        SignalBus.OnModeScoreMarket = null;
        ColorSet.Clear();
        foreach (var colour in ItemScoreDict.Keys)
            ItemScoreDict[colour] = DefaultScore;
    }

    public int OnModeScoreMarket(Combo? combo)
    {
        if (combo == null)
            AutoUpdateItemScoreDict();
        return 0;
    }

    private static void AutoUpdateItemScoreDict()
    {
        if (ColorSet.Count == 0)
            return;
        var changed = ColorSet.Where(ItemScoreDict.ContainsKey).ToList();
        changed.ForEach(c => ItemScoreDict[c] = MinScore);
        foreach (var colour in ItemScoreDict.Keys.Where(c => !ColorSet.Contains(c) && ItemScoreDict[c] < MaxScore).ToArray())
        {
            ItemScoreDict[colour]++;
            changed.Add(colour);
        }
        if (changed.Count > 0)
            SignalBus.OnModeItemSpecialScoreUpdate?.Invoke(changed);
        ColorSet.Clear();
    }
}

/// <summary>A side's score multiplier ends with its turn.</summary>
public class ModeMovesMultiplier : BaseModeElement
{
    public override void Init(ModeData modeData)
    {
        base.Init(modeData);
        SignalBus.OnModeMovesMultiplier += OnModeMovesMultiplier;
        SignalBus.OnTurnChange += OnTurnChange;
        SignalBus.OnRoundChange += OnTurnChange;
    }

    public override void Release()
    {
        base.Release();
        SignalBus.OnModeMovesMultiplier -= OnModeMovesMultiplier;
        SignalBus.OnTurnChange -= OnTurnChange;
        SignalBus.OnRoundChange -= OnTurnChange;
    }

    public int OnModeMovesMultiplier(Combo combo) => 0;

    public void OnTurnChange()
    {
        var side = NetService.Instance.IsSelfTurn() ? BattleInfo.UserInfo : BattleInfo.OpInfo;
        side.ScoreMultiple = 1;
        SignalBus.OnScoreMultiplierUpdate?.Invoke(false, side.UserId!, 1);
    }
}
