/*
 * Opens a window with two packs of a perk, requests the chosen one from the server and passes the
 * new totals on as signals. `Init` wires the buttons and subscribes to coin changes; `ShowIten`
 * opens the window and creates a row per pack, whose callbacks lead to `buyprop` or `NoCoin`. A
 * successful reply closes the window, and `Close` unsubscribes and destroys the rows.
 * `UIPropsItem` draws a single card, several of which make up a row.
 */
namespace Vellaro.Match3.Views;

/// <summary>Shows a perk in packs of two sizes, and the player's coins. It can sell them itself, but the lobby's script leads: see
/// Game/UI/Shop/BuyPerk.</summary>
public class UIBuyPorpView : MonoBase
{
    private const float SecondsToCount = 0.5f;

    [Field] public UIBuyPropsItem? _uIBuyPropsItem;
    [Field] public Transform? _propbuyParent;
    [Field] public Button? _closeBtn, _addCoinBtn;
    [Field] public Label? _coinText;

    public Tween? _coinTweener;
    public List<UIBuyPropsItem> uIBuyPropsItems = [];
    public Action? OnBuySuccess, OnCloseBuyProp;

    /// <summary>The player wants more coins; true if there were too few for a pack.</summary>
    public Action<bool>? OnCoinPay;

    /// <summary>
    /// The amount on screen, which lags behind `Coins` while the label is counting.
    /// </summary>
    private long _shownCoins;

    private static long Coins => HttpService.Instance.LoginResult?.team?.coin ?? 0;

    public override void Init()
    {
        ShowCoins(Coins);
        SignalBus.OnCoinFadeChanged += FadeChangeCoin;
        UIExpView.OnClick(_addCoinBtn, () => OnCoinPay?.Invoke(false));
        UIExpView.OnClick(_closeBtn, Close);
    }

    public override void Open()
    {
        SignalBus.OnPlayAudio?.Invoke("AL_switch");
        ShowCoins(Coins);
        base.Open();
    }

    public void ShowIten(PropConfig propConfig)
    {
        // The number of cards drawn in each row, not the number of perks sold, which `GetData`
        // picks by `pack`.
        const int cards = 5;
        Open();
        for (var pack = 0; pack < 2 && _uIBuyPropsItem.Alive(); pack++)
        {
            var row = Templates.Instantiate(_uIBuyPropsItem.Object, _propbuyParent).GetComponent<UIBuyPropsItem>()!;
            row.Object.SetActive(true);
            (row.OnbuyProp, row.OnNoCoin) = (buyprop, NoCoin);
            row.GetData(propConfig, cards, pack);
            uIBuyPropsItems.Add(row);
        }
        AddPopupOpenedRecord();
    }

    public void FadeChangeCoin()
    {
        // The old count has to stop first, or both would write the label. The new one goes on from
        // the number on screen: if a count from 100 to 200 is stopped at 150 by a new total of
        // 300, it runs from 150 to 300.
        _coinTweener?.Kill();
        var (from, to) = (_shownCoins, Coins);
        _coinTweener = Tween.Run(SecondsToCount, share => ShowCoins(from + (long)Math.Round((to - from) * (double)share))).BindTo(Object);
    }

    public void NoCoin() => OnCoinPay?.Invoke(true);

    public void buyprop(int cardid, CommodityType commodityType)
    {
        UILoadingView.instance.OrNone()?.OpenWait();
        HttpService.Instance.RequestBuyProduct(new() { type = commodityType, id = cardid }, reply =>
        {
            UILoadingView.instance.OrNone()?.CloseWait();
            if (reply?.userProduct is { } held)
            {
                // A total of -1 is not passed on, so the last known amount stays.
                if (held.coin != -1)
                    SignalBus.OnCoinFromServer?.Invoke(held.coin);
                foreach (var perk in held.userProductList ?? [])
                    SignalBus.OnRefreshPerksFromServer?.Invoke(new BaseCommodity { id = perk.id, count = perk.count });
            }
            // The view may be gone by the time the reply comes. The totals and `OnBuySuccess`
            // don't depend on it, so they go ahead either way.
            if (this.Alive())
                Close();
            OnBuySuccess?.Invoke();
        }, (code, _) =>
        {
            // A failure leaves the window open, so the player can try again.
            UILoadingView.instance.OrNone()?.CloseWait();
            ErrorCodeManager.Instance.Tell(code);
        });
    }

    public override void Close()
    {
        SignalBus.OnCoinFadeChanged -= FadeChangeCoin;
        uIBuyPropsItems.ForEach(row => EngineObject.Destroy(row.OrNone()?.Object));
        uIBuyPropsItems.Clear();
        OnCloseBuyProp?.Invoke();
        base.Close();
    }

    public override bool MobileBackDismiss()
    {
        Close();
        return true;
    }

    protected override void OnDestroyed()
    {
        // Covers a view destroyed without `Close`, which the signal would otherwise go on calling.
        // Removing a handler that is already gone does nothing.
        SignalBus.OnCoinFadeChanged -= FadeChangeCoin;
        base.OnDestroyed();
    }

    private void ShowCoins(long coins)
    {
        _shownCoins = coins;
        if (_coinText.Alive())
            _coinText.Text = $"{coins}";
    }
}

public class UIPropsItem : MonoBase
{
    [Field] public SceneObject? _PropCountImg;
    [Field] public Label? _PropCounttext;
    [Field] public Image? _backImg, _roleImg;
    [Field] public Sprite? _payBackground, _freeBackground;

    public PropConfig? PropsConfig;

    public void Init(PropConfig cardConfig, int Count)
    {
        PropsConfig = cardConfig;
        // The price of the first pack alone decides this; a free perk never shows its count.
        var isFree = cardConfig.item1_price == 0;
        if (_roleImg.Alive())
            ConfigResourceLoader.Instance.LoadAssetAsync(_roleImg.Object, AssetType.ConfigImage, cardConfig.icon ?? "", icon => _roleImg.Sprite = icon);
        _PropCountImg.OrNone()?.SetActive(Count != 0 && !isFree);
        if (_PropCounttext.Alive())
            _PropCounttext.Text = $"{Count}";
        if (_backImg.Alive())
            _backImg.Sprite = isFree ? _freeBackground : _payBackground;
    }
}
