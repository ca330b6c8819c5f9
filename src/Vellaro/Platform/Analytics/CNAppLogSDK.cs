using Vellaro.Extensions;

namespace Vellaro.Tools;

/// <summary>Reports script events to the two kits of one market. That market's builds bring the kits and implement the last four
/// functions; here these only log their calls.</summary>
public static class CNAppLogSDK
{
    private const string Wallet = "wechat", Currency = "¥";

    private static readonly object? _mainActivity = null;
    private static bool _isMaplet;

    private static object? MainActivity => _mainActivity;

    public static void InitSDK(string buildChannel)
    {
        _isMaplet = buildChannel == VLBuildSettings.Maplet;
        VLDebug.Log("CNAPP-InitLogSDK");
    }

    public static void LogRegister(bool isSuccess)
    {
        TarnelAppLogRegister(isSuccess);
        AdjustEventRegister(Json.Write(new Dictionary<string, bool> { ["success"] = isSuccess }));
    }

    public static void LogCreatePlayer(string json) => AdjustEventCreatePlayer(json);
    public static void LogLogin(string json) => AdjustEventLogin(json);
    public static void LogCup_200(string json) => AdjustEventCup_200(json);

    public static void LogPurchase(SOrderParam orderParam)
    {
        AdjustEventPurchase(Json.Write(orderParam));
        TarnelAppLogEvent("t_purchase", Json.Write(orderParam));
    }

    public static void LogBeforePurchase(SOrderParam orderParam)
    {
        AdjustEventPurchaseBefore(Json.Write(orderParam));
        TarnelAppLogEvent("t_before_purchase", Json.Write(orderParam));
    }

    public static void LogPurchaseSuccess(SOrderParam orderParam)
    {
        AdjustEventPurchaseSuccess(Json.Write(orderParam));
        TellPurchase(orderParam, true);
    }

    public static void LogPurchaseFailed(SOrderParam orderParam) => TellPurchase(orderParam, false);

    public static void AdjustLogEvent(string token, string json) => Say("attribution", token, json);
    public static void TarnelAppLogEvent(string eventName, string json) => Say("event", eventName, json);
    private static void TarnelAppLogRegister(bool isSuccess) => Say("register", isSuccess);

    private static void TarnelAppLogPurchase(
        string productType, string productName, string productId, int count, int amount, bool isSuccess, string channel, string currency) =>
        Say("purchase", productType, productName, productId, count, amount, isSuccess, channel, currency);

    private static void AdjustEventRegister(string json) => AdjustLogEvent(BuildTokens.Of("cn_register"), json);
    private static void AdjustEventCreatePlayer(string json) => AdjustLogEvent(BuildTokens.Of("cn_create_player"), json);
    private static void AdjustEventLogin(string json) => AdjustLogEvent(BuildTokens.Of("cn_login"), json);
    private static void AdjustEventCup_200(string json) => AdjustLogEvent(BuildTokens.Of("cn_cup_200"), json);
    private static void AdjustEventPurchase(string json) => AdjustLogEvent(BuildTokens.Of("cn_purchase"), json);
    private static void AdjustEventPurchaseBefore(string json) => AdjustLogEvent(BuildTokens.Of("cn_purchase_before"), json);
    private static void AdjustEventPurchaseSuccess(string json) => AdjustLogEvent(BuildTokens.Of("cn_purchase_success"), json);

    private static void TellPurchase(SOrderParam order, bool isSuccess) => TarnelAppLogPurchase(
        $"{order.giftType}", order.purchaseSource ?? "", order.itemID ?? "", 1, VLIAPManager.Instance.GetAmount(order.productID ?? ""),
        isSuccess, Wallet, Currency);

    private static void Say(string what, params object[] values) => VLDebug.Log($"CNAPP {what} {string.Join(' ', values)}");
}
