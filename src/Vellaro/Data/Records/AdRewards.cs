namespace Vellaro.Match3.Datas;

// Rewards for watched videos.

public class SWatchAdParam : SCommonParam
{
    public int type, index;
}

/// <summary>An answer, despite its name: the reward for a watched video.</summary>
public class GetRewardItemsParam : SCommonParam
{
    public List<BaseCommodity>? items;
}

public class SGetRewardParam : SCommonParam
{
    public bool open;
}

public class SCommonIndexParam : SCommonParam
{
    public int index;  // from 0
}

public class AdStageRewardData : SBaseResult
{
    public int claimIndex;  // the next stage to claim, from 0
    public long lockTime, cdTime;
    public List<BaseCommodity>? reward;
    public int type, fetchType;
    public string? fetchParam;
}

public class ReceviceStateRewardData : SBaseResult
{
    public long cdTime;
    public SPurchaseCommodityResult? reward;
}
