using System.Net.NetworkInformation;

namespace Vellaro.Match3.Managers;

/// <summary>The single entry point for rewarded videos and anything else an agent can show. Check that an ad is ready first.</summary>
public class VLADManager : OrrinSingleton<VLADManager>
{
    private const StatisticsType Own = StatisticsType.Firebase, Attribution = StatisticsType.Adjust;

    private IADAgent? _adAgent;
    private Action? _onRewardCompleteAction, _onRewardCloseAction, _onInterCloseAction, _onBannerDisplayedAction, _onBannerPresentedAction;
    private string _rewardPos = "", _rewardLocal = "", _interPos = "", _bannerPos = "", _adId = "";
    private bool _isRewardComplete, _isInterAvailable = true;
    private int _interInterval, _showRewardTime = -1;
    private DateTime _preInterDateTime = Now, _preInterSleepDateTime = Now;

    /// <summary>For scripts: whether players who return after a long break see an interstitial.</summary>
    public bool _isSleepInterAvailable;
    public float _sleepInterval = 300;

    /// <summary>Whether something is being shown.</summary>
    public bool IsShowing => !_isInterAvailable;

    public event EventHandler? OnRewardClose, OnRewardComplete, OnInterClose;

    private static DateTime Now => Time.UtcNow.LocalDateTime;

    /// <summary>A hall server on this device needs no network.</summary>
    private static bool IsOnline => NetworkInterface.GetIsNetworkAvailable()
        || Uri.TryCreate(Defines.HttpVal.Uri, UriKind.Absolute, out var hall) && hall.IsLoopback;

    private IADAgent Agent
    {
        get
        {
            if (_adAgent == null)
                Init();
            return _adAgent!;
        }
    }

    public void Init()
    {
        VLDebug.Log("VLADManager Inistialize");
        ThinkingDataManager.Instance.LogEvent("convert_event", new()
        {
            ["event_id"] = "SDKISADAgentInit",
            ["country_code"] = Defines.HttpVal.CountryCode,
            ["system_code"] = App.Region,
            ["ram"] = App.MemoryMegabytes,
        });
        Use(new ISADAgent(new OwnFilms()));
    }

    public void Use(IADAgent agent)
    {
        _adAgent?.DisposeAds();
        _adAgent = agent;
        agent.InitAds();
        agent.OnRewardComplete += HandleRewardComplete;
        agent.OnRewardClose += HandleRewardClose;
        agent.OnRewardDisplayFailed += HandleRewardDisplayFailed;
        agent.OnRewardClicked += HandleRewardClicked;
        agent.OnInterClose += HandleInterClose;
        agent.OnInterDisplayed += HandleInterDisplayed;
        agent.OnInterDisplayFailed += HandleInterDisplayFailed;
        agent.OnInterClicked += HandleInterClicked;
        agent.OnBannerClicked += HandleBannerClicked;
        agent.OnBannerDisplayed += HandleBannerDisplayed;
        agent.OnBannerPresented += HandleBannerPresented;
        SetInterInterval(0);
        _preInterDateTime = Now;
    }

    public bool IsRewardReady(string position)
    {
        if (!CheckRewardExternalCondition() || !IsOnline)
            return false;
        var isReady = Agent.IsRewardReady();
        if (!isReady)
            Agent.SetRewardPos(position);
        return isReady;
    }

    public bool IsInterReady(string position)
    {
        if (!_isInterAvailable || !CheckInterExternalCondition() || GetWaitSeconds() < _interInterval || !IsOnline)
            return false;
        var isReady = Agent.IsInterReady();
        if (!isReady)
            Agent.SetInterPos(position);
        return isReady;
    }

    // For scripts to replace.
    public bool CheckRewardExternalCondition() => true;
    public bool CheckInterExternalCondition() => true;
    public void SetChannelId(int channelId) { }

    /// <summary>`onComplete` runs after a watched video, `onClose` in every case, even when there was no video.</summary>
    public void ShowReward(string position, string local, Action? onComplete, Action? onClose)
    {
        // The one that is running keeps its reward.
        if (IsShowing)
        {
            Guard.Run(onClose);
            return;
        }
        (_onRewardCompleteAction, _onRewardCloseAction) = (onComplete, onClose);
        SignalBus.OnLogEvents?.Invoke("click_event", Click("click_event", position, local));
        ThinkingDataManager.Instance.LogAdEvent("ad_show_event", local, position, _adId, "");
        ShowReward(position, local);
    }

    public void ShowReward(string position, string local)
    {
        if (IsShowing)
            return;
        if (!Agent.IsRewardReady())
        {
            EndReward();
            return;
        }
        (_rewardPos, _rewardLocal, _isInterAvailable, _isRewardComplete) = (position, local, false, false);
        PauseGame();
        Agent.SetRewardPos(position);
        Agent.ShowRewardAd();
    }

    public void ShowInter(string position, Action? onClose = null)
    {
        if (onClose != null)
            _onInterCloseAction = onClose;
        if (!Agent.IsInterReady())
        {
            EndInter();
            return;
        }
        (_interPos, _isInterAvailable) = (position, false);
        var id = Guid.NewGuid().ToString();
        SignalBus.OnLogEvents?.Invoke("click_event", new() { ["eventTargetId"] = position, ["eventTargetdesc"] = position, ["eventAdId"] = id });
        ThinkingDataManager.Instance.LogAdEvent("ad_show_event", position, position, id, "interstitial");
        PauseGame();
        Agent.SetInterPos(_interPos);
        Agent.ShowInterAd();
    }

