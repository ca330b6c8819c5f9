/*
 * Shows an offer in a few slots and lets the goods fly off once they are bought. `Init` fills the
 * slots and leads both buttons to `Buy`; the caller then delivers the result to `BuySuccess`, or
 * the contents of a box to `FinishOpenBox`. Both start `Fly`, which puts all goods into one
 * sequence, and `FinishCardFly` clears them away and reports the end. `_hasSpin` is reset in
 * `Buy`, set in `Fly` and read at the end, to report spins as well.
 */
namespace Vellaro.Match3.Views;

// No template uses this, but scripts may.

/// <summary>An offer of up to three items.</summary>
public class UIShopMultipleView : UIShopProductBaseView
{
    private const float InfoY = 130f, TipScale = 1.8f;
    private static readonly Vector2 _away = new(-350f, 1500f), _spinAway = new(-450f, 1000f);

    private readonly FlyingGoods _flying = new();

    [Field] public List<Image> _notCardImgs = [];
    [Field] public List<Label> _notCardCount = [];
    [Field] public Button? _buyTimesBtn;
    [Field] public Label? _priceText2;
    [Field] public UIClickInfoView? _uIClickInfoView;

    public SPurchaseCommodityResult? _sPurchaseCommodityResult;
    public bool _hasSpin;

    // What is flying, and its flight.
    public List<Commodity> Commods = [];
    public List<SceneObject> uIFlyCardList => _flying.All;
    /// <summary>
    /// This, `FlySpin` and the base's `FlyCardSequence` are one and the same sequence, so setting
    /// one replaces them all.
    /// </summary>
    public Sequence? FlyCoinSequence { get => FlyCardSequence; set => FlyCardSequence = value; }
    public Sequence? FlySpin { get => FlyCardSequence; set => FlyCardSequence = value; }

    public override void Init(ShopCommodity shopCommodity)
    {
        base.Init(shopCommodity);
        // Has to come before the refreshes, which read the price and the limit from it; the base
        // method is empty.
        ShopCommodity = shopCommodity;
        _notCardCount.ForEach(count => count.Object.SetActive(false));
        MaskBuyBtn.OrNone()?.SetActive(false);
        RefreshBuyBtn();
        RefreshPriceText();
        RefreshPriceText(_priceText2);
        // Goods beyond the last slot are not shown: with three slots, a fourth is left out here,
        // though it still flies later.
        foreach (var (i, good) in (shopCommodity.productList ?? []).Take(_notCardImgs.Count).Index())
        {
            var slot = _notCardImgs[i];
            var fan = ShowGood(good, slot, TipScale, (id, count) => ShowInfo(slot, id, count));
            // A fan has already been given the count by `ShowGood`. The label is for goods without
            // one, and only from two up.
            if (fan != null)
                fan.Transform.LocalScale = slot.Transform.LocalScale;
            else if (good.count > 1 && i < _notCardCount.Count)
            {
                _notCardCount[i].Object.SetActive(true);
                _notCardCount[i].Text = $"X{good.count}";
            }
        }
        Listen(BuyBtn, true);
        Listen(_buyTimesBtn, false);
    }

    public override void RefreshBuyBtn()
    {
        RefreshBuyBtn(BuyBtn, _buyTimesBtn);
        RefreshAvailableText();
    }

    public override void BuySuccess(SPurchaseCommodityResult result)
    {
        RefreshBuyBtn();
        _sPurchaseCommodityResult = result;
        // The totals are booked before the flight, so they don't depend on the animation running
        // to its end.
        Book(result);
        Fly(result.productList ?? [], 0.6, 0.6);
    }

    public override void FinishOpenBox(List<Commodity> commodities)
    {
        RefreshBuyBtn();
        Fly(commodities, 1.0, 0.8);
    }

    protected override void Buy()
    {
        // `Fly` sets the flag but never clears it. Without this, a purchase of cards alone would
        // report a spin if the one before had any.
        _hasSpin = false;
        base.Buy();
    }

    private void ShowInfo(Image slot, int id, int count)
    {
        if (!_uIClickInfoView.Alive())
            return;
        _uIClickInfoView.Rect!.AnchoredPosition = new Vector2(slot.Rect!.AnchoredPosition.X, InfoY);
        _uIClickInfoView.showClickInfo(id, count);
    }

    /// <summary>Items beyond the last slot start from that slot. The end is reported once, after the last item has arrived.</summary>
    private void Fly(List<Commodity> goods, double secondsToMove, double secondsToShrink)
    {
        Commods = goods;
        // Without slots there is nowhere to start from, and the index below would be -1. The
        // purchase still has to end, or the mask would stay on the button.
        if (_notCardImgs.Count == 0)
        {
            EndPurchase();
            return;
        }
        var flight = FlyCardSequence = Sequence.Create();
        foreach (var (i, good) in goods.Index())
        {
            var slot = _notCardImgs[Math.Min(i, _notCardImgs.Count - 1)].Transform;
            switch (Match3Util.GetIdType(good.id))
            {
                case IdType.Card:
                    _flyCardConfig = ConfigResourceLoader.Instance.GetCardConfig(good.id);
                    // A count of 3 sends three cards. They are inserted at fixed times, not one
                    // after another, so all of them leave together at 0.5 seconds.
                    for (var copy = 0; copy < good.count; copy++)
                        if (_flying.Card(_cardViewPrefab, good.id, slot) is { } card)
                            flight.Insert(0, card.AnchorTo(FlyingGoods.Near(card, 30), 0.1)).Insert(0.5, card.AnchorTo(_away, secondsToMove))
                                .Insert(0.5, card.ScaleTo(0f, secondsToShrink));
                    break;
                case var kind and (IdType.Spin or IdType.SuperSpin or IdType.Firecount):
                    // Fire counts fly like spins, but don't lead to `OnSpinBuySuccess`.
                    _hasSpin |= kind != IdType.Firecount;
                    if (_flying.Copy(NotCardImg.OrNone()?.Object, slot) is { } spin)
                        flight.Insert(0, spin.ScaleTo(1.5f, 0.2)).Insert(0.5, spin.AnchorTo(_spinAway, 0.4)).Insert(0.5, spin.ScaleTo(0f, 0.4));
                    break;
            }
        }
        flight.OnComplete(FinishCardFly).BindTo(Object);
    }

    private void FinishCardFly()
    {
        _flying.Clear();
        EndPurchase();
        if (_hasSpin)
            OnSpinBuySuccess?.Invoke();
    }
}
