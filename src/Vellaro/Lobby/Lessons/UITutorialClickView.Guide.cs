using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>The guide, and the hand that points.</summary>
public partial class UITutorialClickView
{
    [Field] private HintView _hintPrefab = null!;
    [Field] private Transform _spineParent = null!;
    [Field] private RoleSpine? _spine;
    [Field] private List<UITutorialRoleSpine> _spines = [];
    [Field] private UIRect _dialogFrame = null!;
    [Field] private Label _dialogText = null!;
    [Field] private UIRect _dialogSharp = null!;

    /// <summary>Placement of the guide and the text on the left side; mirrored on the right.</summary>
    [Field] private float _roleX, _roleScaleX = 1f, _dialogX, _dialogSharpScaleX = 1f, _dialogContentX;

    private readonly Dictionary<string, RoleSpine> _spineDic = [];
    private Routine? _hintCoroutineHandle;
    private HintView? _hintView;

    public void InitRoleSpines()
    {
        foreach (var guide in _spines)
            if (guide._spine.Alive())
                _spineDic.TryAdd(guide._name, guide._spine);
    }

    public void ChangeRoleSpineToTargetSpine(string roleName)
    {
        if (_spine.Alive() && _spine.Object.Name == roleName || !_spineDic.TryGetValue(roleName, out var template))
            return;
        _spine.OrNone()?.Object.SetActive(false);
        var guide = Templates.Instantiate(template.Object, _spineParent);
        guide.Name = roleName;
        guide.SetActive(false);
        _spine = guide.GetComponent<RoleSpine>();
    }

    public void SetRoleDirection(Direction direction)
    {
        if (!_spine.Alive() || direction is not (Direction.None or Direction.Left or Direction.Right))
            return;
        var side = direction == Direction.Right ? -1f : 1f;
        SetX(_spine.Transform, _roleX * side);
        SetScaleX(_spine.Transform, _roleScaleX * side);
        SetX(_dialogFrame, _dialogX * side);
        SetScaleX(_dialogSharp, _dialogSharpScaleX * side);
        SetX(_dialogText.Transform.Parent!, _dialogContentX * side);
    }

    public void ShowRoleAsideTip(string localKey, Direction dir, Action? touchEnd)
    {
        SetTouchAnyEnable(true, true, touchEnd);
        Routines.Start(IESpeak(localKey, dir), Object);
    }

    public void SetHandParent(Transform parent)
    {
        try
        {
            if (!_hintView.Alive())
                _hintView = Templates.Instantiate(_hintPrefab.Object, parent).GetComponent<HintView>()!;
            else if (_hintView.Transform.Parent == null)
                _hintView.Transform.SetParent(parent);
            else
                return;
            _hintView.Init();
        }
        catch (Exception e)
        {
            VLDebug.LogError($"SetHandParent failed, reason: {e.Message}");
        }
    }

    /// <summary>A hand that keeps dragging from one place to another.</summary>
    public void ShowSlide(Vector3 from, Vector3 to, float duration)
    {
        _hintCoroutineHandle?.Stop();
        _hintView!.Transform.LocalScale = new Vector3(0.5f);
        _hintView.ShowSlide(from, to, duration);
    }

    /// <summary>A hand that taps the centre of the target; zero means the default size and rotation.</summary>
    public void SetHandArea(UIRect? target, Vector3 handsize, Vector3 HandRotation, Vector2 OffOffset)
    {
        if (!target.Alive())
        {
            _hintView.OrNone()?.StopHint();
            return;
        }
        Open();
        _hintCoroutineHandle = Routines.Start(IEPoint(target, handsize, HandRotation, OffOffset), Object);
    }

    private static void SetX(Transform at, float x) => at.LocalPosition = at.LocalPosition with { X = x };
    private static void SetScaleX(Transform at, float x) => at.LocalScale = at.LocalScale with { X = x };

    private IEnumerator IEPoint(UIRect target, Vector3 size, Vector3 turn, Vector2 offset)
    {
        yield return null;
        if (!target.Alive() || !_hintView.Alive())
            yield break;
        _hintView.Open();
        _hintView.Transform.LocalScale = size == Vector3.Zero ? new Vector3(0.5f) : size;
        _hintView.Transform.Euler = turn;
        var place = target.AnchoredPosition;
        target.AnchoredPosition = place + offset;
        var middle = target.Center;
        target.AnchoredPosition = place;
        _hintView.ShowClick(middle);
    }

    private IEnumerator IESpeak(string localKey, Direction dir)
    {
        if (_spine.Alive() && !_spine.Object.ActiveSelf)
        {
            _spine.Object.SetActive(true);
            _spine.PlayAnim("walk", false);
            _dialogFrame.Object.SetActive(true);
            _dialogFrame.LocalScale = Vector3.Zero;
            SetRoleDirection(dir);
            yield return Wait.Seconds(0.5);
        }
        _dialogFrame.LocalScale = Vector3.Zero;
        _dialogText.Text = TansyTools.Instance.GetLocalizedString(localKey);
        _dialogFrame.ScaleTo(Vector3.One, 0.25f);
        for (Transform? at = _dialogText.Transform; at is UIRect rect; at = at.Parent)
            Layout.RebuildNow(rect);
        SetRoleDirection(dir);
    }

    private void DestroyHand()
    {
        if (_hintView.Alive())
            EngineObject.Destroy(_hintView.Object);
    }
}
