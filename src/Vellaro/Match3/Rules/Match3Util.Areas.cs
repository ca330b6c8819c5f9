/*
 * Works out which cells bombs, crosses, lightnings, arrows and other special pieces hit. Fixed
 * shapes go through `At`, which turns offsets into cells and drops those outside the board; colour
 * searches go through `OfColour`; random targets come from `DrawCells` and `TakeRandom`, which use
 * the shared generator. Y grows downwards, so the offset (0, -1) is one cell up. Lightning targets
 * pass through the static queue `_preLightnings`: `GetPreLightning` fills it, `GetLightning` takes
 * from it in the same order, and `ForgetBattle` clears it between battles.
 */
namespace Vellaro.Match3.Utilities;

/// <summary>What special pieces reach when they explode. The order of the cells matters, and so does every draw from the generator:
/// both devices in a battle must get the same lists.</summary>
public static partial class Match3Util
{
    private static readonly Queue<List<CellView>> _preLightnings = [];

    public static List<CellView> GetBombSquare(CellView cell) => Around(cell, (0, 2), (2, 0), (0, -2), (-2, 0));

    /// <summary>Five by five without the corners.</summary>
    public static List<CellView> GetDoubleBombSquare(CellView cell) => Around(cell,
        (-1, 2), (0, 2), (1, 2), (2, 1), (2, 0), (2, -1), (1, -2), (0, -2), (-1, -2), (-2, -1), (-2, 0), (-2, 1));

    public static List<CellView> GetPufferSquare(CellView cell) =>
        [.. GetDoubleBombSquare(cell), .. At(cell, (-3, 0), (3, 0), (0, -3), (0, 3))];

    public static List<CellView> GetCrossCells(CellView cell, List<CellView>? cells)
    {
        cells ??= [];
        cells.AddRange(GetRowCells(cell));
        // The cell is left out of the column so that it isn't listed a second time. A list passed
        // in is extended in place, without a check for duplicates.
        cells.AddRange(GetColumnCells(cell).Where(c => c != cell));
        return cells;
    }

    /// <summary>The cell's own cross and those of its diagonal neighbours toward the middle of the board. Cells can appear twice.</summary>
    public static List<CellView> Get3CrossCells(CellView cell)
    {
        if (Grid is not { } grid)
            return [];
        // Y 0 is the top row. An inner cell adds its upper left and lower right neighbours; on a
        // single edge both diagonals point away from it, so X 0 gives (1, -1) and (1, 1); a corner
        // has just one.
        var (left, right, top, bottom) = (cell.X == 0, cell.X == grid.Width - 1, cell.Y == 0, cell.Y == grid.Height - 1);
        (int X, int Y)[] others = (left || right, top || bottom) switch
        {
            (false, false) => [(-1, -1), (1, 1)],
            (false, true) => [(-1, top ? 1 : -1), (1, top ? 1 : -1)],
            (true, false) => [(left ? 1 : -1, -1), (left ? 1 : -1, 1)],
            _ => [(left ? 1 : -1, top ? 1 : -1)],
        };
        var cells = GetCrossCells(cell, null);
        foreach (var other in At(cell, others))
            GetCrossCells(other, cells);
        return cells;
    }

    /// <summary>Draws the next lightning's targets ahead of time, so that they can be shown.</summary>
    public static List<CellView> GetPreLightning()
    {
        if (Match3Controller.Instance is not { } battle || Grid is not { } grid)
            return [];
        var count = DrawCount(battle.BattleConfig.LightningCountMin, battle.BattleConfig.LightningCountMax);
        var targets = DrawCells(grid, count, c =>
            c.MatchItem?.ItemType is not (ItemType.Bat or ItemType.Soccer or ItemType.WhitePiece or ItemType.Compass));
        // The queue and the caller share this list, so a change made by the caller also changes
        // what `GetLightning` hands out later.
        _preLightnings.Enqueue(targets);
        return targets;
    }

    public static List<CellView> GetLightning()
    {
        // With nothing drawn ahead, the targets are drawn now. Without a battle or grid the queue
        // stays empty, and so does the result.
        if (_preLightnings.Count == 0)
            GetPreLightning();
        return _preLightnings.TryDequeue(out var targets) ? targets : [];
    }

