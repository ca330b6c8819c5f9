namespace Vellaro.Match3.Utilities;

/// <summary>What covers reach, how battle modes multiply scores, and the lines drawn by two of the modes.</summary>
public static partial class Match3Util
{
    private static List<CellView> dustPolluteCells = [];

    public static bool IsExplodeDustPolluteCells;

    /// <summary>Up to two pieces in each of the four directions.</summary>
    public static List<CellView> GetRainbowCells(CellView cell)
    {
        var cells = new List<CellView>();
        foreach (var way in (Direction[])[Direction.Left, Direction.Down, Direction.Right, Direction.Up])
            for (var (at, steps) = (GetCellByDirection(cell, way), 0); steps < 2 && IsItemViewEnable(at); steps++)
            {
                cells.Add(at!);
                at = GetCellByDirection(at!, way);
            }
        return cells;
    }

    public static bool IsItemViewEnable(CellView? cell) => cell?.MatchItem is { IsExploding: false, transform: { Exists: true } };

    public static List<CellView> GetSonicCells(CellView cell) =>
    [
        .. At(cell, (0, -1), (0, 1), (-1, 0), (1, 0), (-1, -2), (0, -2), (1, -2), (-1, 2), (0, 2), (1, 2), (-2, -1), (-2, 0), (-2, 1),
            (2, -1), (2, 0), (2, 1)),
    ];

    public static List<CellView> GetCatPawCells(CellView cell) =>
        [.. At(cell, (0, -1), (0, 1), (-1, 0), (-1, 1), (-1, -1), (1, 0), (1, 1), (1, -1))];

    public static List<CellView> GetDustPolluteCells() => dustPolluteCells;
    public static void SetDustPolluteCells(List<CellView>? cells) => dustPolluteCells = cells == null ? [] : [.. dustPolluteCells.Union(cells)];

    public static void SetDustPolluteCell(CellView? cell)
    {
        if (cell != null && !dustPolluteCells.Contains(cell))
            dustPolluteCells.Add(cell);
    }

    public static bool IsExistDustPolluteCell(CellView cell) => dustPolluteCells.Contains(cell);

    /// <summary>How many times a piece counts that is matched there. Blasts don't use the field up.</summary>
    public static int GetFieldMultiple(CellView cell) => cell.Cover is { Exists: true, CoverType: CoverType.DoubleScore } field ? field.Multiple : 1;

    public static int GetModeCellMultiple(CellView? cell) =>
        cell == null ? 1 : ModeColumnMania.GetColumnMultiple(cell.X) * ModeLadderColumns.GetColumnMultiple(cell.X);

    public static int GetModeItemMultiple(ItemView? item) => item == null
        ? 1
        : ModeScoreMarket.GetColorTypeItemMultiple(item.ColorType) * ModeBountyHunter.GetColorTypeItemMultiple(item.ColorType);

    /// <summary>Where a laser from a matched piece ends: at the first piece of its colour, unless that is part of the match too.</summary>
    public static CellView? GetMatchCell4DirEndCell(MatchCombo combo, CellView start, Direction direction)
    {
        if (direction is not (Direction.Up or Direction.Down or Direction.Left or Direction.Right) || start.MatchItem is not { } first)
            return null;
        var colour = first.ColorType != ColorType.Color12 ? first.ColorType
            : NetService.Instance.IsLeader ? ColorType.Color1 : ColorType.Color2;
        for (var at = GetCellByDirection(start, direction); at != null; at = GetCellByDirection(at, direction))
            if (at.MatchItem?.ColorType == colour)
                return combo.ComboCells.Contains(at) ? null : at;
        return null;
    }

    public static List<List<CellView>> GetLaserMatchesStartAndEnd(List<MatchCombo> combos)
    {
        var pairs = new List<List<CellView>>();
        foreach (var combo in combos)
            foreach (var start in combo.ComboCells)
                foreach (var way in (Direction[])[Direction.Up, Direction.Down, Direction.Left, Direction.Right])
                    if (GetMatchCell4DirEndCell(combo, start, way) is { } end)
                        pairs.Add(way is Direction.Up or Direction.Left ? [end, start] : [start, end]);
        return pairs;
    }

    /// <summary>All cells of the rows and columns in which two neighbouring cells are hit.</summary>
    public static List<CellView> GetArcadeRowColumnCells(List<CellView> cells) =>
        [.. (GetArcadeRowColumnSplitCells(cells) ?? []).SelectMany(line => line).Distinct()];

    public static List<List<CellView>>? GetArcadeRowColumnSplitCells(List<CellView> cells)
    {
        if (Level?.CellPresenter is not { } board)
            return null;
        var rows = board.CellRows.Where(r => HasNeighbours(r.Cells, c => c.X)).Select(r => r.Cells);
        var columns = board.CellColumns.Where(c => HasNeighbours(c.Cells, c => c.Y)).Select(c => c.Cells);
        return [.. rows.Concat(columns).Select(line => line.Distinct().ToList())];

        bool HasNeighbours(List<CellView> line, Func<CellView, int> place)
        {
            var hit = line.Where(cells.Contains).Select(place).ToHashSet();
            return hit.Any(p => hit.Contains(p + 1));
        }
    }

    /// <summary>The cells with no other given cell below them; the cells on the way down are added to `explodeCells`.</summary>
    public static List<CellView> GetCellViewBottomStartCellViews(GridPresenter grid, List<CellView> cells, ref List<CellView> explodeCells)
    {
        var lowest = new List<CellView>();
        foreach (var cell in cells.Where(c => c.Y < grid.Height - 1))
        {
            var at = grid[cell.X, cell.Y + 1];
            for (; at != null && !cells.Contains(at); at = grid[at.X, at.Y + 1])
                if (!explodeCells.Contains(at))
                    explodeCells.Add(at);
            if (at == null && !lowest.Contains(cell))
                lowest.Add(cell);
        }
        return lowest;
    }

    /// <summary>State from one battle must not reach the next, or the two devices would no longer agree.</summary>
    public static void ForgetBattle()
    {
        ClearPreLightnings();
        dustPolluteCells = [];
        IsExplodeDustPolluteCells = false;
    }
}
