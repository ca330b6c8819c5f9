using Failed = System.Action<int, string>;
using Reply = System.Action<string?>;

namespace Vellaro.Match3.Services;

// Orders before a purchase for money and receipts after it, for each store. The store layer reads the replies.
public partial class HttpService
{
    private const short GameId = 15;
    private static readonly HallOptions Order = new() { WarnFirst = true, EngineLog = true };
    private static readonly HallOptions Receipt = new() { EngineLog = true };

    public void RequestOrder(SOrderParam param, Reply? onSuccess, Failed? onFail) =>
        Ask("GoogleService", "getOrder", param, onSuccess, onFail, Order);

    public void RequestHuaweiGetOrder(SOrderParam param, Reply? onSuccess, Failed? onFail) =>
        Ask("HuaweiService", "getOrder", param, onSuccess, onFail, Order);

    public void RequestOstrunGetOrder(SOrderParam param, Reply? onSuccess, Failed? onFail) =>
        Ask("OstrunService", "getOrder", param, onSuccess, onFail, Order);

    public void RequestPurchase(string payloadJson, string skuDetails, Reply? onSuccess, Failed? onFail, bool isDeferred) =>
        Ask("GoogleService", "purchase", new SGooglePurchaseParam
        {
            payloadJson = payloadJson,
            skuDetails = skuDetails,
            payType = isDeferred ? PayType.PAY_TYPE_SLOW_CARD : PayType.PAY_TYPE_NORMAL,
            libraryVersion = 6,
        }, onSuccess, onFail);

    public void RequestPurchase(string payloadJson, string orderId, string transactionId, string currencyCode, string priceString,
        long price, Reply? onSuccess, Failed? onFail, bool isDeferred) =>
        Ask("AppleService", "purchase", new SApplePurchaseParam
        {
            payloadJson = payloadJson,
            orderId = orderId,
            transactionId = transactionId,
            currencyCode = currencyCode,
            priceString = priceString,
            price = price,
        }, onSuccess, onFail, Receipt);

    public void RequestHuaweiPurchase(string payloadJson, string dataSignature, string orderId, string priceString, Reply? onSuccess,
        Failed? onFail) =>
        Ask("HuaweiService", "purchase", new SHuaweiPurchaseParam
        {
            payloadJson = payloadJson,
            orderId = orderId,
            dataSignature = dataSignature,
            priceString = priceString,
        }, onSuccess, onFail, Receipt);

    public void RequestOstrunPurchase(string orderId, string accessTokon, string payToken, Reply? onSuccess, Failed? onFail) =>
        Ask("OstrunService", "purchase", new SOstrunPurchaseParam { orderId = orderId, accessToken = accessTokon, payToken = payToken },
            onSuccess, onFail, Receipt);

    /// <summary>The till of the play-money store.</summary>
    public void RequestStore<R>(string method, Dictionary<string, object> body, Action<R?>? onSuccess, Failed? onFail) => Ask("store", method, body, onSuccess, onFail);

    /// <summary>Replaces the store in development runs.</summary>
    public void TestRequestGooglePay(string orderId, string productId, Reply? onSuccess, Failed? onFail)
    {
        var body = new Dictionary<string, object> { ["orderId"] = orderId, ["productId"] = productId };
        var url = SetDict(ref body, Defines.HttpVal.Uri, "GoogleService", "testPay");
        Post(url, body, onSuccess, onFail);
    }

    /// <summary>Adds the sender to the body and returns the request's address.</summary>
    public string SetDict(ref Dictionary<string, object> dict, string uri, string service, string method)
    {
        dict["uid"] = Uid;
        dict["gid"] = GameId;
        dict["appVersion"] = App.Version;
        return SetParam(ref dict, uri, service, method);
    }

    /// <summary>Sends any kind of request to any of our servers.</summary>
    public void TestPostUrl(SCommonParam param, string uri, string service, string method, Reply? onSuccess, Failed? onFail)
    {
        var url = SetParam(ref param, uri, service, method);
        VLDebug.LogWarningFormat("{0} - {1}", url, "");
        Post(url, param, onSuccess, onFail);
    }
}
