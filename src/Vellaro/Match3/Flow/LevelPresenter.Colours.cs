namespace Vellaro.Match3.Presenters;

/// The colours to come: a queue for each column, drawn beforehand, so that both devices of a battle get the same pieces.
public partial class LevelPresenter
{
    private const int BatchSize = 1000;

    /// With few colours some cell always matches.
    private const int MostPasses = 20;

    private readonly DropIntV2s _droppedPoses = new();
    private ColorType[] _colorDrops = new ColorType[49];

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

    /// The colour of the column's next piece, which is taken by this.
    public ColorType GetPreCreatedColor(int startCellX)
    {
        var colour = DoGetPreCreatedColor(startCellX, 0);
        if (startCellX < PreCreatedColors.Count && PreCreatedColors[startCellX].Count > 0)
            PreCreatedColors[startCellX].RemoveAt(0);
        return colour;
    }

    /// No colour twice running.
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

    /// Alone against the computer, new pieces make no match by themselves: the refill is tried out and the colours are changed.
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

    /// True when a colour changed and the refill has to be tried again.
    private bool DoOnStartCellsCalc(PreCreateTempCells preCreateTempCells)
    {
        if (preCreateTempCells.Count == 0)
            return false;
        DetectUtil.InitFromGrid();
        var grid = DetectUtil.GetGrid();
        _droppedPoses.Clear();
        for (var i = 0; i < preCreateTempCells.Count; i++)
            if (preCreateTempCells[i].StartCell is { } start && !preCreateTempCells.List.Take(i).Any(c => c.StartCell?.X == start.X))
                DropColumn(grid, start.X);

        var changed = false;
        foreach (var match in DetectUtil.CheckMatchWithGrid())
            for (var i = 0; i < _droppedPoses.Count; i++)
            {
                var drop = _droppedPoses[i];
                if (!match.ComboCells.Exists(c => c.X == drop.X && c.Y == drop.Y))
                    continue;
                var cell = grid[drop.X, drop.Y]!;
                PreCreatedColors[drop.X][drop.Index] = cell.MatchItem!.ColorType = FindDifferentColor(cell, grid);
                changed = true;
            }
        return changed;
    }

    private void DropColumn(SimpleGrid grid, int x)
    {
        var index = 0;
        for (var y = grid.Height - 1; y >= 0; y--)
        {
            if (grid[x, y] is not { CellType: not CellType.None, MatchItem: null } cell)
                continue;
            var above = y - 1;
            while (above >= 0 && grid[x, above] is { } candidate && (candidate.CellType == CellType.None || candidate.MatchItem == null))
                above--;
            ItemView piece;
            if (above >= 0)
            {
                (piece, grid[x, above]!.MatchItem) = (grid[x, above]!.MatchItem!, null);
            }
            else
            {
                piece = grid.GetTempItem();
                (piece.ColorType, piece.ItemType, piece.Cover) = (DoGetPreCreatedColor(x, index), ItemType.NormalColor, null);
                _droppedPoses.Add(x, y, index++);
            }
            (cell.MatchItem, piece.Cell) = (piece, cell);
        }
    }

    private static ColorType FindDifferentColor(CellView cell, SimpleGrid grid)
    {
        var taken = cell.Neighbours.Select(n => n.MatchItem?.ColorType).ToHashSet();
        for (var colour = ColorType.Color1; (int)colour <= BattleInfo.InitInfo.colorNum + 1; colour++)
            if (!taken.Contains(colour))
                return colour;
        return ColorType.Color1;
    }
}
