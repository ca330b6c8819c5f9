using Vellaro.Match3.Datas;
using Vellaro.Match3.Services;

namespace Vellaro.Match3.Views;

/// A box of the shop; its script does all.
public class UIShopBlindboxView : UIShopProductBaseView
{
    [Field] public Button? _buyTimesBtn, _btnMovie, _btnBuyProduct;
    [Field] public Label? _priceText2, _priceCount, _movieTxt, _btnInCdTime, _buyPrice, _lockCupTxt, _lockTitle, _lockAtTxt;
    [Field] public UIClickInfoView? _uIClickInfoView;
    [Field] public SceneObject? _spinRedPoit, _movieRedPoint, rewardItem, _gRewardPnl, _gLockPnl, _prizeImgObj;
    [Field] public Transform? _startTransform, _flyTransform;

    public bool _isFreeSpin, _hasSpin;
    public Tween? MovieTimeTweener;
    public long WatchAdTime;
}

/// Perks that a box draws, for coins.
public class UIShopPreksBoxView : MonoBase
{
    private const int Price = 500, BoxId = 20032;
    private const float SecondsToRead = 3f;

    [Field] public Button? _BuyPerksBoxbtn;
    [Field] public SceneObject? _disEnableBtn;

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
        {
            BuyerksBox();
            return;
        }
        Cover?.OpenPromp(TansyTools.Instance.GetLocalizedString("prop.buy.no.Epic.cn"), SecondsToRead);
        _disEnableBtn.OrNone()?.SetActive(false);
    }

    private void BuyerksBox()
    {
        Cover?.OpenWait();
        HttpService.Instance.RequestBuyProduct(new SPurchaseCommodityParam { type = CommodityType.Item_gift, id = BoxId }, result =>
        {
            var coins = result?.userProduct?.coin ?? -1;
            SignalBus.OnCoinFromServer?.Invoke(coins == -1 ? HttpService.Instance.LoginResult!.team!.coin - Price : coins);
            Cover?.CloseWait();
            if (result?.hasBox == true)
                SignalBus.OnOpenBox?.Invoke(result, CommodityType.Item_gift);
            _disEnableBtn.OrNone()?.SetActive(false);
        }, (_, _) =>
        {
            Cover?.CloseWait();
            _disEnableBtn.OrNone()?.SetActive(false);
        });
    }
}

/// How long coins cost less.
public class UIShopSuperSaleView : Component
{
    private const string Timer = "SuperSale_Shop_Coins";

    [Field] public Label? _endTime;
    [Field] public Label? _saleValue;
    [Field] public List<UICoinItemView> _coinItem = [];

    /// Milliseconds since 1970.
    public long ActEndTime;

    public void Init() { }

    public void StartTiming()
    {
        VLTimer.Instance?.CancelTimer(Timer);
        VLTimer.Instance?.StartTickTimer(Timer, 1f, Tick);
        Tick();
    }

    protected override void OnDestroyed() => VLTimer.Instance?.CancelTimer(Timer);

    private void Tick()
    {
        if (_endTime.Alive())
            _endTime.Text = TansyTools.Instance.GetDayHMSTimeLeft(ActEndTime);
        if (TansyTools.Instance.GetServerTimeMillisecond() < (ulong)Math.Max(0, ActEndTime))
            return;
        VLTimer.Instance?.CancelTimer(Timer);
        _coinItem.ForEach(coins => coins.ResetCoinsData());
        Object.SetActive(false);
    }
}

/// The month card among the offers; its script does all.
public class UIShopBuyMonthCardItem : MonoBase
{
    [Field] public SceneObject? _redPoint;
    [Field] public Label? _monthCardMoneyText;
    [Field] public Button? _btnBuy;

    public string _product_Id = "";
    public int _goods_Id;
}

/// A look among the offers; its script does all.
public class UIShopBuySkinsItem : MonoBase
{
    [Field] public SceneObject? _skinsPanle;
    [Field] public Button? _btnBuySkin;
    [Field] public Label? _skinsPriceText, _skinsTitleText, _skinsDesText;

    public string _product_Id = "";
    public int _goods_Id;
}
