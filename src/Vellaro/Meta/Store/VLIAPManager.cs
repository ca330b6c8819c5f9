using Vellaro.Match3.Datas;

namespace Vellaro.Tools;

/// What a purchase with money is asked for, and what the store says of prices. A purchase takes "productId", "goodsId" and
/// "purchase_source", and may take "giftType" and "source".
public interface IIAP
{
    /// Told by the server at log-in and with each purchase.
    int PayLevel { get; set; }

    /// What earlier purchases brought, of which no window knows any more.
    List<SPurchaseCommodityResult> RecoverResults { get; }

    void Init(string productCatalogStr);
    void InitPurchasing();
    string GetLocalizedPrice(string productId);
    int GetAmount(string productId);
    void Purchase(Dictionary<string, object> paramDict, Action<SPurchaseCommodityResult, string> onSuccess, Action onFailed);
    void PurchaseWithOutParm(Dictionary<string, object> paramDict, Action<string, string> onSuccess, Action onFailed);
}

/// The one way to buy something for money.
public class VLIAPManager : OrrinSingleton<VLIAPManager>, IIAP
{
    private IIAP? _iap;

    public IIAP IAP => _iap ??= new OrrinIAP(Till);

    /// The store of this build.
    public PlayMoneyStore Till { get; } = new();

    public int PayLevel { get => IAP.PayLevel; set => IAP.PayLevel = value; }
    public List<SPurchaseCommodityResult> RecoverResults => IAP.RecoverResults;

    public void Use(IIAP iap) => _iap = iap;

    public void Init(string productCatalogStr) => IAP.Init(productCatalogStr);
    public void InitPurchasing() => IAP.InitPurchasing();
    public string GetLocalizedPrice(string productId) => IAP.GetLocalizedPrice(productId);
    public int GetAmount(string productId) => IAP.GetAmount(productId);

    /// One of the two callbacks runs, once: with the goods and the store's order id, or when nothing was bought now.
    public void Purchase(Dictionary<string, object> paramDict, Action<SPurchaseCommodityResult, string> onSuccess, Action onFailed) =>
        IAP.Purchase(paramDict, onSuccess, onFailed);

    /// The same with the goods as JSON.
    public void PurchaseWithOutParm(Dictionary<string, object> paramDict, Action<string, string> onSuccess, Action onFailed) =>
        IAP.PurchaseWithOutParm(paramDict, onSuccess, onFailed);
}
