namespace Vellaro.Match3.Utilities;

/// Swaps that would make a match, each graded by what it makes.
public static partial class DetectUtil
{
    /// The grades of one way on the board, and the longest line that can cross it.
    private sealed record LineGrades(int X, int Y, ComboType Three, ComboType Four, ComboType Five, ComboType CrossFive);

    private static readonly LineGrades Down = new(0, 1, ComboType.Line3V, ComboType.Line4V, ComboType.Line5V, ComboType.Line5H);
    private static readonly LineGrades Across = new(1, 0, ComboType.Line3H, ComboType.Line4H, ComboType.Line5H, ComboType.Line5V);

    /// Valid until the search after the next one.
    public static List<Combo> DetectPossibleSwaps()
    {
        VLDebug.Log($"UseNewDetect:{UseNewDetect}");
        try
        {
            if (!HasBeans())
            {
                InitFromGrid();
                return Back2Combos(Search())!;
            }
            InitFromGridBean(ColorType.Color1);
            var combos = Search();
            InitFromGridBean(ColorType.Color2);
            return Back2Combos(CombineResultCombos(combos, Search()))!;
        }
        catch (Exception e)
        {
            VLDebug.LogWarning(e);
            return [];
        }

        static List<Combo> Search() => UseNewDetect ? DetectAllAvailableSwaps() : DetectPossibleSwapsWithGrid();
    }

    public static List<Combo> DetectAllAvailableSwaps()
    {
        var pool = GetCachedCombo();
        for (var x = 0; x < _grid.Width; x++)
            for (var y = 0; y < _grid.Height; y++)
                foreach (var way in (LineGrades[])[Down, Across])
                    SearchFrom(_grid[x, y]!, way, pool);
        return pool.ResCombos;
    }

    public static List<Combo> CombineResultCombos(List<Combo>? combos1, List<Combo>? combos2)
    {
        combos1 ??= [];
        foreach (var combo in combos2 ?? [])
            if (!IsSwapExist(combo.MovedCell!, combo.NativeCell!, combos1))
                combos1.Add(combo);
        return combos1;
    }

    public static List<Combo>? Back2Combos(List<Combo>? combos)
    {
        foreach (var combo in combos ?? [])
        {
            (combo.MovedCell, combo.NativeCell) = (OnBoard(combo.MovedCell!), OnBoard(combo.NativeCell!));
            for (var i = 0; i < combo.ComboCells!.Count; i++)
                combo.ComboCells[i] = OnBoard(combo.ComboCells[i]);
        }
        return combos;
    }

    public static Combo? FindExistSwap(CellView a, CellView b, List<Combo> combos) => combos.Find(c =>
        c.MovedCell == a && c.NativeCell == b || c.MovedCell == b && c.NativeCell == a);

    public static bool IsSwapExist(CellView a, CellView b, List<Combo> combos) => FindExistSwap(a, b, combos) != null;

    /// Whether some swap would make a special piece.
    public static bool CheckComboSpecial(List<Combo> combos) =>
        combos.Exists(c => c.ComboType is >= ComboType.Line4H and <= ComboType.Line5V);

    /// Whether the player can move at all.
    public static bool DetectAvailableSwaps()
    {
        if (!HasBeans())
        {
            InitFromGrid();
            return AnySwap();
        }
        InitFromGridBean(ColorType.Color1);
        if (AnySwap())
            return true;
        InitFromGridBean(ColorType.Color2);
        return AnySwap();
    }

    public static void LogCombos(List<Combo> combos)
    {
        VLDebug.Log("-----------------------Prepare-------------------------");
        foreach (var c in combos)
            VLDebug.Log($"move:({c.MovedCell!.X},{c.MovedCell.Y}) to ({c.NativeCell!.X},{c.NativeCell.Y})----ComboCells:"
                + string.Concat(c.ComboCells!.Select(cell => $"({cell.X},{cell.Y},{cell.MatchItem!.ColorType}) ")));
        VLDebug.Log("-----------------------End-------------------------");
    }

    /// The area of one colour around a cell.
    public static void FindMatchedNeighbours(CellView cell, List<CellView> result)
    {
        foreach (var neighbour in cell.Neighbours)
        {
            if (!IsCellColorMatched(cell, neighbour) || result.Contains(neighbour))
                continue;
            result.Add(neighbour);
            FindMatchedNeighbours(neighbour, result);
        }
    }

    public static void ExchangeItem(ref CellView a, ref CellView b) => (a.MatchItem, b.MatchItem) = (b.MatchItem, a.MatchItem);