    public void ShowBanner(string position, Action? onBannerDisplayed)
    {
        (_bannerPos, _onBannerDisplayedAction, _onBannerPresentedAction) = (position, onBannerDisplayed, onBannerDisplayed);
        VLDebug.Log($"Banner: {_bannerPos}");
        Agent.ShowBanner();
    }

    public void HideBanner()
    {
        _onBannerDisplayedAction = null;
        Agent.HideBanner();
    }

    public void SetUserId(string userId) => Agent.SetUserId(userId);
    public void SetCustomAdId(string adId) => _adId = adId;
    public void SetInterInterval(int interInterval) => _interInterval = interInterval;
    public int GetInterInterval() => _interInterval;
    public int GetWaitSeconds() => TansyTools.Instance.GetSecondsTillNow(_preInterDateTime);
    public void SetRewardTimes(int time) => _showRewardTime = time;
    public int GetRewardTimes() => _showRewardTime;

    protected override void OnCreated() => App.PauseChanged += OnApplicationPause;

    protected override void OnDestroyed()
    {
        App.PauseChanged -= OnApplicationPause;
        _adAgent?.DisposeAds();
    }

    private void OnApplicationPause(bool isPaused)
    {
        if (_adAgent == null)
            return;
        _adAgent.OnApplicationPause(isPaused);
        var seconds = TansyTools.Instance.GetSecondsTillNow(_preInterSleepDateTime);
        _preInterSleepDateTime = Now;
        if (isPaused)
            return;
        if (_isSleepInterAvailable && seconds >= _sleepInterval && IsInterReady("sleep"))
            ShowInter("sleep");
        DevicePerformanceUtil.ResetFrameRate();
    }

    private void HandleRewardDisplayFailed() => EndReward();
    private void HandleInterDisplayFailed() => EndInter();
    private void HandleInterClicked() => SignalBus.OnLogConstant?.Invoke(Attribution, StatisticsEventType.interstitial_tap, []);
    private void HandleBannerDisplayed() => Guard.Run(_onBannerDisplayedAction);
    private void HandleBannerPresented() => Guard.Run(_onBannerPresentedAction);

    // For scripts to replace.
    private void HandleInterDisplayed() { }
    private void HandleBannerClicked() { }

    private void HandleRewardComplete()
    {
        _isRewardComplete = true;
        SignalBus.OnLogConstant?.Invoke(Attribution, StatisticsEventType.video_show, []);
        Tell("Finish", "adreward_rewarded", "ad_finish_event");
    }

    private void HandleRewardClicked()
    {
        SignalBus.OnLogConstant?.Invoke(Attribution, StatisticsEventType.video_tap, []);
        Tell("Click", "adreward_click", "ad_click_event");
    }

    private void HandleRewardClose()
    {
        if (_isRewardComplete)
        {
            _isRewardComplete = false;
            Guard.Run(() => OnRewardComplete?.Invoke(this, EventArgs.Empty));
            var complete = _onRewardCompleteAction;
            _onRewardCompleteAction = null;
            Guard.Run(complete);
        }
        Guard.Run(() => OnRewardClose?.Invoke(this, EventArgs.Empty));
        _preInterDateTime = Now;
        EndReward();
    }

    private void HandleInterClose()
    {
        _preInterDateTime = Now;
        EndInter();
    }

    /// <summary>The callback may start the next video.</summary>
    private void EndReward()
    {
        ContinueGame();
        var close = _onRewardCloseAction;
        (_onRewardCompleteAction, _onRewardCloseAction) = (null, null);
        Guard.Run(close);
    }

    private void EndInter()
    {
        ContinueGame();
        Guard.Run(() => OnInterClose?.Invoke(this, EventArgs.Empty));
        var close = _onInterCloseAction;
        _onInterCloseAction = null;
        Guard.Run(close);
    }

    private static void PauseGame()
    {
        SignalBus.OnStopMusic?.Invoke();
        AudioOut.IsMuted = true;
    }

    /// <summary>The music resumes a frame after everything else.</summary>
    private void ContinueGame()
    {
        AudioOut.IsMuted = false;
        if (!_isInterAvailable)
            TansyTools.Instance.DOLateExec(0, () => SignalBus.OnMusicVolume1?.Invoke());
        _isInterAvailable = true;
    }

    private void Tell(string what, string name, string adEvent)
    {
        SignalBus.OnLogCustom?.Invoke(Own, $"Ad_Reward_Any_{what}", new() { ["scenes"] = _rewardPos, ["local"] = _rewardLocal });
        SignalBus.OnLogCustom?.Invoke(Own, $"Ad_Reward_{_rewardPos}_{what}", []);
        SignalBus.OnLogEvents?.Invoke(name, Click(name, _rewardPos, _rewardLocal));
        ThinkingDataManager.Instance.LogAdEvent(adEvent, _rewardLocal, _rewardPos, _adId, "");
    }

    private Dictionary<string, object> Click(string name, string position, string local) =>
        new() { ["EventDesc"] = name, ["eventTargetId"] = position, ["eventTargetdesc"] = local, ["eventAdId"] = _adId };
}
