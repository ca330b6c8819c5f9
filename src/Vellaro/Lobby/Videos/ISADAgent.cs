using Vellaro.Extensions;

namespace Vellaro.Match3.Managers;

/// <summary>Shows ads from an ad network. The network raises its events on its own thread; they are passed on to the main thread.</summary>
public class ISADAgent(IAdMediation market) : IADAgent
{
    private const StatisticsType Own = StatisticsType.Firebase, Attribution = StatisticsType.Adjust;
    private const string Market = "ironSource", Source = "ironsource_sdk";

    /// <summary>The network's error code for "don't try again".</summary>
    private const int NothingToLoad = 508;
    private const int _retryThreshold = 6, _retryInterval = 5, _rewardTimeout = 20;

    private int _interRetryAttempt, _rewardRetryAttempt, loadInterTimes = 20;
    private string _rewardPos = "", _interPos = "";
    private bool _isInterstitialReady, _rewardedVideoAvailability;

    /// <summary>Written by both threads.</summary>
    private long _timeStamp;
    private int _isRewardReceived;

    public event Action? OnRewardLoaded, OnRewardComplete, OnRewardClose, OnInterClose, OnRewardClicked, OnInterClicked, OnBannerClicked,
        OnInterLoadFailed, OnRewardLoadFailed, OnRewardDisplayFailed, OnInterDisplayFailed, OnBannerDisplayed;

    // The network reports neither.
    public event Action? OnInterDisplayed { add { } remove { } }
    public event Action? OnBannerPresented { add { } remove { } }

    private static long Now => Time.UtcNow.ToFileTime();

    public void InitAds()
    {
        market.SetConsent(Consent.IsGiven);
        foreach (var (key, value) in new[]
                 {
                     ("do_not_sell", "false"), ("AdMob_TFCD", "false"), ("AdMob_TFUA", "false"), ("Facebook_IS_CacheFlag", "IMAGE"),
                     ("AppLovin_AgeRestrictedUser", "false"),
                 })
            market.SetMetaData(key, value);
        market.InterReady += InterReady;
        market.InterLoadFailed += InterLoadFailed;
        market.InterShowFailed += InterShowFailed;
        market.InterClicked += InterClicked;
        market.InterClosed += InterClosed;
        market.RewardAvailable += RewardAvailable;
        market.RewardGranted += RewardGranted;
        market.RewardClosed += RewardClosed;
        market.RewardShowFailed += RewardShowFailed;
        market.RewardClicked += RewardClicked;
        market.BannerClicked += BannerClicked;
        market.BannerPresented += BannerPresented;
        market.Shown += Shown;
        market.TrackNetwork();
        market.Init(VLBuildSettings.Text("ad_key"));
        LoadInterAd();
    }

    public void DisposeAds()
    {
        market.InterReady -= InterReady;
        market.InterLoadFailed -= InterLoadFailed;
        market.InterShowFailed -= InterShowFailed;
        market.InterClicked -= InterClicked;
        market.InterClosed -= InterClosed;
        market.RewardAvailable -= RewardAvailable;
        market.RewardGranted -= RewardGranted;
        market.RewardClosed -= RewardClosed;
        market.RewardShowFailed -= RewardShowFailed;
        market.RewardClicked -= RewardClicked;
        market.BannerClicked -= BannerClicked;
        market.BannerPresented -= BannerPresented;
        market.Shown -= Shown;
    }

    public void SetRewardPos(string adPos) => _rewardPos = adPos;
    public void SetInterPos(string adPos) => _interPos = adPos;
    public bool IsInterReady() => _isInterstitialReady;
    public bool IsRewardReady() => _rewardedVideoAvailability;
    public void ShowBanner() => market.LoadBanner();
    public void HideBanner() => market.DestroyBanner();
    public void SetUserId(string userId) => market.SetUserId(userId);
    public void OnApplicationPause(bool isPaused) => market.SetPaused(isPaused);

    /// <summary>The network loads rewarded videos by itself.</summary>
    public void LoadRewardAd() { }
    public void Update() { }

    public void ShowRewardAd()
    {
        if (!_rewardedVideoAvailability)
            return;
        _rewardedVideoAvailability = false;
        Interlocked.Exchange(ref _isRewardReceived, 0);
        Interlocked.Exchange(ref _timeStamp, Now);
        market.ShowReward(_rewardPos);
    }

