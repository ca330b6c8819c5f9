namespace Vellaro.Match3.Datas;

// Claims for rewards that are waiting for the player.

public class SRewardParam : SCommonParam
{
    public CommodityType type;
}

public class SGetRewardDataParam : SCommonParam
{
    public CommodityType type;
}

public class SPurchaseHighLadderPrizeParam : SCommonParam
{
    public CommodityType type;
}

public class SGetHighLadderPrizeParam : SCommonParam
{
    public int cup;
}

public class SSeasonPrizeInfoParam : SCommonParam
{
    public int maxCup;
}

public class GetSeasonPrizeInfo : SBaseResult
{
    public int cupId, leagueNum;
    public List<Commodity>? rewardList;
}

public class SReceiveCommonParme : SCommonParam
{
    public int type;
    public string? rid;  // from the claimed CommonRewardItemData
}

public class CommonRewardItemData
{
    public List<BaseCommodity>? rewardList;
    public string? title;
    public int claimType, status;
    public string? rid;
    public SPurchaseCommodityResult? RecoverResult;
    public string? background;
    public int showDay;
}

public class SRedeemCodeInfoParam : SCommonParam
{
    public string? redeemCode;
}

public class SSurveyDataParam : SCommonParam
{
    public int type;
}

public class SFinishTutorialParam : SCommonParam
{
    public int score, star, level;
    public string? beginTime, endTime, version;
    public bool isSkipGuide;
}

public class SFinishTutorialResult : SBaseResult
{
    public int rewardCup, rewardCoin, cup;
    public long coin;
    public int maxCup;
    public string? rewardList;
}
