using static Vellaro.Match3.Views.UITutorialClickView;

namespace Vellaro.Match3.Managers;

/// <summary>Shows the scripts' tutorial steps on one overlay shared by all screens.</summary>
public partial class TutorialManager : Singleton<TutorialManager>
{
    private const float DragSeconds = 0.25f, CaptionAside = 300f;

    /// <summary>Scripts show the step, on the given rectangle.</summary>
    public static Action<TutorialType, UIRect?>? OnTutorialStart;
    public static Action? OnHideTutorial;
    public static Action? OnHideTutorialPrevToNext;
    public static Action? OnHideHandTip;

    private UITutorialClickView? _clickView;
    private UIRect? _clickTarget;
    private Transform? _handParent;
    private int _maxCup;

    public bool IsShowing;
    public bool IsTutorialing;
    public bool enabled = true;
    public bool IsStickManTutorial = true;

    public int BattleCount { get; }

    public void Init(Transform handParent)
    {
        _progress = PersistentService.Instance.LoadTutorialData();
        OnHideTutorial = HideClickView;
        OnHideTutorialPrevToNext = HideToNextClickView;
        _handParent = handParent;
        if (_maxCup == 0)
            _maxCup = MaxCups;
    }

    public void Clear()
    {
        (OnHideTutorial, OnHideHandTip, OnTutorialStart) = (null, null, null);
        (IsShowing, IsTutorialing) = (false, false);
        if (_clickView.Alive())
            EngineObject.Destroy(_clickView.Object);
        _clickView = null;
    }

    public void ShowTutorialView(UIRect? highlightArea, Transform viewParent, UIRect? handTarget, bool continuous, Vector3 handSize) =>
        ShowTutorialView(highlightArea, viewParent, Vector2.Zero, handTarget, continuous, handSize);

    public void ShowTutorialView(UIRect? highlightArea, Transform viewParent, Vector2 centerOffset, UIRect? handTarget, bool continuous, Vector3 handSize) =>
        Light(highlightArea, viewParent, centerOffset, handTarget, continuous, handSize, MaskType.Rect);

    public void ShowTutorialViewCircle(UIRect? highlightArea, Transform viewParent, Vector2 centerOffset, UIRect? handTarget, bool continuous, Vector3 handSize) =>
        Light(highlightArea, viewParent, centerOffset, handTarget, continuous, handSize, MaskType.Circle);

    public void ShowHandClickTip(UIRect target, Transform parent, bool disableScroll, Vector3 handSize)
    {
        if (!enabled || GetClickView() is not { } view)
            return;
        OpenOver(view, parent);
        view.SetHandArea(target, handSize, Vector3.Zero, Vector2.Zero);
        _clickTarget = target;
        if (disableScroll)
            AllowScrolling(false);
    }

    public void ShowHandClick(UIRect target, Vector3 handsize, Vector3 HandRotation, Vector2 OffOffset) =>
        _clickView.OrNone()?.SetHandArea(target, handsize, HandRotation, OffOffset);

    public void DragTip(Vector3 from, Vector3 to, Transform? parent)
    {
        if (IsShowing || !enabled || GetClickView() is not { } view)
            return;
        OpenOver(view, parent);
        view.ShowSlide(from, to, DragSeconds);
        IsShowing = true;
    }

    public void ForceDragTip(UIRect maskTarget, Vector3 from, Vector3 to, Transform parent, MaskType maskType)
    {
        if (IsShowing || !enabled)
            return;
        DragTip(from, to, parent);
        _clickView.OrNone()?.SetHighlightedArea(maskTarget, Vector2.Zero, maskType);
        _clickTarget = maskTarget;
    }

    public void ShowSpecialItemsMergeTip(string txt, Vector3 itemPosition, Direction direction) => Overlay?.ShowSpecialItemMergeTip(txt, itemPosition, direction);
    public void SetHighlightedSizeScale(Vector2 sizeScale) => Overlay?.SetHighlightedSizeScale(sizeScale);

    public void ShowDialogPop(Vector2 worldPos, string text, Direction arrowDir, float arrowX, bool skipPivot) =>
        Overlay?.ShowDialogPop(text, worldPos, arrowDir, arrowX, skipPivot);

    public void ShowPerksTip(UIRect target, Transform parent, string localKey, Action? onClick)
    {
        if (!enabled)
            return;
        ShowTutorialView(target, parent, null, false, Vector3.Zero);
        if (_clickView.OrNone() is not { } view)
            return;
        IsShowing = true;
        view.SetTouchAnyEnable(true, false, () =>
        {
            onClick?.Invoke();
            HideClickView();
        });
        view.ShowPerksTip(localKey, target);
    }

