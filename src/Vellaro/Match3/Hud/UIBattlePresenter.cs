namespace Vellaro.Match3.Presenters;

/// <summary>The battle screen around the board: panels, banners, timer, input blockers, loading cover, dark mask and result. It is
/// always used through its virtual operations, so a mode's own presenter can replace any of them.</summary>
public partial class UIBattlePresenter : MonoBase
{
    private const int RoleOrder = 120;
    private const double ApplyScoreDelay = 0.7;

    [Field] private UIPlayerView _userView = null!;
    [Field] private UIPlayerView _otherView = null!;
    [Field] private UIRoundboardView _roundboardView = null!;
    [Field] private UICountdownboardView _countdownboardView = null!;
    [Field] private UIRoundTipView _roundTipView = null!;
    [Field] private UIResultView _resultView = null!;
    [Field] private UIMatchOverTip? _matchOver;
    [Field] public UISystemBtnView _systemBtnView = null!;
    [Field] private UIExpressionView _uIExpressionView = null!;
    [Field] private UITimeoutCountView _timeoutCountView = null!;
    [Field] private ModePresenter _modePresenter = null!;
    [Field] private MonoBase? _boxingControl;
    [Field] private SceneObject _coverTsfm = null!;
    [Field] private Button _inputOverlayBtn = null!;
    [Field] private Image _frontBlackMask = null!;
    [Field] private CanvasGroup _loading = null!;
    [Field] private ClipPlayer _otherRoundTip = null!;
    [Field] private UIExpressionSpine _cat = null!;

    private Match3Controller? _match3Controller;
    private LevelPresenter? _levelPresenter;
    private bool isJump;
    private Tween? _userScoreTweener;
    private Tween? _otherScoreTweener;

    /// <summary>Perks begin only while this is true.</summary>
    public bool IsUIInputAvailable;
    public bool IsLoadingOpened;

    public virtual UIPlayerView UserView => _userView;
    public virtual UIPlayerView OtherView => _otherView;
    public virtual UIRect CanvasRectTransform => _canvasRtsfm;
    public virtual UIRoundTipView RoundTipView => _roundTipView;
    public virtual MonoBase? BoxingControl => _boxingControl;

    public override void Init()
    {
        _match3Controller = Match3Controller.Instance;
        _levelPresenter = _match3Controller?.LevelPresenter;
        InitMidAdjust();
        InitRoleScalePosFactor();
        var cancelLayer = _inputOverlayBtn.Transform.Parent!;
        _userView.Init(BattleInfo.UserInfo);
        _userView.InitEnergyCancelBtn(cancelLayer);
        _otherView.Init(BattleInfo.OpInfo);
        _otherView.InitEnergyCancelBtn(cancelLayer);
        _roundTipView.Init();
        _roundboardView.Init();
        _resultView.Init();
        _systemBtnView.Init();
        _uIExpressionView.Init();
        _countdownboardView.Init();
        _timeoutCountView.Init();
        InitCoverBtn();
        isJump = false;
        HideOtherRoundTip();
        InitCallbacks();
        PersistentService.Instance.LoadTutorialLevel();
        _modePresenter.Init();
        _boxingControl.OrNone()?.Init();
    }

    public virtual void ShowTimeCountDownTutorialTip(Action? onSkip) => CallLua("ShowTimeCountDownTutorialTip", onSkip);

    public virtual void ShowUserRoundTip(int roundIndex, int sideIndex, int totalRound, Action? onComplete)
    {
        HideOtherRoundTip();
        SignalBus.OnShowRoundTip?.Invoke();
        _roundTipView.ShowTip(true, roundIndex, sideIndex, totalRound, onComplete);
    }

    public virtual void ShowOpRoundTip(int roundIndex, int sideIndex, int totalRound, Action? onComplete)
    {
        SignalBus.OnShowRoundTip?.Invoke();
        _roundTipView.ShowTip(false, roundIndex, sideIndex, totalRound, onComplete);
    }

    public virtual void ShowOpGiveUp(Action? onComplete) => _roundTipView.ShowOpponentGiveUp(onComplete);
    public virtual void EndRoundTip(Action? onComplete) => _roundTipView.HideTip(onComplete);
    public virtual void ShowRoundTipWaiting() => _roundTipView.ShowWaiting();

    public virtual void UpdateStep()
    {
        if (BattleInfo.UserInfo is { } user)
            _userView.UpdateStep(user.Step);
        if (BattleInfo.OpInfo is { } op)
            _otherView.UpdateStep(op.Step);
    }

    /// <summary>For a mode's presenter or a script to implement.</summary>
    public virtual void UpdateStepEffect() { }

    public virtual void SetCountdown(float timeLeft)
    {
        if (_netService.IsSelfTurn())
            _countdownboardView.SetUserCountdown(timeLeft);
        else
            _countdownboardView.StartOtherCountdown(timeLeft);
    }

    public virtual void ShowUserCountdown() => _countdownboardView.ShowUserCountdown();
    public virtual void ShowOtherCountdown() => _countdownboardView.ShowOtherCountdown();
    public virtual void SetBattleRoundCount(int count) => _roundboardView.SetRoundCount(count);
    public virtual void ShowBattleRound() => _roundboardView.SetRound(BattleInfo.GenInfo?.Round ?? 1);

    public virtual float GetRoundTimeLeft() => BattleInfo.InitInfo switch
    {
        null => 0f,
        { time: -1 } => 999f,
        _ => _countdownboardView.TimeLeft,
    };

    public virtual void SetExpressionBtnPos() =>
        _uIExpressionView.SetExpressionBtnRtsfm(_userView.RoleParent.OrNone()?.Position ?? Vector3.Zero);

    protected override void OnDestroyed()
    {
        ClearCallbacks();
        base.OnDestroyed();
    }
}
