namespace Vellaro.Match3;

/// <summary>A route for dropping pieces: a cell that nothing drops into, and all cells that follow it.</summary>
public class CellRoute
{
    public List<CellView> Cells = [];
}

public class CellRow
{
    public int RowIndex;
    public List<CellView> Cells = [];
}

public class CellColumn
{
    public int ColumnIndex;
    public List<CellView> Cells = [];
}

/// <summary>The cells that a piece passes on its way down.</summary>
public class WayPoints
{
    public List<CellView>? Cells;
}

public class StartCellCount
{
    public CellView? StartCell;
    public List<CellView> TargetCells = [];
}

public class IntV2
{
    public int X;
    public int Y;

    public IntV2() { }
    public IntV2(int x, int y) => (X, Y) = (x, y);
}
