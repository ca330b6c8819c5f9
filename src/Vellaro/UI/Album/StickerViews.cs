using Vellaro.Match3.Datas;

namespace Vellaro.Match3.Views;

/// A place for one sticker.
public class UIStickersPatent : MonoBase
{
    [Field] public Image? BackImage, StickersImage;
    [Field] public SceneObject? _stickNumberObj;
    [Field] public Label? _stickNumberTextj;

    public int _selfId;
    public IdConfig? _IdConfig;
    public SceneObject? _bookPro;
}

/// A sticker that waits. It is dragged, or pressed, into its place; its script judges where it was dropped.
public class UIStickersDragItem : MonoBase, IPointerHandler
{
    private UIStickersPatent? _over;

    [Field] public UIRect? imgRect, Canvas;
    [Field] public Image? _newStickerImg, _newStickerImg1;
    [Field] public ClipPlayer? _Companim;

    public int StickerId, Page;
    public bool _canMove = true, _isDrug, _isMatch, _setParent;
    public Vector2 defPos, offset;

    /// Where it was dropped.
    public UIStickersPatent? _newParent;
    public Action? CantBack;

    /// The places that it can be dropped on.
    public List<UIStickersPatent> Places = [];

    public PointerSignal Handles => PointerSignal.Down | PointerSignal.Click | PointerSignal.DragBegin | PointerSignal.Drag | PointerSignal.DragEnd;

    public void OnPointer(PointerSignal signal, PointerEvent e)
    {
        if (!_canMove)
            return;
        switch (signal)
        {
            case PointerSignal.Down:
                CallLua("OnPointerDown", e);
                break;
            case PointerSignal.Drag:
                CallLua("OnDrag", e);
                Touch();
                break;
            case PointerSignal.DragEnd:
                CallLua("OnEndDrag", e);
                break;
            case PointerSignal.Click when !e.IsDragging:
                CallLua("OnClick", e);
                break;
        }
    }

    /// Tells which place lies below it.
    private void Touch()
    {
        var below = Places.Find(place => place.Alive() && place.Object.ActiveInHierarchy && place.Rect!.Contains(imgRect!.Center));
        if (_over != null && _over != below)
            CallLua("OnTriggerExit2D", _over);
        _over = below;
        if (below != null)
            CallLua("OnTriggerStay2D", below);
    }
}

/// Turns the pages of a book when one finger sweeps across.
public class UIBookDrugArea : MonoBase
{
    private const float LeastWay = 100f;

    private Vector2 _startTouchPos;
    private bool isMove;

    public bool CleanMask = true, CanMove = true;
    public Action? OnLeftDrug, OnRighrDrug;
    public int CurretPage, MaxPage;

    protected override void OnUpdate()
    {
        if (!CanMove || !CleanMask || Pointer.Touches.Count > 1)
        {
            isMove = false;
            return;
        }
        if (Pointer.IsDown && !isMove)
            (isMove, _startTouchPos) = (true, Pointer.Position);
        if (Pointer.IsDown || !isMove)
            return;
        isMove = false;
        var way = Pointer.Position.X - _startTouchPos.X;
        if (way >= LeastWay && CurretPage >= 1)
            Turn(OnLeftDrug);
        else if (way <= -LeastWay && CurretPage <= MaxPage - 1)
            Turn(OnRighrDrug);
    }

    private void Turn(Action? turn)
    {
        CanMove = false;
        turn?.Invoke();
    }
}

/// How many there are of all, as a bar that grows while its number counts.
public class UIStickersProg : GrowingBar
{
    private const float Seconds = 0.5f;

    [Field] public Label? _progressText;

    private Tween? _coinTweener;
    private bool _isFinishProgess;

    public Action? OnProgressComplete, OnProgressUpdata;

    public UIStickersProg() => (_minWidth, _maxWidth) = (56f, 400f);

    public override void Init()
    {
        _imgType = (int)(_progressImg.OrNone()?.Kind ?? default);
        SetDefProgre(0, 0);
    }

    public void SetDefProgre(int max, int val)
    {
        var width = WidthOf(val > max ? 0 : val, max);
        if (_progressRtsfm.Alive())
            _progressRtsfm.Width = width > _maxWidth ? 0f : width;
        _progressText!.Text = $"{val}/{max}";
    }

    public void SetData(int val, int max) => Grow(val, max, true);
    public void SetDataWithoutCallback(int val, int max) => Grow(val, max, false);
    public float GetProgress() => _progress;

    public void FadeChangeCoin(int val, int max)
    {
        _coinTweener?.Kill();
        _isFinishProgess = val >= max;
        var (from, to) = (int.TryParse(_progressText!.Text.Split('/')[0], out var shown) ? shown : 0, Math.Min(val, max));
        _coinTweener = Tween.Value(from, to, Seconds, number => _progressText.Text = $"{(int)MathF.Round(number)}/{max}").BindTo(Object);
    }

    protected override void OnGrown()
    {
        var isFull = (_isFinishProgess, _isFinishProgess = false).Item1;
        Guard.Run(isFull ? OnProgressComplete : OnProgressUpdata);
    }

    private float WidthOf(int val, int max) => _minWidth + (max > 0 ? (float)val / max : 0f) * (_maxWidth - _minWidth);

    private void Grow(int val, int max, bool tells)
    {
        FadeChangeCoin(val, max);
        _routine?.Stop();
        var size = _progressRtsfm?.Size ?? Vector2.Zero;
        _routine = StartRoutine(TweenMoveToPos(size, size with { X = WidthOf(Math.Min(val, max), max) }, Seconds, tells));
    }
}

/// The same for the page that lies open; its script watches it.
public class UIbookPageStickersProg : UIStickersProg
{
    protected override void OnUpdate() => CallLua("DoUpdate");
}
