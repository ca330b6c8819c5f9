/*
 * Searches the copied board for swaps, starting from two cells of one colour.
 * DetectPossibleSwapsWithGrid clears four shared lists, ListPairs fills them with adjacent pairs
 * and pairs one cell apart, and Try checks each pair against a table of offsets for a piece that
 * would complete a shape. Add2Combos weighs each find against what is already listed for that
 * swap. The copy must be filled beforehand, and the combos name its cells, so Back2Combos has to
 * map them to the board afterwards.
 */
namespace Vellaro.Match3.Utilities;

/// <summary>The older search: lists pairs of one colour and tries the pieces that could complete them. It calls a row of four
/// `Line4V` and a column of four `Line4H`.</summary>
public static partial class DetectUtil
{
    /// <summary>Offsets from the pair's first cell: where a piece has to go, what must already be there, and where it may come
    /// from.</summary>
    private sealed record Pattern(ComboType Type, (int X, int Y) Target, (int X, int Y)[] Present, (int X, int Y)[] Movers);

    /// <summary>
    /// The pair's second cell is at (0, 1), so its free ends are (0, -1) and (0, 2). For a pair at
    /// (3,4) and (3,5), the first entry needs the colour at (2,6) and (4,6) and moves the piece at
    /// (3,7) into (3,6). Order matters: Add2Combos drops a later find for the same swap unless its
    /// type is greater, and never removes the earlier one.
    /// </summary>
    private static readonly Pattern[] InColumns =
    [
        new(ComboType.Bomb5T, (0, 2), [(-1, 2), (1, 2)], [(0, 3)]),
        new(ComboType.Bomb5T, (0, -1), [(-1, -1), (1, -1)], [(0, -2)]),
        new(ComboType.Bomb5L, (0, -1), [(1, -1), (2, -1)], [(-1, -1), (0, -2)]),
        new(ComboType.Bomb5L, (0, -1), [(-1, -1), (-2, -1)], [(1, -1), (0, -2)]),
        new(ComboType.Bomb5L, (0, 2), [(1, 2), (2, 2)], [(-1, 2), (0, 3)]),
        new(ComboType.Bomb5L, (0, 2), [(-1, 2), (-2, 2)], [(1, 2), (0, 3)]),
        new(ComboType.Line4H, (0, 2), [(0, 3)], [(-1, 2), (1, 2)]),
        new(ComboType.Line4H, (0, -1), [(0, -2)], [(-1, -1), (1, -1)]),
        new(ComboType.Line3V, (0, -1), [], [(-1, -1), (1, -1), (0, -2)]),
        new(ComboType.Line3V, (0, 2), [], [(-1, 2), (1, 2), (0, 3)]),
    ];

    /// <summary>
    /// The second cell is at (1, 0). An L is tried only from its column pair, in `InColumns`.
    /// </summary>
    private static readonly Pattern[] InRows =
    [
        new(ComboType.Bomb5T, (-1, 0), [(-1, -1), (-1, 1)], [(-2, 0)]),
        new(ComboType.Bomb5T, (2, 0), [(2, -1), (2, 1)], [(3, 0)]),
        new(ComboType.Line4V, (2, 0), [(3, 0)], [(2, -1), (2, 1)]),
        new(ComboType.Line4V, (-1, 0), [(-2, 0)], [(-1, -1), (-1, 1)]),
        new(ComboType.Line3H, (-1, 0), [], [(-2, 0), (-1, -1), (-1, 1)]),
        new(ComboType.Line3H, (2, 0), [], [(3, 0), (2, -1), (2, 1)]),
    ];

    /// <summary>
    /// The pair lies at (0, 0) and (0, 2), so the piece can enter the gap only from the sides.
    /// </summary>
    private static readonly Pattern[] ColumnGap = [new(ComboType.Line3V, (0, 1), [], [(-1, 1), (1, 1)])];
    private static readonly Pattern[] RowGap = [new(ComboType.Line3H, (1, 0), [], [(1, -1), (1, 1)])];

    private static readonly List<Match2> _match2Verticals = [];
    private static readonly List<Match2> _match2Horizontals = [];
    private static readonly List<Match2> _match2AcrossVerticals = [];
    private static readonly List<Match2> _match2AcrossHorizontals = [];

    public static void ReleaseDetectPossibleSwaps()
    {
        foreach (var list in (List<Match2>[])[_match2Verticals, _match2Horizontals, _match2AcrossVerticals, _match2AcrossHorizontals])
            list.Clear();
    }

