namespace Vellaro.Match3;

/// <summary>A copy of the board for trying out swaps and drops: the same cells and routes, with invisible placeholders as pieces.</summary>
public class SimpleGrid : GridPresenter
{
    /// <summary>Placeholders for cells that are currently empty.</summary>
    public List<ItemView> TempItems = new(49);

    public void Init(GridPresenter originalGrid)
    {
        TempItems.Clear();
        var cells = new CellView[originalGrid.Width, originalGrid.Height];
        foreach (var source in originalGrid.TotalCells)
        {
            var cell = new CellView { CurrentGrid = this, X = source.X, Y = source.Y, CellType = source.CellType, Direction = source.Direction };
            cell.MatchItem = new ItemView { Cell = cell };
            cells[cell.X, cell.Y] = cell;
        }
        CreateGrid(cells);
        ExistingCells.AddRange(originalGrid.ExistingCells.Select(c => cells[c.X, c.Y]));
        BoardLinks.Build(TotalCells);
    }

    public ItemView GetTempItem()
    {
        if (TempItems.Count == 0)
            return new ItemView();
        var item = TempItems[0];
        TempItems.RemoveAt(0);
        return item;
    }
}
