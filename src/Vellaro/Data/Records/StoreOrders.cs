namespace Vellaro.Match3.Datas;

// Orders and receipts for real-money purchases.

public class SOrderParam : SCommonParam
{
    public string? itemID, platform, productID;
    public int source, giftType;
    public string? purchaseSource;
}

public class SPurchaseParam : SCommonParam
{
    public string? payloadJson;
}

public class SGooglePurchaseParam : SPurchaseParam
{
    public string? skuDetails;
    public PayType payType;
    public int libraryVersion;
}

public class SApplePurchaseParam : SPurchaseParam
{
    public string? orderId, transactionId, currencyCode, priceString;
    public long price;
}

public class SHuaweiPurchaseParam : SPurchaseParam
{
    public string? orderId, dataSignature, priceString;
}

public class SOstrunPurchaseParam : SPurchaseParam
{
    public string? orderId, accessToken, payToken;
}

/// <summary>The answer to a store receipt.</summary>
public class SPurchaseDataResult : SBaseResult
{
    public SPurchaseCommodityResult? product;
    public int payLevel;
    public int goodsId;  // what the order was for
}

public class DealOrderParam : SCommonParam
{
    public int goodsid;
    public string? info;
}
