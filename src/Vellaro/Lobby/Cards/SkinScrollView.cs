/*
 * Lays out a row of reusable cells and, on top of it, a selectable list of skins. The scroller's
 * Moved leads to UpdatePosition, which works out the visible indices, gives each a pooled cell and
 * tells the cell its place from 0 to 1. Clicks travel back through the shared Context to
 * ScrollView.SelectCell, which updates the selection and then scrolls. Cell turns its place into a
 * pose of its animation.
 */
namespace Vellaro.Match3.Views;

/// <summary>A sliding row that creates only the visible cells. Positions are fractions of the way from one end to the other.</summary>
[NoHotfix]
public abstract class SkinScrollView<TItem, TContext> : Component where TContext : class, new()
{
    [Field] protected float cellInterval = 0.2f, scrollOffset = 0.5f;
    [Field] protected bool loop;
    [Field] protected Transform? cellContainer;

    private readonly List<SkinCellBase<TItem, TContext>> _pool = [];
    private bool _isInitialized;
    protected float currentPosition;

    protected IList<TItem> ItemsSource { get; private set; } = [];
    protected TContext Context { get; } = new();
    protected abstract SceneObject? CellPrefab { get; }

    protected virtual void Initialize() { }

    protected virtual void UpdateContents(IList<TItem> items)
    {
        ItemsSource = items;
        Refresh();
    }

    /// <summary>
    /// Refresh makes visible cells load their content again even if their index is unchanged;
    /// Relayout only moves them and fills those whose index changed.
    /// </summary>
    protected void Refresh() => UpdatePosition(currentPosition, true);
    protected void Relayout() => UpdatePosition(currentPosition, false);
    protected void UpdatePosition(float position) => UpdatePosition(position, false);

    private void UpdatePosition(float position, bool forceRefresh)
    {
        if (!_isInitialized)
        {
            // Set before the call, so that an Initialize which itself updates the position doesn't
            // start over.
            _isInitialized = true;
            Initialize();
        }
        currentPosition = position;
        // The item at `position` lands on scrollOffset. With the defaults and position 0, start is
        // -2.5, firstIndex -2 and firstPlace 0.1, so item 0 is the third cell, at 0.1 + 2 * 0.2 =
        // 0.5.
        var start = position - scrollOffset / cellInterval;
        var firstIndex = (int)MathF.Ceiling(start);
        var firstPlace = (MathF.Ceiling(start) - start) * cellInterval;
        if (firstPlace + _pool.Count * cellInterval < 1f)
            Fill(firstPlace);
        for (var i = 0; i < _pool.Count; i++)
        {
            var index = firstIndex + i;
            // The cell is chosen by index modulo the pool's size, before any wrapping for the
            // loop. While the pool keeps its size, an item thus stays in its cell as the row
            // slides, and only cells that come in at an end need new content.
            var (cell, place) = (_pool[CircularIndex(index, _pool.Count)], firstPlace + i * cellInterval);
            if (loop)
                index = CircularIndex(index, ItemsSource.Count);
            if (index < 0 || index >= ItemsSource.Count || place > 1f)
            {
                cell.SetVisible(false);
                continue;
            }
            if (forceRefresh || cell.Index != index || !cell.IsVisible)
            {
                cell.Index = index;
                cell.SetVisible(true);
                cell.UpdateContent(ItemsSource[index]);
            }
            cell.UpdatePosition(place);
        }
    }

    /// <summary>
    /// Wraps negative numbers too: for size 5, -1 gives 4, -5 gives 0 and -6 gives 4. An empty size
    /// gives 0, which the caller's range check then rejects.
    /// </summary>
    internal static int CircularIndex(int i, int size) => size < 1 ? 0 : i < 0 ? size - 1 + (i + 1) % size : i % size;

    private void Fill(float firstPlace)
    {
        if (CellPrefab is not { } template)
            return;
        // With firstPlace 0.1 and an interval of 0.2 this is 0.9 / 0.2 = 4.5, so 5 cells. The pool
        // only grows; spare cells are hidden, not destroyed.
        var wanted = (int)MathF.Ceiling((1f - firstPlace) / cellInterval);
        while (_pool.Count < wanted)
        {
            var cell = Templates.Instantiate(template, cellContainer).GetComponent<SkinCellBase<TItem, TContext>>()
                ?? throw new InvalidOperationException($"{template.Name} has no cell for {typeof(TItem).Name} and {typeof(TContext).Name}");
            // The shared context replaces the cell's own before Initialize runs, so that a cell
            // can already rely on it there.
            cell.SetContext(Context);
            cell.Initialize();
            cell.SetVisible(false);
            _pool.Add(cell);
        }
    }
}

