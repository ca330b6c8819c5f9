namespace Vellaro.Match3.Managers;

/// <summary>A source of ads. Events arrive on the main thread; for a watched video, "complete" comes before "close".</summary>
public interface IADAgent
{
    event Action? OnRewardLoaded, OnRewardComplete, OnRewardClose, OnInterClose, OnRewardClicked, OnInterClicked, OnBannerClicked,
        OnInterLoadFailed, OnRewardLoadFailed, OnRewardDisplayFailed, OnInterDisplayFailed, OnInterDisplayed, OnBannerDisplayed, OnBannerPresented;

    void InitAds();
    void DisposeAds();
    void SetRewardPos(string adPos);
    void LoadRewardAd();
    void ShowRewardAd();
    void SetInterPos(string adPos);
    void LoadInterAd();
    void ShowInterAd();
    bool IsInterReady();
    bool IsRewardReady();
    void ShowBanner();
    void HideBanner();
    void SetUserId(string userId);
    void OnApplicationPause(bool isPaused);
    void Update();
}

/// <summary>An agent with nothing to show.</summary>
public class NormalADAgent : IADAgent
{
    // Without videos these events never occur.
    public event Action? OnRewardLoaded { add { } remove { } }
    public event Action? OnRewardComplete { add { } remove { } }
    public event Action? OnRewardClose { add { } remove { } }
    public event Action? OnInterClose { add { } remove { } }
    public event Action? OnRewardClicked { add { } remove { } }
    public event Action? OnInterClicked { add { } remove { } }
    public event Action? OnBannerClicked { add { } remove { } }
    public event Action? OnInterLoadFailed { add { } remove { } }
    public event Action? OnRewardLoadFailed { add { } remove { } }
    public event Action? OnRewardDisplayFailed { add { } remove { } }
    public event Action? OnInterDisplayFailed { add { } remove { } }
    public event Action? OnInterDisplayed { add { } remove { } }
    public event Action? OnBannerDisplayed { add { } remove { } }
    public event Action? OnBannerPresented { add { } remove { } }

    public void InitAds() { }
    public void DisposeAds() { }
    public void SetRewardPos(string adPos) { }
    public void LoadRewardAd() { }
    public void ShowRewardAd() { }
    public void SetInterPos(string adPos) { }
    public void LoadInterAd() { }
    public void ShowInterAd() { }
    public bool IsInterReady() => false;
    public bool IsRewardReady() => false;
    public void ShowBanner() { }
    public void HideBanner() { }
    public void SetUserId(string userId) { }
    public void OnApplicationPause(bool isPaused) { }
    public void Update() { }
    public void SetChannel(int channelId) { }
}
