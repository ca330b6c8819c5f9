namespace Vellaro.Match3.Datas;

// The settlement of a battle.

public class SLocalEndInfoParam : SCommonParam
{
    public int myScore, oppositeScore;
    public bool concedeStatus;
    public bool normalStatus;  // false after a surrender
    public string? roomNo;
    public int erase3, erase4, erase5, skillTimes;
}

public class SLocalEndInfoResult : SBaseResult
{
    public short star;
    public string? ladderReward;
    public int maxCup;
    public short modeType, userFire;
    public int cardId;
    public bool isHighScore;
    public int cup;
    public bool win;
    public byte settleType;
    public short rewardCup;
    public long beginTime, endTime, coins;
    public int currentRecoverCup, fireCount;
    public long fireTime;
    public int modelType;
    public bool protectStatus;
    public int reawrdRate;  // multiplier for the cups
    public int result;  // picks the result picture
    public long rewardCoins;
    public int round, side;
    public Dictionary<string, UserSettleSummary>? userSummaries;
    public long totalCoins;
    public int totalCup;
    public List<WBattleTokenResult>? medalInfos;
    public List<ActivityInfoListV2>? activityList;
    public int adCoins;
    public bool pigStarStatus;
    public int privilegeBonusCoins;
}

public class UserSettleSummary
{
    public int score;
}

public class WBattleOverResult : WInfoResult
{
    public bool win;
    public short rewardCup, userFire, doubleCup;
    public long coins, rewardCoins;
    public short star;
    public int cardId;
    public byte settleType;
    public int myscore, oppositeScore;
    public byte wintype;
    public int cup;
    public string? rewardList;
    public short modelType;
    public bool isHighScore;
    public int maxCup;
    public List<WBattleTokenResult>? medalInfos;
    public List<ActivityInfoListV2>? activityList;
    public int adCoins;
    public bool pigStarStatus;
    public int privilegeBonusCoins;
}
