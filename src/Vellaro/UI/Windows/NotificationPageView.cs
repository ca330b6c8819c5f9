namespace Vellaro.Match3.Views;

/// <summary>The pages of the scroll view on the same object. After a drag it snaps to the nearest one.</summary>
public class NotificationPageView : Component, IPointerHandler
{
    [Field] public Orrin.ScrollView? rect;
    [Field] public UIRect? content;

    /// <summary>Snapping speed, in pages per second.</summary>
    [Field] public float smooting = 4f;

    /// <summary>How far a drag is projected past its end.</summary>
    [Field] public float sensitivity;

    /// <summary>Also reports page changes through `SignalBus`.</summary>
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

    /// <summary>Call this once all pages are in the content.</summary>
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

    /// <summary>Turns to a page with a sliding animation.</summary>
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
