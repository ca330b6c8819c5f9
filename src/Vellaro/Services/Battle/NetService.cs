using System.Net.WebSockets;

namespace Vellaro.Match3.Services;

public enum PlayType
{
    None,
    NetPlayer,
    LocalAI,
    Tutorial,
}

/// <summary>The state of the current battle, and the messages between its two sides.</summary>
public partial class NetService : Singleton<NetService>
{
    private const int _userTimeoutCountMax = 45;

    private static HttpService _httpService => HttpService.Instance;

    public PlayType PlayType;
    public RoundReady RoundReady = new();
    public UnusualData? UnusualData;
    public List<ModeData>? ModeDatas;
    public int ScoreMultiple;
    public bool IsStepLocked;
    public bool IsEnergyAvailable = true;
    public bool IsReconnectAvailable;
    public bool IsDebugCheckEnergy;
    public List<CustomNetData> _opOperationDatas = [];
    public long LevelStartTime;
    public long LevelEndTime;
    public int UserTimeoutCount;
    public int UserCardId;
    public int Perks0Id;
    public int Perks1Id;
    public Dictionary<int, float> CustomSeqDurationDict = [];
    public Dictionary<string, float> RoundDurationDict = [];

    public Action<MoveData>? OnMove;
    public Action<CellClickData>? OnCellClick;
    public Action<int, int>? OnPerks;
    public Action<int, int>? OnCancelPerks;
    public Action<string>? OnCardClicked;
    public Action<string>? OnCancelCard;
    public Action<int>? OnExpression;
    public Action? OnTimeup;
    public Action<float>? OnTimeLeft;
    public Action<WInitBattleInfoResult>? OnInitInfoReceived;
    public Action<bool>? OnStartReceived;
    public Action? OnSwitchRound;
    public Action<WBattleOverResult>? OnEndBattle;
    public Action? OnConfirmEndBattle;
    public Action<bool>? OnOpStatus;
    public Action<int>? OnError;
    public Action? OnUserDisconnected;
    public Action? OnUserReconnected;
    public Action? OnSwitchBack;
    public Action? OnSwitchFront;
    public Action? OnMatchAI;
    public Action? OnOpCancelMatch;

    public NetService()
    {
        SignalBus.OnCardSelected = id => UserCardId = id;
        SignalBus.OnChangeUserIcon += () =>
        {
            if (BattleInfo.UserInfo != null)
                BattleInfo.UserInfo.Icon = _httpService.UserIcon;
        };
    }

    public WebSocketState WSState => IsNetwork ? WebSocketState.Open : WebSocketState.Closed;
    public bool IsNetwork => PlayType == PlayType.NetPlayer;
    public bool IsLocalAI => PlayType == PlayType.LocalAI;
    public bool IsTutorial => PlayType == PlayType.Tutorial;
    public int TutorialLevel => PersistentService.Instance.LoadTutorialLevel();

    /// <summary>True if the player moved first. Both devices agree on this, whoever's turn it is.</summary>
    public bool IsLeader => BattleInfo.GenInfo?.IsFirst
        ?? (BattleInfo.InitInfo != null && BattleInfo.UserInfo != null && BattleInfo.InitInfo.leader == BattleInfo.UserInfo.UserId);

    /// <summary>For scripts that prepare something before a battle.</summary>
    public void Init() { }

    /// <summary>The scripts own the battle's socket: Game/Network/BattleServiceBehaviour implements these.</summary>
    public void StopBattleWS(bool needReconnect) { }
    public void SyncTimeLeft(float timeLeft) { }

    public bool IsSelfTurn()
    {
        if (BattleInfo.GenInfo == null || BattleInfo.UserInfo == null)
        {
            VLDebug.LogWarning(BattleInfo.GenInfo == null ? "GenInfo is null" : "UserInfo is null");
            return false;
        }
        return BattleInfo.GenInfo.SidePlayer == BattleInfo.UserInfo.UserId;
    }

    public bool IsSelf(string? userId) => BattleInfo.UserInfo != null && userId == BattleInfo.UserInfo.UserId;

    public bool IsNextRound() => !IsNetwork && ConfigStateManager.Instance.BattleType != BattleType.TournamentMode
        || RoundReady is { IsUserReady: true, IsServerReady: true, IsAnimReady: true };

    public void AddEnergy(PlayerData side) => SignalBus.OnEnergyAdded?.Invoke();

    /// <summary>Counted from the first day of year 1.</summary>
    public long GetUtcMilliSeconds() => Time.UtcNow.UtcTicks / TimeSpan.TicksPerMillisecond;

    public void OnTimeout() => StopBattleWS(false);
    public void Release() => Reset();

    public void Reset()
    {
        BattleInfo.Reset();
        RoundReady.Reset();
        (UnusualData, ModeDatas) = (null, null);
        ClearCallbacks();
        ClearOperationDatas();
        (PlayType, ScoreMultiple, IsStepLocked, IsEnergyAvailable) = (PlayType.None, 0, false, true);
        UserTimeoutCount = _userTimeoutCountMax;
        CustomSeqDurationDict.Clear();
        RoundDurationDict.Clear();
        VLDebug.Log("重置NetService");
    }

    public void ClearCallbacks()
    {
        (OnMove, OnCellClick, OnPerks, OnCancelPerks) = (null, null, null, null);
        (OnCardClicked, OnCancelCard, OnExpression, OnTimeup) = (null, null, null, null);
        (OnInitInfoReceived, OnStartReceived, OnSwitchRound, OnEndBattle) = (null, null, null, null);
        (OnConfirmEndBattle, OnOpStatus, OnError) = (null, null, null);
        (OnSwitchBack, OnSwitchFront, OnMatchAI, OnOpCancelMatch) = (null, null, null, null);
    }
}
