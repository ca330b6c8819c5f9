namespace Vellaro.Match3.Datas;

// Characters, their skins, and the month and protection cards.

public class CardCommodity : BaseCommodity
{
    public long lockTime;
    public int skinId;
    public List<SkinEntity>? skins;
    public List<int>? param;
}

public class SkinEntity
{
    public int skinId, count;
    public long expireTIme;  // seconds it lasts; -1: for ever
    public long remainTimes;
}

public class SRequestSkinParam : SCommonParam
{
    public int skinId, cardId;
}

public class SMonthCardInfo : SCommonParam
{
    public int source;
    public string? productId;
    public int goodsid;
}

public class MonthlyCard
{
    public long expireTime;
    public int receiveStatus;
}

public class MonthlyCardData
{
    public int cardType;
    public long startTime, endTime;
    public List<int>? monthReward, weekReward, privilege;
    public int rewardStep, rewardStatus = 1;
}

public class ProtectionCard
{
    public int count, id;
    public long expireTime;
}