    public void LoadInterAd()
    {
        VLDebug.Log("Interstitial LoadInterAd");
        _isInterstitialReady = false;
        market.LoadInter();
    }

    public void ShowInterAd()
    {
        if (!_isInterstitialReady)
            return;
        _isInterstitialReady = false;
        market.ShowInter(_interPos);
    }

    /// <summary>Seconds until the next attempt: 0, 5 and so on up to 25, then from 0 again.</summary>
    public int CalculateRetryDuration(int retryType)
    {
        ref var attempt = ref retryType == 0 ? ref _interRetryAttempt : ref _rewardRetryAttempt;
        var turn = attempt % _retryThreshold;
        attempt = turn + 1;
        return turn * _retryInterval;
    }

    private static void OnMain(Action action)
    {
        if (OrrinMainThreadDispatcher.Exists())
            OrrinMainThreadDispatcher.Instance.Enqueue(action);
    }

    private void InterReady() => OnMain(() => (_interRetryAttempt, _isInterstitialReady) = (0, true));
    private void InterClicked() => OnMain(() => OnInterClicked?.Invoke());
    private void RewardClicked() => OnMain(() => OnRewardClicked?.Invoke());
    private void RewardShowFailed() => OnMain(() => OnRewardDisplayFailed?.Invoke());
    private void BannerClicked() => OnMain(() => OnBannerClicked?.Invoke());
    private void BannerPresented() => OnMain(() => OnBannerDisplayed?.Invoke());
    private void RewardGranted() => Interlocked.Exchange(ref _isRewardReceived, 1);

    private void InterClosed() => OnMain(() =>
    {
        LoadInterAd();
        OnInterClose?.Invoke();
    });

    private void InterShowFailed() => OnMain(() =>
    {
        LoadInterAd();
        OnInterDisplayFailed?.Invoke();
    });

    private void InterLoadFailed(int code) => OnMain(() =>
    {
        _isInterstitialReady = false;
        var delay = CalculateRetryDuration(0);
        VLDebug.Log($"InterstitialAdLoadFailed  error: {code}, retryDelay: {delay}");
        if (code == NothingToLoad || loadInterTimes <= 0)
        {
            VLDebug.LogWarning("error code == 508 or loadInterTimes == 0, need stop load InterstitialAd");
            return;
        }
        loadInterTimes--;
        TansyTools.Instance.LateExec(delay, LoadInterAd);
        OnInterLoadFailed?.Invoke();
    });

    private void RewardAvailable(bool isThere) => OnMain(() =>
    {
        _rewardedVideoAvailability = isThere;
        VLDebug.Log($"RewardedVideoAvailabilityChanged:{isThere}");
        (isThere ? OnRewardLoaded : OnRewardLoadFailed)?.Invoke();
    });

    /// <summary>A video counts as watched if the network says so or if it was on screen long enough.</summary>
    private void RewardClosed()
    {
        var isLong = Now - Interlocked.Exchange(ref _timeStamp, Now) >= _rewardTimeout * TimeSpan.TicksPerSecond;
        var isWatched = Interlocked.Exchange(ref _isRewardReceived, 0) == 1 || isLong;
        OnMain(() =>
        {
            if (isWatched)
                OnRewardComplete?.Invoke();
            OnRewardClose?.Invoke();
        });
    }

    private void Shown(AdImpression? ad) => OnMain(() =>
    {
        VLDebug.Log($"Film shown: {ad}");
        if (ad == null)
            return;
        if (ad.Revenue == null)
            VLDebug.LogError("The market does not say what the film brought in");
        var revenue = ad.Revenue ?? 0;
        VLSDKManager.Attribution.Send(new AdRevenue(Source, revenue, "USD", ad.Network, ad.Unit, ad.Placement));
        var about = new Dictionary<string, object>
        {
            ["ad_platform"] = Market, ["ad_source"] = ad.Network, ["ad_unit_name"] = ad.Unit, ["ad_format"] = ad.Instance,
            ["currency"] = "USD", ["value"] = revenue, ["revenue"] = revenue,
        };
        ThinkingDataManager.Instance.LogEvent("ad_impression", about);
        SignalBus.OnLogCustom?.Invoke(Own, "ad_impression", about);
        SignalBus.OnLogConstant?.Invoke(Attribution, StatisticsEventType.iaa_revenue,
            new() { ["USD"] = revenue, ["sdk"] = Market, ["ad_network"] = ad.Network, ["ad_type"] = ad.Unit });
    });
}
