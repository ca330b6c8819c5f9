using System.Text.Json;
using Failed = System.Action<int, string>;
using Granted = System.Action<Vellaro.Match3.Datas.SPurchaseCommodityResult?>;

namespace Vellaro.Match3.Services;

// Goods for coins, boxes and wheels.
public partial class HttpService
{
    public void RequestShopInfo(SRefreshShopData param, Action<SGetCommodityResult?>? onSuccess, Failed? onFail)
    {
        if (!AnsweredAtLogin(login => login.shop, onSuccess))
            Ask("MatchService", "getShopInfo", param, onSuccess, onFail);
    }

    public void RequestBuyFreeProduct(SPurchaseCommodityParam param, Granted? onSuccess, Action<string>? onFail) =>
        Ask("MatchService", "buyFreeGoods", param, onSuccess, onFail);

    public void RequesMonthCardVip(SMonthCardInfo param, Granted? onSuccess, Failed? onFail) =>
        Ask("GoogleService", "buyMonthlyCard", param, onSuccess, onFail);

    public void RequesProtectCardVip(SMonthCardInfo param, Granted? onSuccess, Failed? onFail) =>
        Ask("GoogleService", "buyProtectCard", param, onSuccess, onFail);

    public void ReOpenCard(SReOpenBoxParam param, Action<SOpenBoxResult?>? onSuccess, Action? onFail) =>
        Ask("MatchService", "openBox", param, onSuccess, onFail);

    public void RequestRotSpin(SRotSpinParam param, Granted? onSuccess, Failed? onFail = null) =>
        Ask("MatchService", "openSpin", param, onSuccess, onFail);

    public void RequestCopperCoin(SGetCopperCoinParam param, Action<ResultCopperCoin?>? onSuccess, Action<string>? onFail) =>
        Ask("MatchService", "getCopperCoin", param, onSuccess, onFail);

    public void RequestBuyProduct(SPurchaseCommodityParam param, Granted? onSuccess, Failed? onFail)
    {
        const int notPaidWithCoins = 60001;
        Ask<SPurchaseCommodityResult>("MatchService", "buyGoods", param, reply =>
        {
            if (param.id != notPaidWithCoins)
            {
                SignalBus.OnLogD2Player?.Invoke(StatisticsEventType.zo_first_use_coins1_once);
                SignalBus.OnLogD7Player?.Invoke(StatisticsEventType.zo_first_use_coins2_once);
            }
            onSuccess?.Invoke(reply);
        }, new OnHallFailure((code, message) =>
        {
            onFail?.Invoke(code, message);
            TansyTools.Instance.SetHallTouchEnable(true);
        }));
    }

    /// <summary>Sends nothing, but reads the prize that a script passes as JSON.</summary>
    public void RequestNewSpinPrize(string json, Action<SpinResult?>? onSuccess, Failed? onFail)
    {
        SpinResult? prize;
        try
        {
            prize = Json.Read<SpinResult>(json);
        }
        catch (JsonException e)
        {
            VLDebug.LogWarningFormat("Spin Prize Json Parse Error:{0}", e.Message);
            onFail?.Invoke(-1, "Spin Prize Json Parse Error");
            return;
        }
        onSuccess?.Invoke(prize);
    }
}