    public static void ClearPreLightnings() => _preLightnings.Clear();

    public static List<CellView> GetMonsterRandoms(CellView cell)
    {
        if (Match3Controller.Instance is not { } battle || Grid is not { } grid)
            return [];
        var count = DrawCount(battle.BattleConfig.MonsterCountMin, battle.BattleConfig.MonsterCountMax);
        return DrawCells(grid, count, c => c != cell);
    }

    /// <summary>Pieces of the two sides first, then any others.</summary>
    public static List<CellView> GetShieldCells(CellView cell)
    {
        if (Match3Controller.Instance is not { } battle || Grid is not { } grid)
            return [];
        var count = battle.BattleConfig.ShieldCount;
        var candidates = grid.ExistingCells.FindAll(c =>
            c != cell && c.MatchItem?.ColorType is ColorType.Color1 or ColorType.Color2 or ColorType.Color12);
        var targets = new List<CellView>();
        // Each pick costs one draw and leaves the candidates, so no cell comes twice. With a count
        // of 5 and 3 candidates, all 3 are taken and `DrawCells` adds 2 from the other cells.
        while (targets.Count < count && candidates.Count > 0)
            targets.Add(TakeRandom(candidates));
        return DrawCells(grid, count, c => c != cell, targets);
    }

    /// <summary>Every piece ahead of the arrow; gaps are skipped.</summary>
    public static List<CellView> GetArrowCells(CellView cell) => cell.MatchItem?.Direction switch
    {
        Direction.Up => Ahead(cell, 0, -1),
        Direction.Down => Ahead(cell, 0, 1),
        Direction.Left => Ahead(cell, -1, 0),
        Direction.Right => Ahead(cell, 1, 0),
        _ => [],
    };

    public static List<CellView> GetSkullCells(CellView cell)
    {
        (int X, int Y)[][] arms = cell.MatchItem?.ColorType switch
        {
            ColorType.Color3 => [[(-1, 0), (1, 0)], [(0, -1), (0, 1)]],
            ColorType.Color4 => [[(-1, -1), (1, -1)], [(0, 1)]],
            ColorType.Color5 => [[(-1, -1), (1, -1)], [(-1, 1), (1, 1)]],
            ColorType.Color6 => [[(-1, 1), (1, 1)], [(0, -1)]],
            _ => [],
        };
        var length = Grid is { } grid ? grid.Width - 1 : 0;
        // Each pair goes outwards before the next one starts: for Color4, (-1, -1) and (1, -1),
        // then (-2, -2) and (2, -2), and so on, and only then straight down. `Range` throws on a
        // negative count, hence the `Math.Max`.
        return [.. arms.SelectMany(pair => Enumerable.Range(1, Math.Max(0, length)).SelectMany(k => At(cell, Times(pair, k))))];
    }

    public static bool IsMusicalNoteExcludeCell(CellView? cell) => cell?.MatchItem is null or { ItemType: ItemType.Bat };

    public static List<CellView> GetMusicalNoteExplodeCells(CellView cell)
    {
        (int X, int Y)[][] arms = [[(-1, -1), (1, -1)], [(-1, 1), (1, 1)]];
        // Steps 1 to 3 along the two upper diagonals, then along the two lower ones: at most 12
        // cells.
        return [.. arms.SelectMany(pair => Enumerable.Range(1, 3).SelectMany(k => At(cell, Times(pair, k)))).Where(c => !IsMusicalNoteExcludeCell(c))];
    }

    /// <summary>
    /// Colours are compared exactly here: Color12 matches only Color12, while in
    /// `GetCellsWithColor` it stands for Color1 and Color2.
    /// </summary>
    public static List<CellView> GetMushroomSameColor(CellView cell) =>
        Grid is { } grid && cell.MatchItem is { } item ? OfColour(grid, c => c == item.ColorType) : [];

    public static List<CellView> GetAllSameColorCells(GridPresenter grid, ItemView? item) =>
        HasColour(item) ? GetCellsWithColor(grid, item!.ColorType) : [];

