/*
 * Holds what shop offers share: price and availability, the choice of button, the check of coins,
 * the display of goods and the booking of totals. A subclass sets `ShopCommodity` first, since the
 * refreshes and `Buy` read it, and calls `Listen` so that clicks reach `Buy`. That switches the
 * mask on and raises `OnClickBuy`; the handler later calls `BuySuccess`, where the subclass can
 * use `Book`. `EndPurchase` switches the mask off and raises `OnfinishBuy`.
 */
namespace Vellaro.Match3.Views;

/// <summary>A shop offer: its price, how often it can still be bought, and its items, which fly out once they are bought.
/// The purchase itself is up to the script: `OnClickBuy` requests it, `BuySuccess` delivers the result.</summary>
public class UIShopProductBaseView : Component
{
    private const float SecondsToRead = 3f;
    private const int MostCopies = 8;

    [Field] public SceneObject? MultipleCardViewPrefab;
    [Field] public Image? NotCardImg;
    [Field] public Label? AvailableText;
    [Field] public SetLocalizedStringKey? titleLocalize;
    [Field] public Label? _titleText;
    [Field] public Button? BuyBtn;
    [Field] public Label? PriceText;
    [Field] public SceneObject? PurchasedImg;
    [Field] public SceneObject? _cardViewPrefab;
    [Field] public SceneObject? MaskBuyBtn;
    [Field] public SceneObject? _uiBuyItemCoins;

    public ShopCommodity? ShopCommodity;
    public Action? OnClickBuy;
    public Action? OnSpinBuySuccess;
    public Action? OnfinishBuy;

    /// <summary>Goods fly in this layer, above everything else.</summary>
    public Transform? FlyTransform => Scenes.FindByName(FlyingGoods.Layer)?.Transform;

    // The character that flew last, and the flight.
    public CardConfig? _flyCardConfig;
    public Sequence? FlyCardSequence;

    public virtual void Init(ShopCommodity shopCommodity) { }
    public virtual void RefreshBuyBtn() { }
    public virtual void BuySuccess(SPurchaseCommodityResult result) { }
    public virtual void FinishOpenBox(List<Commodity> commodities) { }
    public virtual void SetLockTitle(int idx) { }
    public virtual void Close() => Object.SetActive(false);

    public virtual void AddBuyCount()
    {
        // The count kept here decides whether the offer is sold out, so the text and the buttons
        // are both refreshed: with a limit of 3, going from 2 to 3 hides the buttons.
        ShopCommodity!.buyCount++;
        RefreshAvailableText();
        RefreshBuyBtn();
    }

    public void RefreshAvailableText()
    {
        if (AvailableText.Alive() && ShopCommodity is { } offer)
            AvailableText.Text = TansyTools.Instance.Say("win.gift.dialy.deal.available", offer.limit - offer.buyCount, offer.limit);
    }

    public void RefreshPriceText(Label? text = null)
    {
        // Without an argument the view's own label is written. A missing offer counts as price 0,
        // which reads as free.
        var (label, price) = (text ?? PriceText, ShopCommodity?.money ?? 0);
        if (label.Alive())
            label.Text = price > 0 ? price.ToString() : TansyTools.Instance.GetLocalizedString("win.buy.card.free");
        if (price <= 0)
            _uiBuyItemCoins.OrNone()?.SetActive(false);
    }

    /// <summary>Offers that can be bought several times use the button that shows how many are left. Sold-out offers show
    /// neither.</summary>
    protected void RefreshBuyBtn(Button? once, Button? often)
    {
        // A limit of 0 or less means no limit, so such an offer never sells out and uses `once`.
        // With a limit of 3, `often` shows up to a count of 2; at 3 both buttons give way to
        // `PurchasedImg`. If there is no `often`, `once` serves for any limit.
        var (isOften, isLeft) = (often.Alive() && ShopCommodity!.limit > 1, ShopCommodity!.limit <= 0 || ShopCommodity.buyCount < ShopCommodity.limit);
        often.OrNone()?.Object.SetActive(isOften && isLeft);
        once.OrNone()?.Object.SetActive(!isOften && isLeft);
        PurchasedImg.OrNone()?.SetActive(!isLeft);
    }