    private static bool HasBeans() => _battleGrid.ExistingCells.Exists(c => c.MatchItem?.ColorType == ColorType.Color12);

    private static bool AnySwap()
    {
        var pool = GetCachedCombo();
        for (var x = 0; x < _grid.Width; x++)
            for (var y = 0; y < _grid.Height; y++)
                foreach (var way in (LineGrades[])[Down, Across])
                {
                    SearchFrom(_grid[x, y]!, way, pool);
                    if (pool.ResCombos.Count > 0)
                        return true;
                }
        return false;
    }

    /// Patterns that begin at one cell: a pair of special pieces, two of a colour side by side, two with a gap between.
    private static void SearchFrom(CellView a, LineGrades way, CachedCombo pool)
    {
        var next = Cell(1);
        if (IsCellTypeMatched(a, next))
            Record(pool, a, next!, ComboType.SingleSpecial, a, next!);
        if (a.MatchItem == null)
            return;
        if (IsCellColorMatched(a, next))
        {
            SearchEnd(a, next!, -1, -1, way, pool);
            SearchEnd(a, next!, 2, 1, way, pool);
        }
        if (next == null || !IsCellColorMatched(a, Cell(2)))
            return;
        foreach (var side in (int[])[-1, 1])
            if (Cell(1, side) is { } mover && IsCellColorMatched(a, mover))
                Record(pool, mover, next, way.Three, a, Cell(2)!, next);

        CellView? Cell(int along, int aside = 0) =>
            _grid[a.X + way.X * along + way.Y * aside, a.Y + way.Y * along + way.X * aside];
    }

    /// A piece moves to the cell that ends a pair: from one side, from the other, or from further along.
    private static void SearchEnd(CellView a, CellView b, int end, int on, LineGrades way, CachedCombo pool)
    {
        if (Cell(end) is not { } target)
            return;
        var isRow = way.X == 1;
        foreach (var side in (int[])[-1, 1])
        {
            if (!Matches(end, side))
                continue;
            var (type, cells) = (way.Three, (CellView[])[a, b, target]);
            if (Matches(end + on))
            {
                (type, cells) = (way.Four, [.. Pair(), Cell(end + on)!]);
                if (Matches(end + 2 * on))
                    (type, cells) = (way.Five, [.. cells, Cell(end + 2 * on)!]);
            }
            if (type != way.Five && HasArm(-side))
                (type, cells) = (ComboType.Bomb5L, [.. Pair(), .. Arm(-side)]);
            Record(pool, Cell(end, side)!, target, type, cells);
        }

        if (!Matches(end + on))
            return;
        var (grade, found) = (way.Three, (CellView[])[a, b, target]);
        if (Matches(end, -1) && Matches(end, 1))
            (grade, found) = (ComboType.Bomb5T, [target, a, b, Cell(end, -1)!, Cell(end, 1)!]);
        if (HasArm(-1) && HasArm(1))
            (grade, found) = (way.CrossFive, [target, .. Arm(-1), .. Arm(1)]);
        else if (HasArm(-1))
            (grade, found) = (ComboType.Bomb5L, [target, a, b, .. Arm(-1)]);
        else if (HasArm(1))
            (grade, found) = (ComboType.Bomb5L, [.. Pair(), .. Arm(1)]);
        Record(pool, Cell(end + on)!, target, grade, found);

        CellView? Cell(int along, int aside = 0) =>
            _grid[a.X + way.X * along + way.Y * aside, a.Y + way.Y * along + way.X * aside];
        bool Matches(int along, int aside = 0) => IsCellColorMatched(a, Cell(along, aside));
        bool HasArm(int side) => Matches(end, side) && Matches(end, 2 * side);
        CellView[] Arm(int side) => [Cell(end, side)!, Cell(end, 2 * side)!];
        CellView[] Pair() => isRow ? [a, b, target] : [target, a, b];
    }

    /// Each pair of cells is listed once, where it was found first, with the best it can make.
    private static void Record(CachedCombo pool, CellView moved, CellView native, ComboType type, params ReadOnlySpan<CellView> cells)
    {
        var combo = FindExistSwap(moved, native, pool.ResCombos);
        if (combo?.ComboType >= type)
            return;
        if (combo == null)
        {
            combo = pool.GetCachedCombo();
            (combo.MovedCell, combo.NativeCell) = (moved, native);
            pool.ResCombos.Add(combo);
        }
        combo.ComboType = type;
        combo.ComboCells ??= pool.GetCachedCellList();
        combo.ComboCells.Clear();
        combo.ComboCells.AddRange(cells);
    }
}
