namespace Vellaro.Match3.Views;

/// <summary>Provides the contents of a `CellScroller`.</summary>
public interface ICellSource
{
    int GetNumberOfCells(CellScroller scroller);
    float GetCellViewSize(CellScroller scroller, int dataIndex);
    ListCellView GetCellView(CellScroller scroller, int dataIndex, int cellIndex);
}

/// <summary>One cell of a list that reuses its cells.</summary>
public class ListCellView : MonoBase
{
    public int dataIndex, cellIndex;

    /// <summary>Whether the cell is in view.</summary>
    public bool active;

    public virtual void RefreshCellView() { }
}

/// <summary>Asks its source for each cell that comes into view in the list beside it.</summary>
public class CellScroller : Component
{
    private SceneObject? _filled;

    public ICellSource? Source;
    public event Action<ListCellView>? CellViewVisibilityChanged;

    private CellList? Cells => GetComponent<CellList>();

    public void ReloadData()
    {
        if (Source is not { } source || Cells is not { } cells)
            return;
        var count = source.GetNumberOfCells(this);
        if (count > 0 && Transform.GetChild(0).Object.Rect is { } template)
            template.Height = source.GetCellViewSize(this, 0);
        cells.Show(count, Fill);
    }

    public void ClearAll() => Cells?.Show(0, static (_, _) => { });

    /// <summary>The cell that the source is currently asked to fill.</summary>
    public T GetCellView<T>() where T : ListCellView =>
        _filled?.GetComponent<T>() ?? throw new InvalidOperationException($"{Object.Name} asks for no {typeof(T).Name} now");

    protected override void OnCreated() => Cells?.Left += cell => Tell(cell.GetComponent<ListCellView>(), false);

    private void Fill(SceneObject cell, int place)
    {
        _filled = cell;
        var view = Source!.GetCellView(this, place, place);
        _filled = null;
        (view.dataIndex, view.cellIndex) = (place, place);
        Tell(view, true);
    }

    private void Tell(ListCellView? view, bool isActive)
    {
        if (view == null)
            return;
        view.active = isActive;
        CellViewVisibilityChanged?.Invoke(view);
    }
}
