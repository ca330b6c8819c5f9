namespace Vellaro.Match3.Views;

/// <summary>The bar at the bottom for choosing a page; driven by its script.</summary>
public class UIHomeBottomView : MonoBase
{
    [Field] public Image? _buttonBg;
    [Field] public UIHomeBottomBtnView? _shopBtnView, _teamBtnView, _homeBtnView, _bookBtnView, _tournamnetBtnView;
    [Field] public Label? _name;
    [Field] public SceneObject? _arrows, _leftarrows, _rightarrows, _topView, _blackMaskObj;
    [Field] public UITopPnlBlackView? _topBlackView;
    [Field] public MainPanel? _mainPanel;
    [Field] public Image? _bookRedPoint, _shopRedPoint, _tournamentRedPoint, _teamRedPoint;
    [Field] public PageView? uiPageView;

    public UIHomeBottomBtnView? _lastBtnView;
    public Tween? _TWTopView;
    public int _prePage = -1;
    public bool IsBtnMoving;
    public Action<bool>? OnBtnMoving;

    public override void Init() => CallLua("Init");
    public void MoveController(int page, bool Move = true) => CallLua("MoveController", page, Move);

    public UIHomeBottomBtnView? GetTeamBtnView() => _teamBtnView;
    public UIHomeBottomBtnView? GetShopBtnView() => _shopBtnView;
    public UIHomeBottomBtnView? GetAlbumBtnView() => _bookBtnView;
    public UIHomeBottomBtnView? GetTournamentBtnView() => _tournamnetBtnView;
}

/// <summary>One of the bar's buttons, for its script.</summary>
public class UIHomeBottomBtnView : Component;

/// <summary>Forwards drags to its script.</summary>
public class PageView : MonoBase, IPointerHandler
{
    public Action<int>? OnPageChanged;

    /// <summary>The end of a drag is only reported to components that also handle the drag itself.</summary>
    public PointerSignal Handles => PointerSignal.DragBegin | PointerSignal.Drag | PointerSignal.DragEnd;

    public void OnPointer(PointerSignal signal, PointerEvent e)
    {
        if (signal == PointerSignal.DragBegin)
            CallLua("OnBeginDrag", e);
        if (signal != PointerSignal.DragEnd)
            return;
        try
        {
            CallLua("OnEndDrag", e);
        }
        catch (Exception error)
        {
            VLDebug.LogWarning(error);
        }
    }
}

/// <summary>A scroll view nested in one that scrolls the other way; drags across its own direction go to the outer one.</summary>
public class CustomScrollRect : Orrin.ScrollView
{
    public enum Direction
    {
        Horizontal,
        Vertical,
    }

    private CustomScrollRect? m_Parent;
    private Direction m_Direction, m_BeginDragDirection;

    protected override void OnCreated()
    {
        base.OnCreated();
        m_Parent = Transform.Parent?.Object.GetComponentInParent<CustomScrollRect>();
        m_Direction = m_BeginDragDirection = Horizontal ? Direction.Horizontal : Direction.Vertical;
    }

    public override void OnPointer(PointerSignal signal, PointerEvent e)
    {
        if (signal == PointerSignal.DragBegin)
            m_BeginDragDirection = MathF.Abs(e.Delta.X) > MathF.Abs(e.Delta.Y) ? Direction.Horizontal : Direction.Vertical;
        if (!m_Parent.Alive() || signal == PointerSignal.DragMayStart || m_BeginDragDirection == m_Direction)
            base.OnPointer(signal, e);
        else
            PointerEvents.Send(m_Parent.Object, signal, e);
    }
}
