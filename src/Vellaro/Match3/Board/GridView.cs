/*
 * Wraps a two-dimensional array of cells, first index column, second index row, and finds cells by
 * position, direction, row or column. The constructors take the size from the array and fill the
 * lists once. The array is kept, not copied, and writing through the indexer does not update the
 * lists.
 */
namespace Vellaro.Match3;

/// <summary>A grid of cells as a component, for scripts. Its vertical directions are those of `GridPresenter`.</summary>
public class GridView : MonoBase
{
    private readonly CellView[,] _cellGrid;

    public List<CellView>? TotalCells;
    public List<CellView> ExistingCells;
    public int Height;
    public int Width;

    public GridView() : this(new CellView[0, 0]) { }

    public GridView(CellView[,] cells)
    {
        _cellGrid = cells;
        (Width, Height) = (cells.GetLength(0), cells.GetLength(1));
        VLDebug.Log($"Grid is ready w:{Width} x h:{Height}");
        TotalCells = [.. cells.Cast<CellView>()];
        ExistingCells = TotalCells.FindAll(c => c.Exists);
    }

    /// <summary>
    /// Leaves `TotalCells` null. With `IsLevelEdit` set, `ExistingCells` also takes the holes;
    /// otherwise just the cells that exist.
    /// </summary>
    public GridView(CellView[,] cells, bool IsLevelEdit)
    {
        _cellGrid = cells;
        (Width, Height) = (cells.GetLength(0), cells.GetLength(1));
        VLDebug.Log($"Grid is ready w{Width}xh{Height}");
        ExistingCells = [.. cells.Cast<CellView>().Where(c => IsLevelEdit || c.Exists)];
    }

    public int LongestSideLength => Math.Max(Width, Height);

    /// <summary>
    /// Unlike `GetCellWithDirection`, a position outside the array throws here.
    /// </summary>
    public CellView? this[int x, int y]
    {
        get => _cellGrid[x, y];
        set => _cellGrid[x, y] = value!;
    }

    public CellView? GetCellWithDirection(CellView? source, Direction direction)
    {
        if (source == null)
            return null;
        // An unlisted direction steps by the whole size: from column 2 of 7, x becomes 9, which
        // the bounds check below turns into null.
        var (dx, dy) = direction switch
        {
            Direction.Up => (0, 1),
            Direction.Down => (0, -1),
            Direction.LeftUp => (-1, 1),
            Direction.Left => (-1, 0),
            Direction.LeftDown => (-1, -1),
            Direction.RightUp => (1, 1),
            Direction.Right => (1, 0),
            Direction.RightDown => (1, -1),
            _ => (Width, Height),
        };
        var (x, y) = (source.X + dx, source.Y + dy);
        return x >= 0 && x < Width && y >= 0 && y < Height ? _cellGrid[x, y] : null;
    }

    /// <summary>
    /// Goes by each cell's own `Y`, not its place in the array.
    /// </summary>
    public List<CellView> GetRow(int y) => [.. _cellGrid.Cast<CellView>().Where(c => c.Y == y)];
    public List<CellView> GetColumn(int x) => [.. _cellGrid.Cast<CellView>().Where(c => c.X == x)];
}
