
namespace Vellaro.Match3.Views;

/// A book of stickers, open; its script does all.
public class UIOpenBookView : MonoBase
{
    [Field] public Button? _backButton;
    [Field] public Transform? _bookParent;
    [Field] public UIBookDrugArea? _uIBookDrugArea;
    [Field] public float _flipNextPageDuration = 0.2f;

    public int _bookId;
}

/// A place for one sticker.
public class UIStickersPatent : MonoBase
{
    [Field] public Image? BackImage, StickersImage;

    public int _selfId;
}

/// A sticker that waits. It is dragged, or pressed, into its place; its script judges where it was dropped.
public class UIStickersDragItem : MonoBase, IPointerHandler
{
    private UIStickersPatent? _over;

    [Field] public UIRect? imgRect;

    public int StickerId, Page;
    public bool _canMove = true;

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
public class UIStickersProg : MonoBase
{
    private const float Seconds = 0.5f;

    [Field] public float _minWidth = 56f, _maxWidth = 400f;
    [Field] public UIRect? _progressRtsfm;
    [Field] public Label? _progressText;

    private Tween? _coinTweener, _growing;
    private bool _isFinishProgess;

    public Action? OnProgressComplete, OnProgressUpdata;

    public override void Init() => SetDefProgre(0, 0);

    public void SetDefProgre(int max, int val)
    {
        var width = WidthOf(val > max ? 0 : val, max);
        SetWidth(width > _maxWidth ? 0f : width);
        _progressText!.Text = $"{val}/{max}";
    }

    public void SetData(int val, int max) => Grow(val, max, true);
    public void SetDataWithoutCallback(int val, int max) => Grow(val, max, false);

    public void FadeChangeCoin(int val, int max)
    {
        _coinTweener?.Kill();
        _isFinishProgess = val >= max;
        var (from, to) = (int.TryParse(_progressText!.Text.Split('/')[0], out var shown) ? shown : 0, Math.Min(val, max));
        _coinTweener = Tween.Value(from, to, Seconds, number => _progressText.Text = $"{(int)MathF.Round(number)}/{max}").BindTo(Object);
    }

    private float WidthOf(int val, int max) => _minWidth + (max > 0 ? (float)val / max : 0f) * (_maxWidth - _minWidth);

    private void SetWidth(float width)
    {
        if (_progressRtsfm != null)
            _progressRtsfm.Width = width;
    }

    private void Grow(int val, int max, bool tells)
    {
        FadeChangeCoin(val, max);
        _growing?.Kill();
        _growing = Tween.Value(_progressRtsfm?.Width ?? 0f, WidthOf(Math.Min(val, max), max), Seconds, SetWidth).BindTo(Object).OnComplete(() =>
        {
            if (!tells)
                return;
            var isFull = (_isFinishProgess, _isFinishProgess = false).Item1;
            Guard.Run(isFull ? OnProgressComplete : OnProgressUpdata);
        });
    }
}
