/*
 * Defines what the game asks of a source of adverts and supplies two such sources. NormalADAgent
 * does nothing and reports nothing as ready, so a subclass overrides only what it can offer.
 * ISADAgent offers the rewarded side: a caller checks IsRewardReady and calls ShowRewardAd, which
 * builds a film view from a prefab. When the view reports through OnClosed, EndReward turns that
 * into the events.
 */
namespace Vellaro.Match3.Managers;

/// Who has the films. Events come on the main thread: a film that was watched tells first that it is complete, then that it closed.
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

/// Has nothing to show.
public class NormalADAgent : IADAgent
{
#pragma warning disable CS0067 // Without ads nothing happens to them.
    public event Action? OnRewardLoaded, OnRewardComplete, OnRewardClose, OnInterClose, OnRewardClicked, OnInterClicked, OnBannerClicked,
        OnInterLoadFailed, OnRewardLoadFailed, OnRewardDisplayFailed, OnInterDisplayFailed, OnInterDisplayed, OnBannerDisplayed, OnBannerPresented;
#pragma warning restore CS0067

    public virtual void InitAds() { }
    public virtual void DisposeAds() { }
    public virtual void SetRewardPos(string adPos) { }
    public virtual void LoadRewardAd() { }
    public virtual void ShowRewardAd() { }
    public virtual void SetInterPos(string adPos) { }
    public virtual void LoadInterAd() { }
    public virtual void ShowInterAd() { }
    public virtual bool IsInterReady() => false;
    public virtual bool IsRewardReady() => false;
    public virtual void ShowBanner() { }
    public virtual void HideBanner() { }
    public virtual void SetUserId(string userId) { }
    public virtual void OnApplicationPause(bool isPaused) { }
    public virtual void Update() { }

    /// <summary>
    /// C# lets only the declaring class raise an event, so subclasses go through this method and
    /// FailReward. Completion comes before closing, so a listener to the close already knows
    /// whether a reward was earned.
    /// </summary>
    protected void EndReward(bool isWatched)
    {
        if (isWatched)
            OnRewardComplete?.Invoke();
        OnRewardClose?.Invoke();
    }

    protected void FailReward() => OnRewardDisplayFailed?.Invoke();
}

/// The desktop has no market of films: it shows little ones about the game itself.
public class ISADAgent : NormalADAgent
{
    private const string Template = "FilmView";

    private bool _isShown;

    public override bool IsRewardReady() => !_isShown && Assets.Exists(Template + ".prefab");

    public override void ShowRewardAd()
    {
        // Leaves without raising an event, so a caller that waits for the close has to check
        // readiness first.
        if (!IsRewardReady())
            return;
        // A prefab that exists but gives no template ends in the failure event. The flag is still
        // unset here, so a later attempt stays possible.
        if (ConfigResourceLoader.Instance.GetHomeUIPrefab(Template) is not { } template)
        {
            FailReward();
            return;
        }
        _isShown = true;
        Templates.Instantiate(template).GetComponent<UIFilmView>()!.OnClosed = isWatched =>
        {
            // Cleared before the events go out, so a listener to the close finds the agent ready
            // for the next film.
            _isShown = false;
            EndReward(isWatched);
        };
    }
}
