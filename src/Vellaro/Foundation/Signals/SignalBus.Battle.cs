/*
 * Declares the slots through which battle code announces state changes, board events, drops,
 * scores and clock changes; it holds delegates only, no logic. A raised slot runs its handlers one
 * after another on the caller's stack, in the order they were added, so the sender goes on only
 * when the last has returned, and an exception in one keeps the later ones from running. Where a
 * sender needs an answer, it comes as a Func result, through a callback argument or through a ref
 * argument. Being static, a slot keeps its handlers alive until they are removed.
 */
namespace Vellaro.Match3;

public static partial class SignalBus
{
    // Battle state machine and battle lifecycle
    public static Action? OnNext;
    public static Action? OnUnmatch;
    public static Action? OnMatch;
    public static Action? OnAvailable;
    public static Action? OnUnavailable;
    public static Action? OnFinish;
    public static Action? OnSkill;
    public static Action? OnCancelSkill;
    public static Action? OnPerks;
    public static Action? OnBack;
    public static Action? OnContinueSkill;
    public static Action? OnSkillFinish;
    public static Action? OnOpenResult;
    public static Action? OnCheckMatch;
    public static Action? OnTurnChange;
    public static Action? OnRoundChange;
    public static Action? OnBattleNetStart;
    public static Action? OnBattleNetEnd;
    public static Action? OnResult;
    public static Action? OnQuitBattle;
    /// <summary>
    /// Both values are bool, so swapping them still compiles; check the order at the sender and in
    /// each handler.
    /// </summary>
    public static Action<bool, bool>? OnLeaveBattle;
    public static Action? OnPressSurrender;
    public static Action? OnSurrender;
    public static Action? OnSingleAIOpponentSet;
    public static Action? OnLevelInitComplete;
    public static Action? OnRolesCreated;
    public static Action? OnBattleStart;
    public static Action<MatchCombo>? On1stMatch3;
    public static Action<MatchCombo>? On1stMatchSpecial;
    public static Action? OnCheckInput;
    public static Action? OnStopCheckInput;

    // Board cells, items and explosions
    public static Action? OnPreExplodeCells;
    public static Action<bool>? OnSwipeSuccess;
    public static Action? OnCellClicked;
    public static Action<MatchCombo>? OnMatchSpecial;
    public static Action<CellView>? OnExtramove;
    public static Action<ItemView>? OnPreExplodeItem;
    public static Action<CellView>? OnExplodeCell;
    public static Action<ItemView>? OnExplodeItem;
    public static Action<CellView>? OnDisappearCell;
    public static Action<CellView>? OnAppearCell;
    public static Action<ItemView>? OnExplodeCover;
    public static Action<CellView>? OnExplodeCellCover;
    /// <summary>
    /// The list goes to every handler by reference, so a handler that changes it changes it for the
    /// handlers after it and for the sender.
    /// </summary>
    public static Action<CellView, List<CellView>>? OnExplodeLightning;
    public static Action<CellView, List<CellView>>? OnMonster;
    public static Action<ItemView, int>? OnTreasure;
    public static Action<ItemView, int>? OnConchExplored;
    /// <summary>
    /// Control is turned round here: handlers receive a function and may call it, zero or more
    /// times, to hand an ItemView back to the sender.
    /// </summary>
    public static Action<Action<ItemView>>? OnCheckSpecial;
    public static Action<Vector3>? OnGridPosSetComplete;

