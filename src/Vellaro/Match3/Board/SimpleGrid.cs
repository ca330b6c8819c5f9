namespace Vellaro.Match3;

/// A copy of the board to try swaps and drops on: the same cells and drop ways, a placeholder for every piece, nothing to see.
public class SimpleGrid : GridPresenter
{
    /// Placeholders of cells that are empty now.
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
