namespace Vellaro.Match3.Presenters;

/// <summary>The colours at the start of a level.</summary>
public partial class ItemPresenter
{
    private const int RandomBlock = 1;

    /// <summary>Gives each column its colours, starting with the bottom row. Holes get none, so that they neither shift the layout
    /// nor leave a piece without a colour.</summary>
    public void CreateItems(List<CellView> cells, BattleLevel battleLevel)
    {
        if (BattleInfo.InitInfo is not { } start)
            return;
        var (width, height, locker) = (battleLevel.Width, battleLevel.Height, battleLevel.Step0.DefaultLocker);
        var colours = new int[width, height];
        var runLength = (width * height - locker.LockItems.Count) / Math.Max(1, (int)start.colorNum);
        foreach (var cell in cells)
        {
            var index = cell.X * height + cell.Y;
            var block = battleLevel.Step0.MatchLayer.MatchElements[index].ColorBlock;
            colours[cell.X, cell.Y] = locker.IsAllLocked ? block : block == RandomBlock ? InRuns(index, runLength, start.colorNum) : 0;
        }
        if (!locker.IsAllLocked)
            colours = ShuffleDatas(colours, start.colorNum, width, height, start.roomRule?.consecutive ?? 0);

        for (var x = 0; x < width; x++)
            _levelPresenter.PreCreatedColors.Add([]);
        // In the order in which the first fill will ask for them.
        foreach (var route in _levelPresenter.CellPresenter.CellRoutes)
            foreach (var cell in Enumerable.Reverse(route.Cells))
            {
                var colour = colours[cell.X, cell.Y];
                _levelPresenter.PreCreatedColors[route.Cells[0].X].Add(
                    (ColorType)(colour != 0 ? colour : RandomTool.Range((int)ColorType.Color1, start.colorNum + 2)));
            }
    }

    /// <summary>Splits the board into as many equal runs as there are colours; leftover cells count down from the last colour.</summary>
    private static int InRuns(int index, int length, int colours)
    {
        var run = length == 0 ? 0 : index / length;
        return run < colours ? run + 2 : colours + 1 - (index - length * run);
    }
}
