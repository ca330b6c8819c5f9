namespace Vellaro.Match3.Managers;

/// <summary>The revenue from showing one ad. Some networks don't report the amount.</summary>
public sealed record AdImpression(double? Revenue, string Network, string Unit, string Placement, string Instance);

/// <summary>An ad network. It raises its events on its own thread.</summary>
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
