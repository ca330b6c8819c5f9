namespace Vellaro.Tools;

// Reports purchases to the game's analytics.
public partial class OrrinIAP
{
    private const StatisticsType MobileAnalytics = StatisticsType.Firebase, Attribution = StatisticsType.Adjust, Plovers = StatisticsType.Plovers;

    private static readonly (string Stem, StatisticsEventType Once, StatisticsEventType Overlay)[] _payTiers =
    [
        ("pkg099", StatisticsEventType.zo_pay_099_once, StatisticsEventType.zo_pay_099_overlay),
        ("pkg299", StatisticsEventType.zo_pay_299_once, StatisticsEventType.zo_pay_299_overlay),
        ("pkg499", StatisticsEventType.zo_pay_499_once, StatisticsEventType.zo_pay_499_overlay),
        ("2.coin", StatisticsEventType.zo_pay_499_once, StatisticsEventType.zo_pay_499_overlay),
        ("pkg4999", StatisticsEventType.zo_pay_4999_once, StatisticsEventType.zo_pay_4999_overlay),
        ("5.coin", StatisticsEventType.zo_pay_4999_once, StatisticsEventType.zo_pay_4999_overlay),
        ("pkg9999", StatisticsEventType.zo_pay_9999_once, StatisticsEventType.zo_pay_9999_overlay),
        ("6.coin", StatisticsEventType.zo_pay_9999_once, StatisticsEventType.zo_pay_9999_overlay),
    ];

    private static void LogFunnel(string step, string network, bool withDevice)
    {
        var about = new Dictionary<string, object> { ["event_id"] = step, ["network"] = network, ["country_code"] = Defines.HttpVal.CountryCode };
        if (withDevice)
            (about["system_code"], about["ram"]) = (App.Region, App.MemoryMegabytes);
        ThinkingDataManager.Instance.LogEvent("convert_event", about);
    }

    private static void LogSubmit()
    {
        SignalBus.OnLogD2Player?.Invoke(StatisticsEventType.zo_purchase_submit1);
        SignalBus.OnLogD7Player?.Invoke(StatisticsEventType.zo_purchase_submit2);
        SignalBus.OnLogD2Player?.Invoke(StatisticsEventType.zo_first_purchase_submit1_once);
        SignalBus.OnLogD7Player?.Invoke(StatisticsEventType.zo_first_purchase_submit2_once);
    }

    /// <summary>Channels differ in what they call things and whether they count money in millionths. If one of them fails, the others
    /// aren't affected.</summary>
    private void LogPruchaseSuccess(VLReceipt receipt, int goodsId)
    {
        var (productId, currency, money) = (receipt.productId, receipt.price_currency_code, (double)(receipt.price_amount_micros / MicrosPerUnit));
        Dictionary<string, object> Raw() => new() { ["orderId"] = receipt.orderId, ["currency"] = currency, ["money"] = receipt.price_amount_micros };
        float Price() => ConfigResourceLoader.Instance.GetPriceConfig(productId)?.price ?? throw new KeyNotFoundException("no price of " + productId);

        Report("OnLogConstant", () =>
        {
            SignalBus.OnLogConstant?.Invoke(Attribution, StatisticsEventType.iap_success, Raw());
            SignalBus.OnLogConstant?.Invoke(Plovers, StatisticsEventType.pay_finish, Raw());
        });
        Report("OnLogCustom", () => SignalBus.OnLogCustom?.Invoke(MobileAnalytics, "iap_success", new(Raw()) { ["value"] = Price() }));
        Report("pay_finish", () => SignalBus.OnLogConstant?.Invoke(MobileAnalytics, StatisticsEventType.pay_finish, new()
        {
            ["productId"] = productId, ["goodsId"] = goodsId, ["orderId"] = receipt.orderId, ["currency"] = currency, ["money"] = money,
        }));
        Report("Plovers", () =>
        {
            SignalBus.OnLogEvents?.Invoke("role_recharge", new()
            {
                ["eventDesc"] = "purchase_success", ["currency"] = currency, ["money"] = money, ["gameTradeNo"] = receipt.orderId,
                ["channelTradeNo"] = "gp_order", ["event_callback"] = "success", ["productId"] = productId, ["goodsId"] = goodsId,
            });
            ThinkingDataManager.Instance.LogEvent(Defines.TDLogEvtName.Pay, new()
            {
                ["currency"] = currency, ["money"] = money, ["money_usd"] = Price(), ["channel_order_id"] = receipt.orderId,
                ["productId"] = productId, ["goodsId"] = goodsId, ["purchase_source"] = PayScene,
            });
            SignalBus.OnLogD1Player?.Invoke(StatisticsEventType.zo_first_purchase_success_once);
        });
        // Ids of coin packs exist with and without the dot.
        foreach (var (stem, once, overlay) in _payTiers)
            if (productId == stem + Defines.ShopItemId.Suffix || productId == stem.Replace(".", "", StringComparison.Ordinal) + Defines.ShopItemId.Suffix)
            {
                SignalBus.OnLogD1Player?.Invoke(once);
                SignalBus.OnLogD1Player?.Invoke(overlay);
            }
    }

    private static void Report(string what, Action report)
    {
        try
        {
            report();
        }
        catch (Exception e)
        {
            VLDebug.LogError($"[Purchasing]  LogPruchase {what} Fail->{e.Message}");
        }
    }
}