    protected void Listen(Button? button, bool hasSound)
    {
        if (!button.Alive())
            return;
        // A view can be filled more than once. If the old listener stayed, one click would buy
        // twice.
        button.RemoveAllListeners();
        button.Clicked += () =>
        {
            if (hasSound)
                SignalBus.OnPlayAudio?.Invoke("AL_Normal_Click");
            Buy();
        };
    }

    protected virtual void Buy()
    {
        // Coins equal to the price are enough. With too few, the method returns before the mask
        // goes on, as no purchase would follow to take it off.
        if (HttpService.Instance.LoginResult?.team?.coin < ShopCommodity!.money)
        {
            MainPageController.Instance?.UILoadingView?.OpenPromp(TansyTools.Instance.GetLocalizedString("prop.buy.no.Epic.cn"), SecondsToRead);
            return;
        }
        // Stays on while the purchase runs, so each path that follows has to reach `EndPurchase`.
        MaskBuyBtn.OrNone()?.SetActive(true);
        OnClickBuy?.Invoke();
    }

    protected void EndPurchase()
    {
        MaskBuyBtn.OrNone()?.SetActive(false);
        OnfinishBuy?.Invoke();
    }

    /// <summary>Shows a character as a fan of cards in place of the picture, anything else by picture. `showInfo` gets id and
    /// count.</summary>
    protected UIMultipleCardView? ShowGood(Commodity good, Image slot, float tipScale, Action<int, int> showInfo)
    {
        // The result is null for anything but a character, and also for a character whose prefab,
        // view or config is missing. The slot's picture is hidden for characters in either case.
        var isCard = Match3Util.GetIdType(good.id) == IdType.Card;
        slot.Object.SetActive(!isCard);
        if (isCard)
        {
            // The fan is created under this view, not under the slot, so it is given the slot's
            // place in the world.
            var fan = MultipleCardViewPrefab.Alive() ? Templates.Instantiate(MultipleCardViewPrefab, Transform).GetComponent<UIMultipleCardView>() : null;
            if (fan == null || ConfigResourceLoader.Instance.GetCardConfig(good.id) is not { } card)
                return null;
            fan.Object.SetActive(true);
            fan.Init(card, slot.Transform.Position, good.count, true, tipScale, false, MostCopies);
            fan.OnClickInfo = (id, count) => showInfo(id, count);
            return fan;
        }
        var button = slot.GetComponent<Button>();
        // The old click goes at once, but the new one comes only with the loaded picture. Until
        // then a reused slot doesn't open the info of the good it showed before.
        button?.RemoveAllListeners();
        if (ConfigResourceLoader.Instance.GetIdConfig(good.id)?.IconOf(good.count) is { } icon)
            ConfigResourceLoader.Instance.LoadAssetAsync(slot.Object, AssetType.ConfigImage, icon, sprite =>
            {
                slot.Sprite = sprite;
                if (button != null)
                    button.Clicked += () => showInfo(good.id, 0);
            });
        return null;
    }

    /// <summary>Applies the player's new totals.</summary>
    protected static void Book(SPurchaseCommodityResult result)
    {
        var info = HttpService.Instance.InitInfo!;
        // Without the flag, the fire time already stored stays.
        if (result.hasFire)
            info.fireTime = result.fireTime;
        // Cards and spins are passed on as signals, while the fire count is written straight into
        // `InitInfo`. Other kinds are skipped, and a missing list books nothing.
        foreach (var held in result.userProduct?.userProductList ?? [])
            switch (Match3Util.GetIdType(held.id))
            {
                case IdType.Card:
                    SignalBus.OnCommodityFromServer?.Invoke(new CardCommodity { id = held.id, count = held.count });
                    break;
                case IdType.Spin:
                    SignalBus.OnSpinFromServer?.Invoke(false, held.count, SpinType.NormalSpin, null!, null!);
                    break;
                case IdType.SuperSpin:
                    SignalBus.OnSpinFromServer?.Invoke(false, held.count, SpinType.SuperSpin, null!, null!);
                    break;
                case IdType.Firecount:
                    info.fireCount = held.count;
                    break;
            }
    }
}