    /// <summary>The player pressed a cell without moving its piece.</summary>
    public static Action<CellView>? OnAskCell;
    /// <summary>
    /// Results are not combined: if two handlers return 0.2 and then 0.5, the sender gets 0.5.
    /// Without a handler `?.Invoke` gives null, so a sender needs a fallback.
    /// </summary>
    public static Func<CellView, List<CellView>, float>? OnExplodeMushroom;
    public static Func<CellView, List<ItemView>, float>? OnExplodeDiamond;
    public static Func<CellView, List<CellView>, float>? OnExplodeBatLightning;
    public static Func<CellView, List<CellView>, float>? OnExplodeShield;
    public static Action<CellView, List<CellView>>? OnExplodeRainbow;
    public static Action<CellView, List<CellView>>? OnExplodeArrow;
    public static Action<CellView, List<CellView>>? OnPreExplodeSkull;
    public static Action<CellView, List<CellView>>? OnPreExplodeSonic;
    public static Action<CellView, List<CellView>>? OnPreExplodeCatPaw;
    public static Func<CellView, List<CellView>, float>? OnPreExplodeDogBone;
    public static Action<CellView>? OnExplodeSkull;
    public static Func<CellView, List<CellView>, float>? OnExplodeMusicalNote;
    public static Func<CellView, float>? OnExplodePuffer;
    public static Func<CellView, float>? OnExplodeCuttlefish;
    public static Func<CellView, float>? OnExplodeDust;
    /// <summary>
    /// The second argument is a callback for the handler to run; two handlers that both run it run
    /// it twice, and without a handler it does not run through this slot.
    /// </summary>
    public static Action<ItemView, Action>? OnExplodeButterfly;
    public static Action? OnDropNoneStateDone;

    // Item creation and drops
    public static PreItemCreateDelegate? OnPreItemCreate;
    public static PreItemInitedDelegate? OnPreItemInited;
    /// <summary>
    /// One bool passes through all handlers in turn, so each sees what the earlier ones left. A
    /// handler should only ever set it to true: assigning false would wipe out an earlier handler's
    /// request.
    /// </summary>
    public static DropEndDelegate? OnDropEnd;
    public static Action<PreCreateTempCells>? OnStartCellsCalc;
    public static Action<List<CellView>>? OnStartCellsInited;
    public static Action? OnPreStart;
    public static Action<List<CellView>>? OnPreItemDrop;
    public static Action<List<CellView>>? OnStartCellsCreated;
    public static Action<CellView>? OnItemSimpleCreate;
    public static Action<ItemView>? OnNormalSpecialCreate;

    // Score, steps and energy
    public static Action? OnStepDecrease;
    public static Action? OnDoubleScore;
    public static Action? OnUnExpectedScoreAdded;
    public static Action<bool>? OnAddScore1;
    /// <summary>
    /// Independent of OnAddScore1: raising one does not reach the listeners of the other, and only
    /// this one carries an int.
    /// </summary>
    public static Action<bool, int>? OnAddScore;
    public static Action? OnEnergyAdded;
    public static Action? OnSelfEnergyFull;
    public static Action? OnOtherEnergyFull;
    public static Action<float>? OnOfflineExpiredTime;
    public static Action? OnUserStepAdded;
    public static Action? OnOpStepAdded;

    // Battle clock and rounds
    public static Action? OnTrueTimeup;
    public static Action? OnShowTimeup;
    public static Action? OnPauseTime;
    public static Action? OnActivityPauseTime;
    public static Action? OnContinueTime;
    public static Action? OnActivityContinueTime;
    public static Action? OnStopTime;
    public static Action? OnTime2Zero;
    public static Action? OnActivityStopTime;
    public static Action<float>? OnSetCountDownDuration;
    public static Action<bool>? OnStartCountDown;
    public static Action<bool>? OnTimeoutCountComplete;
    public static Action? OnStopRoundSwitchWaiting;

    // Battle screen
    public static Action? OnScaleOpponentTurnText;
    public static Action? OnTutorialSwipe;
    public static Action? OnTutorialCard;
    public static Action<bool>? OnDisplayBottomTabViewMask;
    public static Action? OnSelfIcon;
    public static Action? OnOtherIcon;
    public static Action<Sprite>? OnOpIconLoaded;
    public static Action? OnReadyShowEmoji;
    public static Action? OnEndShowEmoji;
    public static Action? OnBattleBackBtn;
}
