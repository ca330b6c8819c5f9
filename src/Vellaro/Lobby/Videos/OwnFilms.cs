namespace Vellaro.Match3.Managers;

/// <summary>The desktop has no ad network: it shows short videos about the game itself, which take a moment to load. No banners.</summary>
public class OwnFilms : IAdMediation
{
    private const string Template = "FilmView";
    private static readonly TimeSpan TimeToLoad = TimeSpan.FromSeconds(1);

#pragma warning disable CS0067 // These videos can't be clicked and never fail to load.
    public event Action? InterReady, InterShowFailed, InterClicked, InterClosed, RewardGranted, RewardClosed, RewardShowFailed, RewardClicked,
        BannerClicked, BannerPresented;
    public event Action<int>? InterLoadFailed;
#pragma warning restore CS0067
    public event Action<bool>? RewardAvailable;
    public event Action<AdImpression?>? Shown;

    public void SetConsent(bool isGiven) { }
    public void SetMetaData(string key, string value) { }
    public void TrackNetwork() { }
    public void Init(string key) => LoadReward();
    public void LoadInter() => Later(() => InterReady?.Invoke());
    public void LoadBanner() { }
    public void DestroyBanner() { }
    public void SetUserId(string uid) { }
    public void SetPaused(bool isPaused) { }

    public void ShowInter(string place) => Show(place, _ => InterClosed?.Invoke(), () => InterShowFailed?.Invoke());

    public void ShowReward(string place)
    {
        Show(place, isWatched =>
        {
            if (isWatched)
                RewardGranted?.Invoke();
            RewardClosed?.Invoke();
            LoadReward();
        }, () =>
        {
            RewardShowFailed?.Invoke();
            LoadReward();
        });
    }

    private void LoadReward() => Later(() => RewardAvailable?.Invoke(true));

    private void Show(string place, Action<bool> closed, Action failed)
    {
        if (ConfigResourceLoader.Instance.GetHomeUIPrefab(Template) is not { } template)
        {
            Task.Run(failed);
            return;
        }
        Templates.Instantiate(template).GetComponent<UIFilmView>()!.OnClosed = isWatched => Task.Run(() => closed(isWatched));
        Task.Run(() => Shown?.Invoke(new(0, "own", Template, place, Template)));
    }

    private static void Later(Action action) => Task.Delay(TimeToLoad, Time.Provider).ContinueWith(_ => action(), TaskScheduler.Default);
}