    public void SetTouchAny(Action? onClicked) => SetTouchAnyEnable(true, false, onClicked);
    public void SetTouchAnyEnable(bool enable, bool showTxt, Action? touchEnd) => Overlay?.SetTouchAnyEnable(enable, showTxt, touchEnd);
    public void ChangeRoleSpineToTargetSpine(string roleName) => _clickView.OrNone()?.ChangeRoleSpineToTargetSpine(roleName);

    public void ShowRoleAsideView(Transform parent, string localKey, Action? onClick, Direction dir) => Speak(parent, localKey, onClick, dir, 0f);
    public void ShowRoleAsideViewStickerEnd(Transform parent, string localKey, Action? onClick, Direction dir) => Speak(parent, localKey, onClick, dir, CaptionAside);
    public void ShowRoleAsideViewStickerTaskEnd(Transform parent, string localKey, Action? onClick, Direction dir) => Speak(parent, localKey, onClick, dir, 0f);

    public void SetHandTarget(UIRect? target) => Overlay?.SetHandTarget(target);
    public void ShowJumpTutorial(TutorialTrack track, TutorialType type) => Overlay?.SetJumpTutorial(track, type);
    public void HideJumpTutorial() => Overlay?.HideJumpTutorial();

    public void HideClickView() => Leave(view => view.Close());

    /// <summary>Hides the current step; the next one follows.</summary>
    public void HideToNextClickView() => Leave(view => view.Hide());

    private UITutorialClickView? Overlay => enabled ? _clickView.OrNone() : null;

    private UITutorialClickView? GetClickView()
    {
        if (!_clickView.Alive() && ConfigResourceLoader.Instance.GetHomeUIPrefab("TutorialClickView") is { } template && Canvas.OfWindow is { } canvas)
        {
            _clickView = Templates.Instantiate(template, canvas.Transform).GetComponent<UITutorialClickView>();
            _clickView?.Close();
        }
        if (_handParent.Alive())
            _clickView.OrNone()?.SetHandParent(_handParent);
        return _clickView.OrNone();
    }

    private static void Stretch(UITutorialClickView view, Transform? parent)
    {
        if (parent.Alive())
        {
            view.Transform.SetParent(parent);
            view.Transform.LocalScale = Vector3.One;
            view.Rect!.Stretch();
            Layout.RebuildNow(view.Rect);
        }
        view.Transform.SetAsLastSibling();
    }

    private static void OpenOver(UITutorialClickView view, Transform? parent)
    {
        Stretch(view, parent);
        view.Init();
        view.Open();
    }

    private void Light(UIRect? area, Transform parent, Vector2 offset, UIRect? hand, bool continuous, Vector3 handSize, MaskType type)
    {
        if (IsShowing || !enabled || GetClickView() is not { } view)
            return;
        IsShowing = true;
        if (continuous)
        {
            Stretch(view, parent);
            view.Open();
            view.HideDialogPop();
        }
        else
            OpenOver(view, parent);
        view.SetHighlightedArea(area, offset, type);
        view.SetHandArea(hand, handSize, Vector3.Zero, Vector2.Zero);
        _clickTarget = area;
        AllowScrolling(false);
    }

    private void Speak(Transform parent, string localKey, Action? onClick, Direction dir, float captionAside)
    {
        if (!enabled)
            return;
        if (!_clickView.Alive())
            ShowTutorialView(null, parent, null, false, Vector3.Zero);
        if (_clickView.OrNone() is not { } view)
            return;
        IsShowing = true;
        if (!view.Object.ActiveSelf)
        {
            if (captionAside != 0f && view.Caption is { } caption)
                caption.AnchoredPosition += new Vector2(captionAside, 0f);
            OpenOver(view, parent);
        }
        view.ShowAlphaMask();
        view.ShowRoleAsideTip(localKey, dir, onClick);
    }

    private void Leave(Action<UITutorialClickView> hide)
    {
        IsShowing = false;
        if (_clickView.OrNone() is not { } view)
            return;
        try
        {
            AllowScrolling(true);
            _clickTarget = null;
            hide(view);
            OnHideHandTip = null;
        }
        catch (Exception e)
        {
            VLDebug.LogWarning(e.Message);
        }
    }

    /// <summary>A list must not scroll the highlighted element away.</summary>
    private void AllowScrolling(bool isAllowed)
    {
        if (!_clickTarget.Alive())
            return;
        for (var at = _clickTarget.Parent; at != null; at = at.Parent)
            if (at.Object.GetComponent<ScrollView>() is { } list)
                list.Enabled = isAllowed;
    }
}
