namespace Vellaro.Match3;

/// <summary>The board's cells by column and row. Positions outside the board give null, not an error.</summary>
public class GridPresenter
{
    private CellView[,] _cellViews = new CellView[0, 0];

    /// <summary>Column by column, each from the top; holes included.</summary>
    public List<CellView> TotalCells = [];
    public List<CellView> ExistingCells = [];
    public int Height;
    public int Width;
    public Transform? transform;

    public int LongestSideLength { get; set; }

    public CellView? this[int x, int y]
    {
        get => (uint)x < (uint)Width && (uint)y < (uint)Height ? _cellViews[x, y] : null;
        set => _cellViews[x, y] = value!;
    }

    public CellView? GetGrid(int x, int y) => this[x, y];
    public CellView? GetCellView(int x, int y) => this[x, y];

    public void Init() => transform = Match3Controller.Instance!.LevelPresenter.Transform.Find("GridPresenter");

    public void CreateGrid(CellView[,] cellViews)
    {
        _cellViews = cellViews;
        LongestSideLength = Math.Max(cellViews.GetLength(0), cellViews.GetLength(1));
        (TotalCells, ExistingCells) = ([], []);
        CreateGrid(cellViews.GetLength(0), cellViews.GetLength(1));
    }

    /// <summary>Lists the cells of the array again, for a size within its bounds.</summary>
    public void CreateGrid(int width, int height)
    {
        (Width, Height) = (width, height);
        for (var x = 0; x < width; x++)
            for (var y = 0; y < height; y++)
            {
                var cell = _cellViews[x, y];
                TotalCells.Add(cell);
                if (!cell.Exists)
                    continue;
                ExistingCells.Add(cell);
                cell.CurrentGrid = this;
            }
    }

    /// <summary>Here and in swipes, Up is one row further down the screen; cells themselves count the other way.</summary>
    public CellView? GetCellWithDirection(CellView? source, Direction direction) => source == null ? null : direction switch
    {
        Direction.Up => this[source.X, source.Y + 1],
        Direction.Down => this[source.X, source.Y - 1],
        Direction.LeftUp => this[source.X - 1, source.Y + 1],
        Direction.Left => this[source.X - 1, source.Y],
        Direction.LeftDown => this[source.X - 1, source.Y - 1],
        Direction.RightUp => this[source.X + 1, source.Y + 1],
        Direction.Right => this[source.X + 1, source.Y],
        Direction.RightDown => this[source.X + 1, source.Y - 1],
        _ => null,
    };

    public List<CellView> GetRow(int y) => [.. _cellViews.Cast<CellView>().Where(c => c.Y == y)];
    public List<CellView> GetColumn(int x) => [.. _cellViews.Cast<CellView>().Where(c => c.X == x)];

    /// <summary>For scripts to fill.</summary>
    public void ResetGrid() { }
}
