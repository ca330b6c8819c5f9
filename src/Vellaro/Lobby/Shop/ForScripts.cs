/*
 * Counts down a sale on coins and hides its view when the time is up; the other two classes only
 * hold references and state for scripts to use. `ActEndTime` has to be set before `StartTiming`,
 * which starts a one-second timer and calls `Tick` at once. `Tick` writes the time left until the
 * server's clock reaches the end, then cancels the timer and resets the coin items.
 */
namespace Vellaro.Match3.Views;

// No template uses these, but scripts may.

/// <summary>A sale on coins, and how long it lasts.</summary>
public class UIShopSuperSaleView : Component
{
    private const string Timer = "SuperSale_Shop_Coins";

    [Field] public Label? _endTime;
    [Field] public Label? _saleValue;
    [Field] public List<UICoinItemView> _coinItem = [];

    /// <summary>Milliseconds since 1970.</summary>
    public long ActEndTime;
    public TansyTools _tansyTools => TansyTools.Instance;

    public void Init() { }

    public void StartTiming()
    {
        VLTimer.Instance?.CancelTimer(Timer);
        VLTimer.Instance?.StartTickTimer(Timer, 1f, Tick);
        // Fills the label without waiting for the timer. A sale that is already over ends right
        // here, and its `Tick` can only cancel the timer because that was started first.
        Tick();
    }

    protected override void OnDestroyed() => VLTimer.Instance?.CancelTimer(Timer);

    private void Tick()
    {
        if (_endTime.Alive())
            _endTime.Text = TansyTools.Instance.GetDayHMSTimeLeft(ActEndTime);
        // A cast of -1 to `ulong` would give a huge number and so a sale without end. Negative
        // times become 0 instead, which has already passed.
        if (TansyTools.Instance.GetServerTimeMillisecond() < (ulong)Math.Max(0, ActEndTime))
            return;
        VLTimer.Instance?.CancelTimer(Timer);
        _coinItem.ForEach(coins => coins.ResetCoinsData());
        Object.SetActive(false);
    }
}

/// <summary>A look among the offers; driven by its script.</summary>
public class UIShopBuySkinsItem : MonoBase
{
    [Field] public SceneObject? _skinsPanle;
    [Field] public Button? _btnBuySkin;
    [Field] public Label? _skinsPriceText, _skinsTitleText, _skinsDesText;

    public string _product_Id = "";
    public int _goods_Id;
}

/// <summary>A box in the shop; driven by its script.</summary>
public class UIShopBlindboxView : UIShopProductBaseView
{
    [Field] public Button? _buyTimesBtn, _btnMovie, _btnBuyProduct;
    [Field] public Label? _priceText2, _priceCount, _movieTxt, _btnInCdTime, _buyPrice, _lockCupTxt, _lockTitle, _lockAtTxt;
    [Field] public UIClickInfoView? _uIClickInfoView;
    [Field] public SceneObject? _spinRedPoit, _movieRedPoint, rewardItem, _gRewardPnl, _gLockPnl, _prizeImgObj;
    [Field] public Transform? _startTransform, _flyTransform;

    public bool _isFreeSpin, _hasSpin;
    public Tween? MovieTimeTweener;
    public Sequence? _SQFlySpin;
    public List<SceneObject> _uIFlyCardList = [];
    public long WatchAdTime;

    public VLIAPManager _iapManager => VLIAPManager.Instance;
    public TansyTools _tansyTools => TansyTools.Instance;
}
