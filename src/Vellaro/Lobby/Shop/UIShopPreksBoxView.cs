/*
 * Sells a box of perks: a click compares the player's coins with the price, requests the box and
 * passes the new coin total and the result on as signals. `Click` switches `_disEnableBtn` on, and
 * each way out, be it too few coins, success or failure, switches it off again. The waiting cover
 * is likewise opened before the request and closed in both replies, so a new way out has to undo
 * both.
 */
namespace Vellaro.Match3.Views;

/// <summary>Perks drawn from a box, for coins.</summary>
public class UIShopPreksBoxView : MonoBase
{
    private const int BoxId = 20032;
    private const float SecondsToRead = 3f;

    [Field] public Button? _BuyPerksBoxbtn;
    [Field] public SceneObject? _disEnableBtn;

    /// <summary>The shop's script sets what the server asks now.</summary>
    public int Price = 500;

    private static UILoadingView? Cover => MainPageController.Instance?.UILoadingView;

    protected override void OnStarted()
    {
        if (_BuyPerksBoxbtn.Alive())
            _BuyPerksBoxbtn.Clicked += Click;
    }

    private void Click()
    {
        _disEnableBtn.OrNone()?.SetActive(true);
        SignalBus.OnPlayAudio?.Invoke("AL_Normal_Click");
        if (HttpService.Instance.LoginResult!.team!.coin >= Price)
            BuyerksBox();
        else
            ShowTipView();
    }

    private void ShowTipView()
    {
        Cover?.OpenPromp(TansyTools.Instance.GetLocalizedString("prop.buy.no.Epic.cn"), SecondsToRead);
        _disEnableBtn.OrNone()?.SetActive(false);
    }

    /// <summary>Game/UI/Shop/ShopPage asks for confirmation first.</summary>
    private void BuyerksBox()
    {
        Cover?.OpenWait();
        HttpService.Instance.RequestBuyProduct(new SPurchaseCommodityParam { type = CommodityType.Item_gift, id = BoxId }, result =>
        {
            var coins = result?.userProduct?.coin ?? -1;
            // Without a total in the reply, the price is taken off the last known coins: 1200 less
            // 500 gives 700.
            SignalBus.OnCoinFromServer?.Invoke(coins == -1 ? HttpService.Instance.LoginResult!.team!.coin - Price : coins);
            Cover?.CloseWait();
            if (result?.hasBox == true)
                SignalBus.OnOpenBox?.Invoke(result, CommodityType.Item_gift);
            _disEnableBtn.OrNone()?.SetActive(false);
        }, (code, _) =>
        {
            Cover?.CloseWait();
            ErrorCodeManager.Instance.Tell(code);
            _disEnableBtn.OrNone()?.SetActive(false);
        });
    }
}
