namespace Vellaro.Match3.Views;

/// <summary>The base of every perk: its button, its state, and how a use begins, ends or is cancelled. If a script is bound, it
/// handles every operation here.</summary>
public partial class BasePerksView : PowerView, IPerksView
{
    private const string AudioPrefix = "BattlePerkAudios/";

    [Field] protected int _perksId;
    [Field] protected Vector3 _scale = Vector3.One;
    [Field] protected Sprite? _blueIcon;
    [Field] protected Sprite? _redIcon;
    [Field] protected Image? _iconImg;
    [Field] protected Button? _btn;
    [Field] protected Image? _grayBtnImg;
    [Field] protected Animator? _anim;
    [Field] protected bool _isFree;
    [Field] protected int _perksIndex;

    protected PerksPresenter _perksPresenter = null!;
    protected BattleDatas? _battleConfig;
    protected Transform? _initParent;
    protected Transform? _frontParent;
    private PerksBtnClickType _clickType;
    private bool _isExecuting;
    private bool _isInProgress;
    private bool _isCancelAvailable;

    public bool IsSelf;
    public Action<BasePerksView>? OnClick;
    public Action<BasePerksView>? OnFinish;
    public Action<BasePerksView>? OnCancel;

    /// <summary>The run was started by a script, not the button: it neither uses up the slot nor advances the battle.</summary>
    public bool isPassive;

    /// <summary>The cells that the computer chose.</summary>
    public List<CellView> AIExecCells = [];

    public int PerksId { get => Read(_perksId, "PerksId", -1); set => Write(ref _perksId, value, "PerksId"); }
    public Vector3 Scale { get => Read(_scale, "Scale", Vector3.One); set => Write(ref _scale, value, "Scale"); }
    public Sprite? BlueIcon { get => Read(_blueIcon, "BlueIcon"); set => Write(ref _blueIcon, value, "BlueIcon"); }
    public Sprite? RedIcon { get => Read(_redIcon, "RedIcon"); set => Write(ref _redIcon, value, "RedIcon"); }
    public Image? IconImg { get => Read(_iconImg, "IconImg"); set => Write(ref _iconImg, value, "IconImg"); }
    public Button? Btn { get => Read(_btn, "Btn"); set => Write(ref _btn, value, "Btn"); }
    public Animator? Anim { get => Read(_anim, "Anim"); set => Write(ref _anim, value, "Anim"); }
    public PerksBtnClickType ClickState { get => Read(_clickType, "ClickState", PerksBtnClickType.None); set => Write(ref _clickType, value, "ClickState"); }
    public bool IsExecuting { get => Read(_isExecuting, "IsExecuting"); set => Write(ref _isExecuting, value, "IsExecuting"); }
    public bool IsInProgress { get => Read(_isInProgress, "IsInProgress"); set => Write(ref _isInProgress, value, "IsInProgress"); }
    public bool IsCancelAvailable { get => Read(_isCancelAvailable, "IsCancelAvailable"); set => Write(ref _isCancelAvailable, value, "IsCancelAvailable"); }
    public int PerksIndex { get => Read(_perksIndex, "PerksIndex", 1); set => Write(ref _perksIndex, value, "PerksIndex"); }

    /// <summary>The perk that its side is using now; other perks take no clicks meanwhile.</summary>
    public BasePerksView? CurPerks
    {
        get => IsLuaValid() ? CallFunc<BasePerksView>("GetCurPerks") : _perksPresenter.CurPerks;
        set
        {
            if (IsLuaValid())
                CallAction("SetCurPerksImp", value);
            else
                _perksPresenter.CurPerks = value;
        }
    }

    public virtual void Init(bool isSelf, int index)
    {
        FindBattle();
        IsSelf = isSelf;
        if (DoneByScript(isSelf, index))
            return;
        PerksIndex = index;
        ClickState = PerksBtnClickType.NonClicked;
        Settle();
        IsCancelAvailable = false;
        ShowLooks();
        ListenToButton();
    }

