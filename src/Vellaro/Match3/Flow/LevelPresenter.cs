namespace Vellaro.Match3.Presenters;

public enum RoundState
{
    None,
    Start,
    Running,
    End,
}

public enum UserRoundEndState
{
    None,
    SendLatestSeq,
    SendMissedData,
    RoundEnd,
}

public enum OpRoundEndState
{
    None,
    SendMissedSeq,
    ExecuteAll,
    RoundEnd,
}

/// <summary>The battle's board as a whole: builds the level, and holds what presenters and scripts share.</summary>
public partial class LevelPresenter : Component
{
    /// <summary>Half the visible height at 9:16. Narrower screens show more above and below, so that the whole board stays
    /// visible.</summary>
    private const float CameraSize = 9.6f;
    private const float Portrait = 0.5625f;

    private readonly Dictionary<string, string> _battleDataDict = [];
    private NetService _netService = null!;
    private HttpService _httpService = null!;
    private TansyTools _tansyTools = null!;
    private InputManager? _inputManager;
    private Match3Controller _match3Controller = null!;
    private BattleDatas _battleConfig = BattleDatas.Default;
    private bool _isExtraMoveAvailable = true;

    public GridPresenter GridPresenter = new();
    [Field] public CellPresenter CellPresenter = null!;
    [Field] public ItemPresenter ItemPresenter = null!;
    [Field] public CoverPresenter? CoverPresenter;
    [Field] public FXPresenter? FXPresenter;
    [Field] public DropManager DropManager = null!;
    [Field] private Camera? _mainCamera;
    [Field] private FingerView? _fingerView;

    // Maintained by the battle's scripts.
    public RoundState RoundState;
    public UserRoundEndState UserRoundEndState;
    public OpRoundEndState OpRoundEndState;
    public WBattleOverResult? WBattleOverResult;
    public bool IsSkillNoEffected = true;
    public int PreUserScore;
    public int PreOpScore;
    public bool isDebugOver;
    public List<MatchCombo>? MatchCombos;
    public List<CellView> ExplodeWithMatchCells = [];
    public List<MatchCombo> SwapMatchCombos = new(2);

    public BaseUnusualElement? UnusualElement;
    public List<BaseModeElement> ModeElements = [];
    public bool IsModeExtraMoveAvailable = true;
    public bool IsUnusualItemScoreAvailable = true;
    public bool IsStraightCheckMatch;
    public bool IsFreelyMove;
    public bool IsTimeup;
    public bool IsImmediateTimeUp;

    /// <summary>The turn ends before its time is up.</summary>
    public bool IsTurnFull;
    public bool IsExChange;
    public bool IsTimePaused;
    public bool IsCardUpdateAvailable;
    public bool IsPerksUpdateAvailable;
    public DateTime GameStartTime;
    public BattleStoredData BattleStoredData = new();
    public bool IsUserTimeoutCountdown;
    public bool IsOpTimeoutCountdown;

    public float PasvPvpTimeLeft { get; set; }
    public int ColorCount { get; set; }
    public bool IsResultRecv { get; set; }

    public bool IsExtraMoveAvailable
    {
        get => _isExtraMoveAvailable;
        set => _isExtraMoveAvailable = IsModeExtraMoveAvailable = value;
    }

    private UIBattlePresenter? Hud => _match3Controller.UIBattlePresenter.OrNone();

    public void Init()
    {
        _tansyTools = TansyTools.Instance;
        _match3Controller = Match3Controller.Instance!;
        _battleConfig = _match3Controller.BattleConfig;
        GridPresenter = new GridPresenter();
        GridPresenter.Init();
        CellPresenter.Init();
        ItemPresenter.Init();
        CoverPresenter.OrNone()?.Init();
        FXPresenter.OrNone()?.Init();
        _netService = NetService.Instance;
        _httpService = HttpService.Instance;
        TutorialManager.Instance.enabled = true;
        TutorialManager.Instance.Init(Transform);
        _inputManager = InputManager.Instance;
        InitInputActions();
        InitCallbacks();
        InitStates();
        GameStartTime = Time.UtcNow.LocalDateTime;
        BattleStoredData = new BattleStoredData();
        (IsUserTimeoutCountdown, IsOpTimeoutCountdown, isDebugOver, IsResultRecv) = (false, false, false, false);
        _preRound = null;
        ColorCount = BattleInfo.InitInfo?.colorNum ?? 0;
        _blackShadowDefaultOrder = _blackShadow.OrNone()?.SortingOrder ?? 0;
        if (PersistentService.Instance.LoadTutorialLevel() >= FirstFreeLevel)
            SignalBus.OnStartCellsCalc = OnStartCellsCalc;
    }

