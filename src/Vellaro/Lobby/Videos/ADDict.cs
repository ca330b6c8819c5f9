namespace Vellaro.Match3.Managers;

// The game doesn't use these, but scripts may.

/// <summary>The names under which ads are requested, filled by scripts.</summary>
public class ADDict
{
    public Dictionary<string, string> RewardDict = [], InterDict = [], BannerDict = [];

    public void InitRewardDict() { }
    public void InitInterDict() { }
    public void InitBannerDict() { }

    public string GetReward(string rewardKey) => RewardDict[rewardKey];
    public string GetInter(string interKey) => InterDict[interKey];
    public string GetBanner(string bannerKey) => BannerDict[bannerKey];
}

/// <summary>A place for signals that scripts add.</summary>
public class ADSignals : Singleton<ADSignals>;
