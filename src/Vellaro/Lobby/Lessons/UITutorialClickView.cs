using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>A guide's figure and its name.</summary>
[Serializable]
public class UITutorialRoleSpine
{
    [Field] public string _name = "";
    [Field] public RoleSpine? _spine;
}

/// <summary>Covers a screen during a lesson: darkens all but one target, points at it, and lets the guide speak.</summary>
public partial class UITutorialClickView : MonoBase
{
    public enum MaskType
    {
        None,
        Circle,
        Rect,
        Ellipse,
    }

    private const float Dark = 0.75f;

    [Field] private CircleShaderController _circleController = null!;
    [Field] private RectShaderController _rectController = null!;
    [Field] private Button _clickBtn = null!;
    [Field] private Label? _clickContiuneText;
    [Field] private UIRect _tipArrow = null!;
    [Field] private Label _txtPerks = null!;
    [Field] private SceneObject _perkMaskClickTip = null!;
    [Field] private Button _JumpTutoBtn = null!;
    [Field] private Label _txtSpecialItemMerge = null!;
    [Field] private UITutorialDialogPop _dialogPop = null!;

    /// <summary>For scripts to keep their state in.</summary>
    public Direction Direction = Direction.Left;
    public SceneObject? JumpTutor;

    public Label? clickContiuneText => _clickContiuneText;

    /// <summary>What stands on the touch catcher: the words that ask for a touch, with the panel below them.</summary>
    internal UIRect? Caption
    {
        get
        {
            Transform? at = _clickBtn.Object.GetComponentInChildren<Label>(true)?.Transform;
            while (at != null && at.Parent != _clickBtn.Transform)
                at = at.Parent;
            return at as UIRect;
        }
    }

    public override void Init()
    {
        _rectController.Init();
        HideParts();
        HideMasks();
        _dialogPop.Object.SetActive(false);
        _rectController.SizeScale = new Vector2(1.05f);
        Transform.LocalEuler = Vector3.Zero;
        InitRoleSpines();
    }

    public override void Close()
    {
        _hintView.OrNone()?.StopHint();
        HideParts();
        _rectController.Close();
        HideMasks();
        _dialogPop.Object.SetActive(false);
        HideJumpTutorial();
        base.Close();
    }

    /// <summary>Used between two steps: the next window starts where this one was.</summary>
    public void Hide()
    {
        _hintView.OrNone()?.StopHint();
        HideParts();
        HideMasks();
        _dialogPop.Hide();
        HideJumpTutorial();
        base.Close();
    }

    public void SetHighlightedArea(UIRect? target, Vector2 centerOffset, MaskType type)
    {
        if (!target.Alive())
            return;
        if (type is MaskType.Rect or MaskType.Ellipse)
        {
            _rectController.Object.SetActive(true);
            _rectController.AlphaFade(0f, Dark);
            _rectController.SetTarget(target, centerOffset);
        }
        else if (type == MaskType.Circle)
        {
            _circleController.Object.SetActive(true);
            _circleController.SetTarget(target);
        }
    }

    public void SetHandTarget(UIRect? target)
    {
        if (target.Alive())
            _rectController.SetHandTarget(target);
    }

    public void SetHighlightedSizeScale(Vector2 sizeScale) => _rectController.SizeScale = sizeScale;

    public void ShowAlphaMask()
    {
        _rectController.Object.SetActive(true);
        _rectController.ClearDraw();
    }

    public void ShowDialogPop(string text, Vector2 worldPos, Direction arrowDir, float arrowX, bool skipPivot) =>
        _dialogPop.Show(text, worldPos, arrowDir, arrowX, skipPivot);

    public void HideDialogPop() => _dialogPop.Hide();

    public void SetJumpTutorial(TutorialTrack track, TutorialType type)
    {
        _JumpTutoBtn.Object.SetActive(true);
        _JumpTutoBtn.RemoveAllListeners();
        _JumpTutoBtn.Clicked += () =>
        {
            TutorialManager.Instance.SaveTutorialProgress(track, type);
            TutorialManager.OnHideTutorial?.Invoke();
        };
    }

    public void HideJumpTutorial() => _JumpTutoBtn.Object.SetActive(false);

    /// <summary>Lets the player continue by touching anywhere.</summary>
    public void SetTouchAnyEnable(bool enable, bool showTxt, Action? touchEnd)
    {
        _clickBtn.Object.SetActive(enable);
        Caption?.Object.SetActive(showTxt);
        _clickBtn.RemoveAllListeners();
        _clickBtn.Clicked += () => touchEnd?.Invoke();
    }

    public void ShowPerksTip(string localKey, UIRect target)
    {
        _tipArrow.Object.SetActive(true);
        _txtPerks.Object.SetActive(true);
        _txtPerks.Text = TansyTools.Instance.GetLocalizedString(localKey);
        _tipArrow.Position = target.Position;
        var (words, arrow) = (_txtPerks.Transform, _tipArrow);
        words.LocalPosition = words.LocalPosition with { Y = arrow.LocalPosition.Y + arrow.Height };
        _hintCoroutineHandle?.Stop();
        Caption?.Object.SetActive(false);
        _perkMaskClickTip.SetActive(true);
        _hintView.OrNone()?.StopHint();
    }

    public void ShowSpecialItemMergeTip(string txt, Vector3 itemPosition, Direction direction)
    {
        _hintView!.Transform.LocalScale = new Vector3(0.7f, 0.7f, 1f);
        _txtSpecialItemMerge.Object.SetActive(true);
        _txtSpecialItemMerge.Text = txt;
        Routines.Start(IEPlaceMergeTip(itemPosition, direction), Object);
    }

    protected override void OnDestroyed()
    {
        DestroyHand();
        base.OnDestroyed();
    }

    /// <summary>Above or below the piece, centred on the screen.</summary>
    private IEnumerator IEPlaceMergeTip(Vector3 item, Direction direction)
    {
        const float gap = 0.35f;
        yield return null;
        var words = _txtSpecialItemMerge.Rect!;
        Layout.RebuildNow(words);
        var way = words.Height * (1f - words.Pivot.Y) / 100f + gap;
        if (direction is Direction.Up or Direction.Down)
            words.Position = new Vector3(0f, item.Y + (direction == Direction.Up ? way : -way), item.Z);
    }

    private void HideParts()
    {
        _clickBtn.RemoveAllListeners();
        foreach (var part in new[] { _spine.OrNone()?.Object, _dialogFrame.Object, _clickBtn.Object, _tipArrow.Object, _txtPerks.Object, _perkMaskClickTip, _txtSpecialItemMerge.Object })
            part?.SetActive(false);
    }

    private void HideMasks()
    {
        _circleController.Object.SetActive(false);
        _rectController.Object.SetActive(false);
    }
}
