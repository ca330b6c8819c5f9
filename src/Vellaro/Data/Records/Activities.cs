/*
 * Defines the requests and replies for lobby events as plain C# objects with no Lua table behind
 * them. Requests derive from SCommonParam and name an event by kind, some also by id; replies
 * derive from SBaseResult and lead through a list to entries that pair a kind and a time span with
 * an ActivityInfo. The members are public fields, which System.Text.Json skips by default, so
 * turning them into properties or changing serializer options affects what is transferred.
 */
using System.Text.Json.Nodes;

namespace Vellaro.Match3.Datas;

// Lobby events. One record serves every kind; each kind fills the fields it needs.

public class SOneActivityInfoParam : SCommonParam
{
    public ActivityType activityId;
}

public class SOneActivityInfoV2Param : SCommonParam
{
    public ActivityType aid;
    public long id;
    /// <summary>
    /// Sent as true unless the caller clears it.
    /// </summary>
    public bool upgradeFlag = true;
}

public class SActivityInfoList : SCommonParam
{
    public bool upgradeFlag = true;
}

public class SGetVer2ReceiveRewardInfoParam : SCommonParam
{
    public ActivityType aid;
    public int index;
    public long id;
    public CommodityType type;
}

public class RewardActivitysResult : SBaseResult
{
    public List<RewardActivityResult>? activityList;
}

public class RewardActivityResult : SBaseResult
{
    public ActivityType activityId;
    public long beginTime, endTime;
    public ActivityInfo? activityInfo;
}

public class ActivityInfoV2 : SBaseResult
{
    public List<ActivityInfoListV2>? items;
}

public class ActivityInfoListV2 : SBaseResult
{
    public long beginTime, endTime;
    public ActivityType activityId;
    public ActivityInfo? activityInfo;
    public long showTime;  // how long it is still shown after its end
}

/// <summary>
/// A number that the reply leaves out stays 0 and a list stays null, so check activityId on the
/// enclosing entry before relying on a field.
/// </summary>
public class ActivityInfo
{
    public long startTime;
    public string? id;
    public long endTime;
    public string? title;
    public int leagueNum, seasonConfigVersion;
    public ActivityNextLeague? nextLeague;
    public List<CardSales>? cardSales;
    public int joinCrown, recoverCup, receiveCup, maxLevel, exchangeConis, maxCollectCoins, unlockCoins;
    public List<RewardListItem>? rewardList, rewardFreeList;
    public List<int>? modelList;
    public string? rankId;
    public List<ActivityRankItem>? rankList;
    /// <summary>
    /// Two levels: pick a group, then a prize within it.
    /// </summary>
    public List<List<PrizeItem>>? rewardRankList;
    public int rankNum, state, type, giftId, buyCount;
    public string? productId;
    public int limit, maxCrown, cupId, winCount, failCount, winsType, receiveStatus, winsId;
    public List<GiftList>? giftList;
    public int stage, userBankCoin, userBankLevel;
    public List<PiggyBankConfig>? piggyBankList;
    public List<PapaReward>? rewards1, rewards2;
    public List<int>? themeIds;
    public int climbId;
    public List<PapaTasks>? tasks;
    /// <summary>
    /// Kept as raw JSON nodes; an entry may be null and has to be read according to its own shape.
    /// </summary>
    public List<JsonNode?>? tournamentList;
    public long rankExpireTime;
    public List<ActivityRankItem>? entireRankList, lastRankList;
    public List<string>? likeNumList;
    public ActivityRankItem? selfRank;
    public string? likeTime, upgradeNum;
    public int unlockCup;
    public string? groupNo;
    public int prizeType;
    public string? data;  // JSON specific to the kind

    /// <summary>
    /// Adds a uid once: with ["a"], adding "a" changes nothing and adding "b" gives two entries. A
    /// null list stays null, so the like is not recorded, and likeNum in the rank rows is
    /// untouched.
    /// </summary>
    public void AddLikeUid(string uid)
    {
        if (likeNumList != null && !likeNumList.Contains(uid)) likeNumList.Add(uid);
    }
}

public class ActivityNextLeague
{
    public int leagueNum, joinCrown;
    public long beginTime, endTime;
}

public class CardSales
{
    public int cardId;
    public CardSaleType type;
    public int goodsId;
    public string? productId;
    public int saleGoodsId;
    public string? saleProductId;
}

public class GiftList
{
    public int giftId, buyCount;
    public string? productId;
    public int limit;
    public List<RewardListItem>? rewardList;
}

public class RewardItem
{
    public int count, id;
}

public class RewardListItem : RewardItem
{
    public int level, rewardBottom;
}

/// <summary>
/// Has the same fields as RewardItem but is unrelated to it, so the lists can't be exchanged.
/// </summary>
public class PrizeItem
{
    public int id, count;
}

public class ActivityRankItem
{
    public string? uid, nickName, icon;
    public int value, likeNum, totalValue, rankNum, monthlyCardLevel, frame;
}

public class SLikeAdvanceRankParam : SCommonParam
{
    public string? likeUid;
}

public class AdvanceRankLikeRewardData : SBaseResult
{
    public SPurchaseCommodityResult? productModel;
}

public class STournamentRewardParam : SCommonParam
{
    /// <summary>
    /// Here aid is a plain int starting at -1, a value no ActivityType name has; set the real kind
    /// with a cast.
    /// </summary>
    public int type = -1, aid = -1, multiple = 1, rank;
}
