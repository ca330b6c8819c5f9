namespace Vellaro.Match3.Datas;

// The season pass and the player's progress in it.

public class SeasonPassResult : SBaseResult
{
    public SeasonActiveInfo? activeInfo;
    public int coinsPool, currentLevel;
    public SeasonPassUserInfo? userInfo;
}

public class SeasonActiveInfo
{
    public long endTime;
    public int exchangeConis;
    public string? id;
    public int maxCollectCoins;
    public List<RewardListItem>? rewardFreeList, rewardList;
    public long startTime;
    public string? title;
    public int unlockCoins, unlockMaxLevel, nextUnlockMaxLevel;
    public long nextUnlockTime;
    public string? vipRate;
}

public class SeasonPassUserInfo
{
    public int deblocking;
    public bool isVIP;
    public List<int>? receiveFreeList, receiveList;
    public int totalStar, bankBoxCoins, unlockSeasonPass, seasonPassStar;
}

public class SGetseasonPassPrizesParam : SCommonParam
{
    public bool isVIP;
    public string? aid;
    public int level;
}
