namespace Vellaro.Match3.Views;

/// <summary>A column of buttons at one side of the home page, between the upper bar and the bar for the next prize.
/// Arrows lead to the buttons that do not fit.</summary>
public abstract class SideColumnView : Component
{
    private const float MoveSeconds = 0.3f;
    private const float ArrowHeight = 60f;
    private const float HiddenAbove = 120f;
    private const int FewestSlots = 3;

    private float _bottom, _arrowY, _canvas;

    [Field] public VLNotchRtsfm? _notchRtsfm;
    [Field] public Button? _btnTop, _btnButtom;
    [Field] public Orrin.ScrollView? _scrollView;
    [Field] public UIRect? _progressPosPoint, _topLocateRtsfm;
    [Field] public int itemHeight = 200;

    /// <summary>How many whole buttons fit.</summary>
    public int ChildNum;

    protected virtual float EndMargin => ArrowHeight;
    private static float CanvasHeight => MainPageController.Instance?.CanvasRtsfm?.Size.Y ?? 0f;
    private float Height => MathF.Round(_scrollView!.Rect!.Size.Y);

    public virtual void Init()
    {
        if (_scrollView?.Rect is not { } view || _scrollView.Content is not { } content || Rect is not { } rect)
            return;
        _notchRtsfm?.SetNotch();
        content.AnchoredPosition -= new Vector2(0f, content.Size.Y * 0.5f + itemHeight);
        if (_topLocateRtsfm is { } top)
            rect.SetTop(top.Size.Y + MathF.Abs(top.AnchoredPosition.Y));
        Fit(rect);
        (_bottom, _arrowY) = (view.OffsetMin.Y, _btnButtom?.Rect?.AnchoredPosition.Y ?? 0f);
        _btnTop?.Object.SetActive(false);
        _btnButtom?.Object.SetActive(false);
        if (_btnTop != null)
            _btnTop.Clicked += () => JumpToChooseIndex(0);
        if (_btnButtom != null)
            _btnButtom.Clicked += () => JumpToChooseIndex(1);
    }

    /// <summary>Called when a button was added or removed.</summary>
    public void OnAddGiftTrigger()
    {
        if (!Exists || !Object.ActiveInHierarchy || _scrollView.OrNone() is not { Object.ActiveInHierarchy: true, Content: { } content } scroll)
            return;
        // Always measured from the original layout, however often buttons are added.
        Place(scroll, 0f);
        var (height, buttons) = ((int)Height, Enumerable.Range(0, content.ChildCount).Count(i => content.GetChild(i).Object.ActiveSelf));
        ChildNum = height / itemHeight;
        if (ChildNum < buttons && height - itemHeight * ChildNum is > 0 and var rest)
            Place(scroll, rest);
    }

    /// <summary>Fits whole buttons only, whatever the height of the window.</summary>
    private void Fit(UIRect rect)
    {
        _canvas = CanvasHeight;
        var bottom = _canvas * 0.5f - MathF.Abs(_progressPosPoint?.AnchoredPosition.Y ?? 0f) - (_notchRtsfm?.Bottom ?? 0f);
        rect.SetBottom(bottom);
        rect.SetBottom(bottom + Height % itemHeight);
    }

    public void JumpToChooseIndex(int idx)
    {
        if (_scrollView?.Content is { } content)
            LocateRenderItemAtIndex(content.AnchoredPosition.Y + (idx == 0 ? -itemHeight : itemHeight), MoveSeconds);
    }

    public void LocateRenderItemAtIndex(float moveY, float delay)
    {
        if (_scrollView?.Content is not { } content)
            return;
        Tween.Kill(content);
        var (from, to) = (content.AnchoredPosition, content.AnchoredPosition with { Y = moveY });
        if (delay > 0f)
            Tween.Run(delay, f => content.AnchoredPosition = Vector2.Lerp(from, to, f)).SetEase(Ease.InOutCubic).SetTarget(content).BindTo(this);
        else
            content.AnchoredPosition = to;
    }

    protected override void OnUpdate()
    {
        if (_scrollView?.Content is not { } content)
            return;
        if (_canvas > 0f && _canvas != CanvasHeight)
        {
            Place(_scrollView, 0f);
            Fit(Rect!);
            OnAddGiftTrigger();
        }
        var y = content.AnchoredPosition.Y;
        _btnButtom?.Object.SetActive(ChildNum > FewestSlots && y < content.Size.Y - ChildNum * itemHeight - EndMargin);
        _btnTop?.Object.SetActive(y >= HiddenAbove);
    }

    private void Place(Orrin.ScrollView scroll, float rest)
    {
        scroll.Rect!.SetBottom(rest > 0f ? rest + ArrowHeight : _bottom);
        if (_btnButtom?.Rect is { } arrow)
            arrow.AnchoredPosition = arrow.AnchoredPosition with { Y = _arrowY + rest };
    }
}

/// <summary>Events.</summary>
public class HomePageActivityView : SideColumnView
{
    public override void Init()
    {
        base.Init();
        SignalBus.OnAddActiviityButon = OnAddGiftTrigger;
    }

    protected override void OnDestroyed() => SignalBus.OnAddActiviityButon = null;
}

/// <summary>Offers.</summary>
public class HomePageGiftView : SideColumnView
{
    protected override float EndMargin => 30f;

    public override void Init()
    {
        base.Init();
        SignalBus.OnAddGiftTrigger = OnAddGiftTrigger;
    }

    protected override void OnDestroyed() => SignalBus.OnAddGiftTrigger = null;
}