    /// <summary>
    /// `item` only decides whether there is a result at all; its own colour isn't searched for.
    /// </summary>
    public static List<CellView> GetBatBeanCells(GridPresenter grid, ItemView? item) => HasColour(item)
        ? grid.ExistingCells.FindAll(c => c.MatchItem is { ColorType: ColorType.Color1 or ColorType.Color2 } or { ItemType: ItemType.Bean })
        : [];

    /// <summary>A piece of both sides' colours counts as the first side's.</summary>
    public static List<CellView> GetSameColorCells(GridPresenter grid, CellView cell)
    {
        if (!HasColour(cell.MatchItem))
            return [];
        var colour = cell.MatchItem!.ColorType == ColorType.Color12 ? ColorType.Color1 : cell.MatchItem.ColorType;
        return OfColour(grid, c => c == colour);
    }

    public static List<CellView> GetCellsWithColor(GridPresenter grid, ColorType color) =>
        OfColour(grid, c => color == ColorType.Color12 ? c is ColorType.Color1 or ColorType.Color2 : c == color);

    public static void Add2Cells(CellView? cell, ref List<CellView> cells)
    {
        if (cell != null)
            cells.Add(cell);
    }

    /// <summary>
    /// A null item fails the pattern as well, so callers may use `item!` after this check.
    /// </summary>
    private static bool HasColour(ItemView? item) => item is { ColorType: not (ColorType.None or ColorType.Any) };

    private static List<CellView> OfColour(GridPresenter grid, Func<ColorType, bool> wanted) =>
        grid.ExistingCells.FindAll(c => c.MatchItem is { } item && wanted(item.ColorType));

    private static List<CellView> Around(CellView cell, params (int X, int Y)[] further) =>
        Grid == null ? [] : [.. cell.Arounds, .. At(cell, further)];

    /// <summary>Includes holes, but nothing outside the board.</summary>
    private static IEnumerable<CellView> At(CellView cell, params (int X, int Y)[] offsets) => offsets
        .Select(o => Grid?[cell.X + o.X, cell.Y + o.Y])
        .OfType<CellView>();

    private static (int X, int Y)[] Times((int X, int Y)[] offsets, int k) => [.. offsets.Select(o => (o.X * k, o.Y * k))];

    private static List<CellView> Ahead(CellView cell, int dx, int dy)
    {
        var cells = new List<CellView>();
        for (var at = Grid?[cell.X + dx, cell.Y + dy]; at != null; at = Grid?[at.X + dx, at.Y + dy])
            if (at.MatchItem != null)
                cells.Add(at);
        return cells;
    }

    /// <summary>
    /// Equal limits cost no draw, so setting them apart in the config also shifts the draws that
    /// follow.
    /// </summary>
    private static int DrawCount(int min, int max) => min == max ? min : RandomTool.Range(min, max);

    /// <summary>Draws a row and a column for each attempt. Never asks for more cells than the board has.</summary>
    private static List<CellView> DrawCells(GridPresenter grid, int count, Predicate<CellView> valid, List<CellView>? found = null)
    {
        found ??= [];
        // This cap is what lets the loop below end: asked for 5 cells with only 3 valid ones left,
        // it would otherwise retry forever. Cells already in `found` count towards the total.
        count = Math.Min(count, found.Count + grid.TotalCells.Count(c => valid(c) && !found.Contains(c)));
        while (found.Count < count)
        {
            // Row first, then column, and a rejected position costs its two draws as well. A
            // change to `valid` or to this order therefore changes the generator's state for
            // whatever is drawn next.
            var row = RandomTool.Range(0, grid.Height);
            var column = RandomTool.Range(0, grid.Width);
            if (grid[column, row] is { } cell && valid(cell) && !found.Contains(cell))
                found.Add(cell);
        }
        return found;
    }

    private static T TakeRandom<T>(List<T> candidates)
    {
        // Needs a list that isn't empty. The draw is an index, so the list must have the same
        // order on both devices.
        var at = RandomTool.Range(0, candidates.Count);
        var taken = candidates[at];
        candidates.RemoveAt(at);
        return taken;
    }
}
