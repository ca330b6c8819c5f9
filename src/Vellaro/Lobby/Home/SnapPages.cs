namespace Vellaro.Match3.Views;

/// <summary>Pages side by side in the scroll view on the same object. A drag snaps to the nearest page; a flick turns one page.</summary>
public abstract class SnapPages : MonoBase, IPointerHandler
{
    private const float Near = 0.001f;

    [Field] public Orrin.ScrollView? scrollRect;
    [Field] public UIRect? rect, content;
    [Field] public UIBottomToggle? bottomToggle;

    /// <summary>Snapping speed, in pages per second.</summary>
    [Field] public float smooting = 4f;

    /// <summary>How far a drag is projected past its end.</summary>
    [Field] public float sensitivity;

    /// <summary>A drag faster than this turns the page, however short it is.</summary>
    [Field] public float ratePeak = 0.3f;
    [Field] public float contentY = -165f;

    public float targetHorizontal, currentHorizontal, startTime, startDragHorizontal, leadTime;
    public bool isDrag, stopMove = true;
    public List<float> pagePosList = [];
    public int currentPageIndex = -1, maxPage, pageIndex;
    public Action<int>? OnPageChanged;

    public PointerSignal Handles => PointerSignal.DragBegin | PointerSignal.DragEnd;

    private float Position
    {
        get => scrollRect!.NormalizedPosition.X;
        set => scrollRect!.NormalizedPosition = scrollRect.NormalizedPosition with { X = value };
    }

    public void ForcePageTo(int index)
    {
        currentPageIndex = -1;
        bottomToggle.OrNone()?.ResetToogleVal();
        if (!IsPage(index))
            return;
        Position = pagePosList[index];
        SetPageIndex(index);
    }

    public void PageTo(int index)
    {
        if (!IsPage(index))
            return;
        SetPageIndex(index);
        (targetHorizontal, currentHorizontal) = (pagePosList[index], Position);
        (isDrag, stopMove, startTime) = (false, false, 0f);
    }

    public void ToNextPage() => PageTo(currentPageIndex + 1);

    public void SetPageIndex(int index)
    {
        if (index == currentPageIndex)
            return;
        currentPageIndex = index;
        OnPageChanged?.Invoke(index);
        pageIndex = index;
        bottomToggle.OrNone()?.SetToogleVal(index);
    }

    public void OnPointer(PointerSignal signal, PointerEvent e)
    {
        if (pagePosList.Count == 0)
            return;
        if (signal == PointerSignal.DragBegin)
            (leadTime, isDrag, startDragHorizontal) = ((float)Time.UnscaledNow, true, Position);
        else
            Rest();
    }

    protected void LayOut()
    {
        scrollRect = scrollRect.OrNone() ?? GetComponent<Orrin.ScrollView>();
        rect = Rect;
        content = scrollRect!.Content;
        maxPage = content!.ChildCount;
        content.SizeDelta = new Vector2(rect!.Width * maxPage, contentY);
        pagePosList = PlacesOf(maxPage);
    }

    /// <summary>From 0 for the first page to 1 for the last.</summary>
    internal static List<float> PlacesOf(int pages) => [.. Enumerable.Range(0, pages).Select(i => pages > 1 ? (float)i / (pages - 1) : 0f)];

    internal static int Nearest(List<float> places, float position) => Enumerable.Range(0, places.Count).MinBy(i => MathF.Abs(places[i] - position));

    protected override void OnUpdate()
    {
        if (isDrag || stopMove)
            return;
        startTime += Time.Delta;
        var part = startTime * smooting;
        Position = currentHorizontal + Math.Clamp(part, 0f, 1f) * (targetHorizontal - currentHorizontal);
        stopMove = part >= 1f && MathF.Abs(Position - targetHorizontal) < Near;
    }

    private void Rest()
    {
        leadTime = (float)Time.UnscaledNow - leadTime;
        var end = Math.Clamp(Position + (Position - startDragHorizontal) * sensitivity, 0f, 1f);
        var nearest = Nearest(pagePosList, end);
        var way = end - pagePosList[nearest];
        if (nearest == pageIndex && MathF.Abs(way) > ratePeak * leadTime)
            nearest = Math.Clamp(nearest + MathF.Sign(way), 0, maxPage - 1);
        PageTo(nearest);
    }

    private bool IsPage(int index) => index >= 0 && index < pagePosList.Count;
}

/// <summary>One dot for each page.</summary>
public class UIBottomToggle : MonoBase
{
    public List<Toggle> toggles = [];

    public void InitComponent()
    {
        toggles = [.. Object.GetComponentsInChildren<Toggle>()];
        Init();
    }

    public override void Init()
    {
        SetToogleVal(0);
        base.Init();
    }

    public void SetToogleVal(int Index)
    {
        for (var i = 0; i < toggles.Count; i++)
            toggles[i].IsOn = i == Index;
    }

    public void ResetToogleVal() => SetToogleVal(-1);
}

public class UIInfoPageController : SnapPages
{
    public override void Init()
    {
        bottomToggle.OrNone()?.InitComponent();
        LayOut();
        ForcePageTo(0);
    }
}
