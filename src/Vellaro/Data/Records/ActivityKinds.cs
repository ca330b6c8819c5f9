namespace Vellaro.Match3.Datas;

// Extra data for specific kinds of events.

public class ActivityGrandTotalData
{
    public int claim;
    public List<ActivityProgressRewardList>? progressRewards;
    public int unlockCup;
}

public class ActivityProgressRewardList
{
    public int type, value;
    public List<BaseCommodity>? rewards;
    public int status;
}

public class AvtivetiShowRewardsList
{
    public List<BaseCommodity>? rewards;
}

public class ActivityRichManData
{
    public List<BaseCommodity>? showRewards;
    public int claim;
    public long showTime;
    public int status;
}

public class ActivitySuperSale
{
    public int claim;
}

public class SLotteryTicketParam : SCommonParam
{
    public int aid;
    public long id;
    public int bigWinId;
}

public class LotteryTicketData
{
    public int claim, minExchange, maxExchange;
    public List<LotteryItemData>? minRewards, maxRewards;
    public List<BaseCommodity>? showRewards;
    public int unlockCup;
}

public class LotteryItemData : BaseCommodity
{
    public int type;  // 0 to 3: picks the prize's background
}

public class PapaReward
{
    public int rewardId, integral, count, id;
    public float schedule;
}

public class PapaTasks
{
    public int id, score, param;
    public TasksType type;
}

public class PapaRankData
{
    public string? uid;
    public int integral;
    public string? nickName, icon, city;
    public UserPhotoProfile? avatar;
    public int monthlyCardLevel;
}

public class RecevicePapaRankData : SBaseResult
{
    public List<PapaRankData>? friendRank;
}

public class SPapaUserData : SBaseResult
{
    public int configId;
    public string? gid;
    public int id, integral, receive;
    public long resetTime;
    public string? uid;
}