    protected override void FindBattle()
    {
        base.FindBattle();
        _initParent = _anim.OrNone()?.Transform.Parent;
        if (_match3Controller is not { } controller)
            return;
        _perksPresenter = controller.PerksPresenter!;
        _frontParent = _perksPresenter.FrontParent;
        _battleConfig = controller.BattleConfig;
    }

    public virtual void LoadAudios(string[] names) => LoadSounds(AudioPrefix, names);

    public virtual void SetCurPerks()
    {
        if (!DoneByScript() && _netService.IsSelfTurn() && _perksPresenter.UserPerks.Contains(this))
            CurPerks = this;
    }

    public override void StartHandleOperationData()
    {
        if (!DoneByScript())
            SignalBus.OnOpPerksNeedOperation?.Invoke(true);
    }

    public override void StopHandleOperationData()
    {
        if (!DoneByScript())
            SignalBus.OnOpPerksNeedOperation?.Invoke(false);
    }

    public virtual void ExecutePerks()
    {
        if (DoneByScript())
            return;
        BeginRun();
        IsExecuting = true;
        _levelPresenter.IsModeExtraMoveAvailable = false;
        SignalBus.OnOpPerksNeedOperation?.Invoke(false);
        ConfigStateManager.Instance.UsePerks((PerksType)PerksId);
    }

    public virtual void FinishPerks()
    {
        if (DoneByScript())
            return;
        Run.End();
        IsExecuting = false;
        CurPerks = null;
    }

    public virtual void CancelPerks()
    {
        if (DoneByScript())
            return;
        Stop();
        if (MayMove)
            _inputManager?.StartCheckInput();
    }

    public virtual void QuitPerks()
    {
        if (DoneByScript())
            return;
        if (!IsExecuting)
            return;
        Stop();
        _inputManager?.StopCheckInput();
        Routines.StopAll(Object);
    }

    /// <summary>The perk's effect without its button. Scripts start it, and each perk implements it.</summary>
    public virtual void PassiveExecutePerks() => DoneByScript();

    public virtual void SetParent(Transform parent)
    {
        if (!DoneByScript(parent))
            _anim.OrNone()?.Transform.SetParent(parent);
    }

    public Vector3 GetPos() => IsLuaValid() ? CallFunc<Vector3>("GetPos") : _anim.OrNone()?.Transform.Position ?? Vector3.Zero;

    protected Vector3 IconPlace => _iconImg.OrNone()?.Transform.Position ?? GetPos();

    protected override void OnCreated()
    {
        LuaManager = "PerksManager";
        base.OnCreated();
    }

    protected override void OnDestroyed()
    {
        QuitPerks();
        base.OnDestroyed();
    }

    private void Stop()
    {
        Run.Cut();
        IsExecuting = false;
        IsCancelAvailable = false;
        CurPerks = null;
        ConfigStateManager.Instance.FinishPerks();
        StopWaitingForCell();
        _levelPresenter.BindInputDown();
        _levelPresenter.BindInputSwipe();
        _levelPresenter.BindInputSwipeDir();
    }

    /// <summary>Centres the perk in its slot, which may have moved with the window.</summary>
    private void Settle()
    {
        if (_anim?.Rect is not { } root)
            return;
        root.AnchoredPosition = Vector2.Zero;
        root.LocalScale = Vector3.One;
    }

    private void ShowLooks()
    {
        var kind = (IsSelf ? "Blue" : "Red") + (_isFree ? "Free" : "Gold");
        var loader = ConfigResourceLoader.Instance;
        Show(_iconImg, IsSelf ? BlueIcon : RedIcon);
        Show(_btn.OrNone()?.GetComponent<Image>(), loader.GetDefaultImage("PerksBack" + kind));
        Show(_grayBtnImg, loader.GetDefaultImage("PerksGray" + kind));
    }

    private static void Show(Image? image, Sprite? sprite)
    {
        if (image.Alive() && sprite != null)
            image.Sprite = sprite;
    }
}