    public static List<Combo> DetectPossibleSwapsWithGrid()
    {
        ReleaseDetectPossibleSwaps();
        for (var x = 0; x < _grid.Width; x++)
        {
            ListPairs(_match2Verticals, x, 0, 0, 1, 1);
            ListPairs(_match2AcrossVerticals, x, 0, 0, 1, 2);
        }
        for (var y = 0; y < _grid.Height; y++)
        {
            ListPairs(_match2Horizontals, 0, y, 1, 0, 1);
            ListPairs(_match2AcrossHorizontals, 0, y, 1, 0, 2);
        }

        var combos = new List<Combo>();
        Try(combos, _match2Verticals, InColumns, ComboType.Line5V);
        Try(combos, _match2Horizontals, InRows, ComboType.Line5H);
        Try(combos, _match2AcrossVerticals, ColumnGap);
        Try(combos, _match2AcrossHorizontals, RowGap);
        // Neighbours come up twice, once from each end. For a swap not listed before, the second
        // visit meets the first one's entry and is dropped.
        for (var x = 0; x < _grid.Width; x++)
            for (var y = 0; y < _grid.Height; y++)
                foreach (var (dx, dy) in ((int, int)[])[(0, -1), (0, 1), (-1, 0), (1, 0)])
                    if (_grid[x, y] is { } cell && _grid[x + dx, y + dy] is { } other && IsBareClassic(cell) && IsBareClassic(other))
                        Add2Combos(combos, ComboType.SingleSpecial, other, cell, new Match2 { Cell0 = cell, Cell1 = other }, []);
        return combos;
    }

    public static void Add2Combos(List<Combo> combos, ComboType type, CellView moved, CellView native, Match2 pair, CellView[] cells)
    {
        // With no entry yet, the comparison with null is false and the swap goes on.
        if (FindExistSwap(moved, native, combos)?.ComboType >= type)
            return;
        // In a shape the target is listed because the moved piece ends there, and the cell it
        // leaves is not. For SingleSpecial, native is also Cell0, so two cells remain, and that
        // type has to skip the count below.
        List<CellView> all = [.. new[] { pair.Cell0!, pair.Cell1!, native }.Concat(cells).Distinct()];
        if (type == ComboType.SingleSpecial || all.Count > 2)
            combos.Add(new Combo { MovedCell = moved, NativeCell = native, ComboType = type, ComboCells = all });
    }

    public static bool CheckMovedCell(CellView? target, CellView? moved, ColorType color) =>
        target is { CellType: not CellType.None, MatchItem: not null } && HasColour(moved, color);

    private static bool HasColour(CellView? cell, ColorType colour) =>
        cell is { CellType: not CellType.None, MatchItem: { } piece } && piece.ColorType == colour;

    private static bool IsBareClassic(CellView cell) =>
        cell is { CellType: not CellType.None, MatchItem: { Cover: null } piece } && IsClassic(piece.ItemType);

    /// <summary>Pairs side by side don't overlap; pairs with a gap may.</summary>
    private static void ListPairs(List<Match2> pairs, int x, int y, int dx, int dy, int apart)
    {
        while (_grid[x, y] is { } cell)
        {
            var colour = GetCellColor(cell);
            var steps = 1;
            // Cells without a usable piece read as None; without this test two of them would count
            // as a pair.
            if (colour != ColorType.None && _grid[x + dx * apart, y + dy * apart] is { } other && GetCellColor(other) == colour)
            {
                pairs.Add(new Match2 { Cell0 = cell, Cell1 = other });
                // Adjacent pairs in a run of four start at 0 and 2. With a gap, cells 0, 2 and 4
                // of one colour must give both (0, 2) and (2, 4), so the walk moves on by one.
                steps = apart == 1 ? 2 : 1;
            }
            (x, y) = (x + dx * steps, y + dy * steps);
        }
    }

    private static void Try(List<Combo> combos, List<Match2> pairs, Pattern[] patterns, ComboType five = ComboType.None)
    {
        for (var i = 0; i < pairs.Count; i++)
        {
            var pair = pairs[i];
            var first = pair.Cell0!;
            var colour = first.MatchItem!.ColorType;
            if (five != ComboType.None && i + 1 < pairs.Count)
                TryFive(pair, pairs[i + 1], colour);
            // TrueForAll holds for an empty `Present`, so the threes need just the target and a
            // mover.
            foreach (var pattern in patterns)
                if (At(pattern.Target) is { CellType: not CellType.None } target && Array.TrueForAll(pattern.Present, p => HasColour(At(p), colour)))
                    foreach (var mover in pattern.Movers)
                        if (CheckMovedCell(target, At(mover), colour))
                            Add2Combos(combos, pattern.Type, At(mover)!, target, pair, [.. pattern.Present.Select(p => At(p)!)]);

            CellView? At((int X, int Y) offset) => _grid[first.X + offset.X, first.Y + offset.Y];
        }

        // Two pairs with one cell between them.
        void TryFive(Match2 pair, Match2 next, ColorType colour)
        {
            var (dx, dy) = five == ComboType.Line5V ? (0, 1) : (1, 0);
            var (x, y) = (pair.Cell0!.X, pair.Cell0.Y);
            // The list runs on from one line of the board to the next, so the following pair may
            // be elsewhere. After a row pair at x = 1 and 2 it must start at x = 4, which leaves x
            // = 3 as the target.
            if (next.Cell0 != _grid[x + 3 * dx, y + 3 * dy] || !HasColour(next.Cell0, colour)
                || _grid[x + 2 * dx, y + 2 * dy] is not { CellType: not CellType.None } target)
                return;
            // Exchanging dx and dy turns the step across the line, since the cells along it belong
            // to the two pairs.
            foreach (var side in (int[])[-1, 1])
                if (_grid[target.X + side * dy, target.Y + side * dx] is { } mover && CheckMovedCell(target, mover, colour))
                    Add2Combos(combos, five, mover, target, pair, [next.Cell0!, next.Cell1!]);
        }
    }
}
