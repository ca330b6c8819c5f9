namespace Vellaro.Match3.Managers;

/// What one showing brought in. Some markets do not say how much.
public sealed record AdImpression(double? Revenue, string Network, string Unit, string Placement, string Instance);

/// A market of films. It tells what happens on a thread of its own.
public interface IAdMediation
{
    event Action? InterReady, InterShowFailed, InterClicked, InterClosed, RewardGranted, RewardClosed, RewardShowFailed, RewardClicked,
        BannerClicked, BannerPresented;
    event Action<int>? InterLoadFailed;
    event Action<bool>? RewardAvailable;
    event Action<AdImpression?>? Shown;

    void SetConsent(bool isGiven);
    void SetMetaData(string key, string value);
    void TrackNetwork();
    void Init(string key);
    void LoadInter();
    void ShowInter(string place);
    void ShowReward(string place);
    void LoadBanner();
    void DestroyBanner();
    void SetUserId(string uid);
    void SetPaused(bool isPaused);
}