    public void InitStates()
    {
        IsExtraMoveAvailable = true;
        (IsStraightCheckMatch, IsFreelyMove, IsTimeup) = (false, false, false);
    }

    public void CreateLevel(bool isOpenDropAndCreate)
    {
        if (RandomTool.GetSeed() == 0)
        {
            RandomTool.SetSeed(1);
            RandomTool.count = 0;
        }
        Match3Util.ForgetBattle();
        PreCreatedColors.Clear();
        SelectLevel();
        GridPresenter.CreateGrid(CellPresenter.CreateCells());
        _colorDrops = new ColorType[GridPresenter.Width * GridPresenter.Height];
        _xCounts = new int[GridPresenter.Width];
        CheckUnusual();
        CheckMode();
        CellPresenter.SetNearbys(GridPresenter.ExistingCells);
        ItemPresenter.CreateItems(GridPresenter.ExistingCells, BattleResourceLoader.Instance.CurBattleLevel!);
        DetectUtil.Init(ScriptModules.AskInstance("Game/Battle/BattleManager", manager => manager.CallFunc<bool>("GetDetectFlag")));
        CellPresenter.AddAllStartCellCounts();
        if (isOpenDropAndCreate)
            CellPresenter.OpenDropAndCreate(true);
    }

    /// <summary>A type without a class restarts the current element.</summary>
    public void CheckUnusual()
    {
        if (_netService.UnusualData is not { } data)
            return;
        (data.min, data.max) = (Bound(data.min), Bound(data.max));
        UnusualElement?.Release();
        UnusualElement = UnusualElements.Create(data.UnusualType) ?? UnusualElement;
        UnusualElement?.Init();
    }

    public void CheckMode()
    {
        ReleaseModes();
        foreach (var mode in (_netService.ModeDatas ?? []).OfType<ModeData>())
        {
            mode.ModeType = (ModeType)mode.id;
            (mode.min, mode.max) = (Bound(mode.min), Bound(mode.max));
            if (Tools.ModeElements.Create(mode.id) is not { } element)
                continue;
            ModeElements.Add(element);
            element.Init(mode);
        }
    }

    /// <summary>Leaves the battle for the lobby.</summary>
    public void Back2Main()
    {
        _netService?.StopBattleWS(false);
        ReleaseElements();
        Match3Util.ForgetBattle();
        HttpService.Instance.LastScene = Defines.LastScene.Match3;
        Tween.KillAll();
        var isLesson = IsTutorialGroup("D") && PersistentService.Instance.LoadTutorialLevel() < FirstFreeLevel;
        ConfigResourceLoader.Instance.LoadScene(
            isLesson ? "PreloadTutorialMatch" : "PreloadMainPage", Scenes.Active.Name is { Length: > 0 } name ? name : "Match3");
    }

    public void SetShakeData(ShakeData? shakeData) => _mainCamera.OrNone()?.GetComponent<CameraShaker>()?.InitShake(shakeData);

    public void AdjustCamera()
    {
        if (_mainCamera.Alive())
            _mainCamera.Size = CameraSize * Math.Max(1f, Portrait / Camera.Aspect);
    }

    public CellView? GetGrid(int x, int y) => GridPresenter[x, y];
    public void SetDataToDict(string key, string val) => _battleDataDict[key] = val;
    public string GetDataFromDict(string key) => _battleDataDict.GetValueOrDefault(key, "");

    protected override void OnDestroyed()
    {
        ReleaseElements();
        SignalBus.OnStartCellsCalc = null;
        ConfigStateManager.Instance.FinishPerks();
        ClearInputActions();
        ClearCallbacks();
        Match3Util.ForgetBattle();
        _netService?.StopBattleWS(false);
    }

    /// <summary>Elements hold signal slots, which outlive the battle.</summary>
    private void ReleaseElements()
    {
        UnusualElement?.Release();
        UnusualElement = null;
        ReleaseModes();
    }

    private void ReleaseModes()
    {
        ModeElements.ForEach(e => e.Release());
        ModeElements.Clear();
    }

    /// <summary>The server's numbers control loops of draws, so they are limited to the number of cells.</summary>
    private int Bound(int count) => Math.Clamp(count, 0, GridPresenter.TotalCells.Count);
}
