namespace Vellaro.Match3.Presenters;

/// <summary>The upcoming colours: one queue per column, drawn in advance so that both devices in a battle get the same pieces.</summary>
public partial class LevelPresenter
{
    private const int BatchSize = 1000;

    /// <summary>Limits the attempts: with few colours some cell always matches.</summary>
    private const int MostPasses = 20;

    private readonly DropIntV2s _droppedPoses = new();
    private ColorType[] _colorDrops = new ColorType[49];

    /// <summary>How many colours of each column a trial has used.</summary>
    private int[] _xCounts = new int[7];

    public List<List<ColorType>> PreCreatedColors = [];

    public void CreatePreCreatedColors()
    {
        if (PersistentService.Instance.LoadTutorialLevel() == FirstFreeLevel - 1)
            return;
        for (var x = 0; x < GridPresenter.Width; x++)
        {
            if (x == PreCreatedColors.Count)
                PreCreatedColors.Add([]);
            AddBatch(PreCreatedColors[x], BattleInfo.InitInfo.colorNum);
        }
    }

    public ColorType DoGetPreCreatedColor(int startCellX, int index)
    {
        if (startCellX >= PreCreatedColors.Count)
        {
            VLDebug.LogError("GetPreCreatedColor -> PreCreatedColors no init");
            return ColorType.Color1;
        }
        var queue = PreCreatedColors[startCellX];
        if (index >= queue.Count)
        {
            if (ColorCount < 1)
                ColorCount = BattleInfo.InitInfo.colorNum;
            AddBatch(queue, ColorCount);
        }
        return index < queue.Count ? queue[index] : ColorType.Color1;
    }

    /// <summary>Takes the colour of the column's next piece from the queue.</summary>
    public ColorType GetPreCreatedColor(int startCellX)
    {
        var colour = DoGetPreCreatedColor(startCellX, 0);
        if (startCellX < PreCreatedColors.Count && PreCreatedColors[startCellX].Count > 0)
            PreCreatedColors[startCellX].RemoveAt(0);
        return colour;
    }

    /// <summary>Never repeats a colour twice in a row.</summary>
    private static void AddBatch(List<ColorType> queue, int colours)
    {
        var previous = ColorType.None;
        for (var i = 0; i < BatchSize; i++)
        {
            ColorType next;
            do
                next = (ColorType)RandomTool.Range((int)ColorType.Color1, colours + 2);
            while (next == previous && colours > 1);
            queue.Add(previous = next);
        }
    }

    /// <summary>Against the computer, new pieces shouldn't match by themselves: the refill is simulated and colours are changed.</summary>
    private void OnStartCellsCalc(PreCreateTempCells? preCreateTempCells)
    {
        if (preCreateTempCells == null || _netService.IsNetwork)
            return;
        var (height, columns) = (GridPresenter.Height, Math.Min(GridPresenter.Width, PreCreatedColors.Count));
        for (var x = 0; x < columns; x++)
            for (var i = 0; i < height; i++)
                _colorDrops[x * height + i] = DoGetPreCreatedColor(x, i);
        try
        {
            for (var pass = 0; pass < MostPasses && DoOnStartCellsCalc(preCreateTempCells); pass++)
            {
            }
        }
        catch (Exception e)
        {
            VLDebug.LogWarning($"OnStartCellsCalc Error:{e}");
            for (var x = 0; x < columns; x++)
                for (var i = 0; i < height; i++)
                    PreCreatedColors[x][i] = _colorDrops[x * height + i];
        }
    }

    /// <summary>True when a colour changed and the refill has to be simulated again.</summary>
    private bool DoOnStartCellsCalc(PreCreateTempCells preCreateTempCells)
    {
        if (preCreateTempCells.Count == 0)
            return false;
        DetectUtil.InitFromGrid();
        var grid = DetectUtil.GetGrid();
        _droppedPoses.Clear();
        Array.Clear(_xCounts);
        for (var i = 0; i < preCreateTempCells.Count; i++)
            if (preCreateTempCells[i] is { Index: 1, StartCell: { } start } && Match3Util.FindRoute(CellPresenter.CellRoutes, start) is { } route)
                DropRoute(grid, route);

        var changed = false;
        foreach (var match in DetectUtil.CheckMatchWithGrid())
            for (var i = 0; i < _droppedPoses.Count; i++)
            {
                var drop = _droppedPoses[i];
                if (!match.ComboCells.Exists(c => c.X == drop.X && c.Y == drop.Y))
                    continue;
                var cell = grid[drop.X, drop.Y]!;
                PreCreatedColors[drop.Index % grid.Width][drop.Index / grid.Width] = cell.MatchItem!.ColorType = FindDifferentColor(cell, grid);
                changed = true;
            }
        return changed;
    }

    /// <summary>Mirrors the refill: from the bottom up, each gap takes the next piece above, or else an upcoming one.</summary>
    private void DropRoute(SimpleGrid grid, CellRoute route)
    {
        for (var i = route.Cells.Count - 1; i >= 0; i--)
        {
            var cell = CopyOf(route.Cells[i]);
            if (cell.MatchItem != null)
                continue;
            var above = i - 1;
            while (above >= 0 && CopyOf(route.Cells[above]).MatchItem == null)
                above--;
            ItemView piece;
            if (above >= 0)
            {
                (piece, CopyOf(route.Cells[above]).MatchItem) = (CopyOf(route.Cells[above]).MatchItem!, null);
            }
            else
            {
                var column = route.Cells[0].X;
                piece = grid.GetTempItem();
                (piece.ColorType, piece.ItemType, piece.Cover) = (DoGetPreCreatedColor(column, _xCounts[column]), ItemType.NormalColor, null);
                // Routes can turn, so the index includes the colour's own column.
                _droppedPoses.Add(cell.X, cell.Y, _xCounts[column]++ * grid.Width + column);
            }
            (cell.MatchItem, piece.Cell) = (piece, cell);
        }

        CellView CopyOf(CellView live) => grid[live.X, live.Y]!;
    }

    private static ColorType FindDifferentColor(CellView cell, SimpleGrid grid)
    {
        for (var colour = ColorType.Color1; (int)colour <= BattleInfo.InitInfo.colorNum + 1; colour++)
            if (!cell.Neighbours.Any(n => n.MatchItem?.ColorType == colour))
                return colour;
        return ColorType.Color1;
    }
}
