namespace Vellaro.Match3.Views;

/// Pages of the scroll view on the same object. After a drag it comes to rest on the nearest one.
public class NotificationPageView : Component, IPointerHandler
{
    [Field] public Orrin.ScrollView? rect;
    [Field] public UIRect? content;

    /// Pages a second while it comes to rest.
    [Field] public float smooting = 4f;

    /// How far beyond its end a drag counts.
    [Field] public float sensitivity;

    /// Others hear of the pages too.
    [Field] public bool _canChangePage;

    public float targethorizontal, startTime, startDragHorizontal;
    public bool isDrag, stopMove = true;
    public List<float> posList = [];
    public int currentPageIndex = -1;
    public Action<int>? OnPageChanged;

    public PointerSignal Handles => PointerSignal.DragBegin | PointerSignal.DragEnd;

    private float Position
    {
        get => rect!.NormalizedPosition.X;
        set => rect!.NormalizedPosition = rect.NormalizedPosition with { X = value };
    }

    /// With all pages in the content.
    public void Init()
    {
        rect = rect.OrNone() ?? GetComponent<Orrin.ScrollView>();
        content = content.OrNone() ?? rect!.Content;
        content!.Size = new Vector2(Rect!.Width * content.ChildCount, Rect.Height);
        posList = SnapPages.PlacesOf(content.ChildCount);
    }

    public void pageTo(int index)
    {
        if (index < 0 || index >= posList.Count)
            return;
        (stopMove, Position) = (true, posList[index]);
        SetPageIndex(index);
    }

    /// Turns to a page before the player's eyes.
    public void SlideTo(int index)
    {
        if (index < 0 || index >= posList.Count)
            return;
        SetPageIndex(index);
        (targethorizontal, isDrag, startTime, stopMove) = (posList[index], false, 0f, false);
    }

    public void SetPageIndex(int index)
    {
        if (index == currentPageIndex)
            return;
        currentPageIndex = index;
        OnPageChanged?.Invoke(index);
        if (_canChangePage)
            SignalBus.ChangePageView?.Invoke(index);
    }

    public void OnPointer(PointerSignal signal, PointerEvent e)
    {
        if (signal == PointerSignal.DragBegin)
            (isDrag, startDragHorizontal) = (true, Position);
        else if (posList.Count > 0)
            SlideTo(SnapPages.Nearest(posList, Math.Clamp(Position + (Position - startDragHorizontal) * sensitivity, 0f, 1f)));
    }

    protected override void OnUpdate()
    {
        if (isDrag || stopMove)
            return;
        startTime += Time.Delta;
        var part = Math.Clamp(startTime * smooting, 0f, 1f);
        Position += (targethorizontal - Position) * part;
        stopMove = part >= 1f;
    }
}