[NoHotfix]
public abstract class SkinCellBase<TItem, TContext> : MonoBase where TContext : class, new()
{
    /// <summary>
    /// Changes as the cell is reused; -1 means that it hasn't held an item yet.
    /// </summary>
    public int Index { get; set; } = -1;
    protected TContext Context { get; private set; } = new();

    public virtual bool IsVisible => Object.ActiveSelf;

    public virtual void SetContext(TContext context) => Context = context;
    public virtual void Initialize() { }
    public virtual void SetVisible(bool visible) => Object.SetActive(visible);
    public abstract void UpdateContent(TItem itemData);
    public abstract void UpdatePosition(float position);
}

/// <summary>State shared by the list and its cells.</summary>
public class Context
{
    public int SelectedIndex = -1;
    public Action<int>? OnCellClicked;
}

/// <summary>A character's skins.</summary>
public class ScrollView : SkinScrollView<SkinConfig, Context>
{
    private const double SecondsToSlide = 0.35;

    [Field] private SnapScroller? scroller;
    [Field] private SceneObject? cellPrefab;
    [Field] private Button? leftBtn, rightBtn;

    private Action<int>? onSelectionChanged, onSelectCardSkinVieChanged;

    protected override SceneObject? CellPrefab => cellPrefab;
    public int SelectedIndex => Context.SelectedIndex;

    protected override void Initialize()
    {
        Context.OnCellClicked = SelectCell;
        if (!scroller.Alive())
            return;
        scroller.Moved = UpdatePosition;
        scroller.Settled = UpdateSelection;
    }

    /// <summary>Goes back to the first skin when the character changes.</summary>
    public void UpdateData(List<SkinConfig> items)
    {
        // An equal list keeps the selection and position. For a different one the index becomes -1
        // without callbacks, so that the next selection counts as a change even if it is 0.
        if (!items.SequenceEqual(ItemsSource))
        {
            Context.SelectedIndex = -1;
            scroller.OrNone()?.JumpTo(0);
        }
        UpdateContents(items);
        if (scroller.Alive())
            scroller.TotalCount = items.Count;
    }

    public void OnSelectionChanged(Action<int>? callback) => onSelectionChanged = callback;
    public void OnSelectCardSkinView(Action<int>? callback) => onSelectCardSkinVieChanged = callback;
    public void SelectNextCell() => SelectCell(Context.SelectedIndex + 1);
    public void SelectPrevCell() => SelectCell(Context.SelectedIndex - 1);

    public void SelectCell(int index)
    {
        // The arrows are set before the early return, so selecting the current skin again still
        // updates them. With 3 skins, index 0 hides the left one and index 2 the right one.
        leftBtn.OrNone()?.Object.SetActive(ItemsSource.Count > 1 && index != 0);
        rightBtn.OrNone()?.Object.SetActive(ItemsSource.Count > 1 && index != ItemsSource.Count - 1);
        if (index < 0 || index >= ItemsSource.Count || index == Context.SelectedIndex)
            return;
        // The selection changes before the slide, so when the scroller settles on the same index,
        // UpdateSelection returns at once and the callbacks don't run twice.
        UpdateSelection(index);
        scroller.OrNone()?.ScrollTo(index, SecondsToSlide, Ease.OutCubic);
    }

    public void UpdateSelection(int index)
    {
        if (Context.SelectedIndex == index)
            return;
        // Stored before Refresh, so that cells find the new index in the context while they
        // reload.
        Context.SelectedIndex = index;
        Refresh();
        onSelectionChanged?.Invoke(index);
        onSelectCardSkinVieChanged?.Invoke(index);
    }
}

/// <summary>One skin in the list. Its animation "scroll" sets its position and size on the way from one end to the other.</summary>
public class Cell : SkinCellBase<SkinConfig, Context>
{
    [Field] private Animator? animator;
    [Field] private Button? button, infoBtn;
    [Field] private Transform? root;
    [Field] private Color selectedColor = Color.White, normalColor = Color.White;

    private float currentPosition;

    public SkinConfig? Item { get; private set; }

    public override void Initialize()
    {
        // Index is read at the time of the click, so this one listener stays right when the cell
        // is reused for another skin.
        if (button.Alive())
            button.Clicked += () => Context.OnCellClicked?.Invoke(Index);
    }

    public override void UpdateContent(SkinConfig itemData)
    {
        Item = itemData;
        CallLua("UpdateContent", itemData);
    }

    public override void UpdatePosition(float position)
    {
        // Remembered even if the animator isn't running yet; OnEnabled then applies it.
        currentPosition = position;
        if (animator is not { IsRunning: true })
            return;
        // At speed 0 the animation doesn't advance by itself: it only holds the pose at
        // `position`.
        animator.Speed = 0f;
        animator.Play("scroll", position);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        UpdatePosition(currentPosition);
    }
}
