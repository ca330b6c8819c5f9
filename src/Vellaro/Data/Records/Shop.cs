namespace Vellaro.Match3.Datas;

// Shop offers and their purchase with coins.

public class SRefreshShopData : SCommonParam
{
    public int type, times;
}

public class SGetCommodityResult : SBaseResult
{
    public string? updateTime;
    public List<ShopCommodity>? shopProduct;
    public bool firstRecharge;
    public int refreshTimes, remainCoin, totalTimes, costCoin;
}

public class ShopCommodity
{
    public int id, buyCount, limit, money;
    public List<Commodity>? productList;
    public string? title;
    public ShopCommodityType type;
    public int region;
    public CostType costType;
    public long cdTime, lastBuyTime;
    public int giftId;
    public string? productId;
    public int unlock, detailId, rareType;
}

public class SPurchaseCommodityParam : SCommonParam
{
    public CommodityType type;
    public int id;
}
