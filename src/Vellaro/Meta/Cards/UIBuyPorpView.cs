/*
 * Runs the popup that sells one perk for coins. ShowIten opens it and builds two UIBuyPropsItem
 * rows from a template; a press in a row comes back through its callbacks, either to buyprop,
 * which asks the server, or to NoCoin. The new balance and perk counts in the reply go out on
 * SignalBus, after which the popup closes and destroys its rows. The coin label has a value of its
 * own, which FadeChangeCoin moves towards the real balance.
 */
namespace Vellaro.Match3.Views;

/// Sells a perk in packs of two sizes.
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

    /// More coins are wanted; true when they were missing for a pack.
    public Action<bool>? OnCoinPay;

    /// <summary>
    /// What the label shows at this moment, even halfway through a count. The next count starts
    /// from here, so the number does not jump.
    /// </summary>
    private long _shownCoins;

    /// <summary>
    /// Read afresh at each use; 0 while there is no login data.
    /// </summary>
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
        // The number of pictures drawn in each row, not the size of the pack, which GetData writes
        // as text.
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
        _coinTweener?.Kill();
        var (from, to) = (_shownCoins, Coins);
        // The label goes from the shown to the real number in proportion to the share: from 100 to
        // 250, a share of 0.5 gives 100 + 75 = 175. Rounding keeps it whole at each step.
        _coinTweener = Tween.Run(SecondsToCount, share => ShowCoins(from + (long)Math.Round((to - from) * (double)share))).BindTo(Object);
    }

    public void NoCoin() => OnCoinPay?.Invoke(true);

    public void buyprop(int cardid, CommodityType commodityType)
    {
        // Covers the popup until an answer comes. Both the success and the failure callback have
        // to take it away, or the player would be stuck behind it.
        UILoadingView.instance.OrNone()?.OpenWait();
        HttpService.Instance.RequestBuyProduct(new() { type = commodityType, id = cardid }, reply =>
        {
            UILoadingView.instance.OrNone()?.CloseWait();
            if (reply?.userProduct is { } held)
            {
                // A coin value of -1 is not passed on as a balance; the perk counts below are
                // handed on regardless.
                if (held.coin != -1)
                    SignalBus.OnCoinFromServer?.Invoke(held.coin);
                foreach (var perk in held.userProductList ?? [])
                    SignalBus.OnRefreshPerksFromServer?.Invoke(new BaseCommodity { id = perk.id, count = perk.count });
            }
            // The popup may have been destroyed while the request was under way. The signals above
            // and OnBuySuccess do not depend on it and go out in either case.
            if (this.Alive())
                Close();
            OnBuySuccess?.Invoke();
        }, (_, _) => UILoadingView.instance.OrNone()?.CloseWait());
    }

    public override void Close()
    {
        SignalBus.OnCoinFadeChanged -= FadeChangeCoin;
        uIBuyPropsItems.ForEach(row => EngineObject.Destroy(row.OrNone()?.Object));
        // The list outlives the rows, so it has to be emptied or it would keep references to
        // destroyed objects.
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
        // Covers a popup that is destroyed without being closed, since the bus would go on calling
        // it. After Close this does nothing, as removing an absent handler has no effect.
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

/// One pack, with some of what is in it.
public class UIBuyPropsItem : MonoBase
{
    [Field] public UIPropsItem? _UIPropsItem;
    [Field] public SceneObject? _propTopLeft, _countTextPanel;
    [Field] public Label? _propName, _propPrice, _countText;
    [Field] public Button? _BuyButton;
    [Field] public Transform? Transforma;
    [Field] public float _maxDegree = 30f, _minDegree = 7f, _distance = 1.2f;
    [Field] public int _maxCount = 8;
    [Field] public Vector2 _cardCountPos = new(50f, 61f);

    public int CardCount, _selfPrize;
    public Action<int, CommodityType>? OnbuyProp;
    public Action? OnNoCoin;
    public CommodityType CommodityType;

    public void GetData(PropConfig propConfig, int cardCount, int index)
    {
        (CommodityType, var count, _selfPrize) = index == 0
            ? (CommodityType.Five_item, propConfig.item1_count, propConfig.item1_price)
            : (CommodityType.Twenty_item, propConfig.item2_count, propConfig.item2_price);
        // Balance and price are compared at the press, as the balance can change while the row is
        // open. A balance equal to the price is enough. Without login data the comparison with
        // null is false, so the press goes on to OnbuyProp.
        UIExpView.OnClick(_BuyButton, () =>
        {
            if (HttpService.Instance.LoginResult?.team?.coin < _selfPrize)
                OnNoCoin?.Invoke();
            else
                OnbuyProp?.Invoke(propConfig.id, CommodityType);
        });
        _propTopLeft.OrNone()?.SetActive(index == 1);
        Write(_countText, $"{count}");
        Write(_propPrice, $"{_selfPrize}");
        Write(_propName, TansyTools.Instance.GetLocalizedString(ConfigResourceLoader.Instance.GetIdConfig(propConfig.id)?.localizeKey ?? ""));
        Init(propConfig, cardCount);
    }

    /// The cards stand in a line, closer together towards its ends.
    public void Init(PropConfig propConfig, int cardCount)
    {
        CardCount = cardCount;
        _countTextPanel.OrNone()?.SetActive(cardCount > 1);
        if (!_UIPropsItem.Alive() || !Transforma.Alive())
            return;
        // At least one card is drawn, even for a count of 0, and at most _maxCount.
        var count = Math.Clamp(cardCount, 1, _maxCount);
        // The step shrinks when the cards would spread beyond _maxDegree. With the default values,
        // 5 cards keep 7 degrees, since 30 / 4 = 7.5 is more, while 8 cards get 30 / 7, about 4.3.
        // A single card has no gap, and the check avoids dividing by zero.
        var step = count > 1 ? MathF.Min(_minDegree, _maxDegree / (count - 1)) : 0f;
        UIPropsItem? last = null;
        for (var i = 0; i < count; i++)
        {
            last = Templates.Instantiate(_UIPropsItem.Object, Transform).GetComponent<UIPropsItem>()!;
            // Spreads the angles evenly around 0: 5 cards at 7 degrees stand at 14, 7, 0, -7 and
            // -14.
            var degrees = (count - 1) * step / 2f - i * step;
            // The sine turns the angle into a shift along x only. With a distance of 1.2, 14
            // degrees gives about -0.29 and -14 gives +0.29, so the cards run towards greater x
            // and the middle one stands on Transforma.
            last.Transform.Position = Transforma.Position - new Vector3(_distance * MathF.Sin(degrees * MathF.PI / 180f), 0f, 0f);
            last.Object.SetActive(true);
            last.Init();
            // A count of 0 keeps the number off each card, as the row shows it once for the pack.
            last.Init(propConfig, 0);
        }
        if (cardCount <= 1 || _countTextPanel.OrNone()?.Rect is not { } panel)
            return;
        // Hangs on the last card, which exists because at least one is drawn. The position is set
        // afterwards, since it is measured from the new parent.
        panel.SetParent(last!.Transform);
        panel.AnchoredPosition = _cardCountPos;
    }

    private static void Write(Label? label, string text)
    {
        if (label.Alive())
            label.Text = text;
    }
}

/// <summary>
/// One card of a perk, with a back that tells free from paid. Its number image appears only for a
/// paid perk with a count other than 0, though the text is written in each case.
/// </summary>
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
        var isFree = Match3Util.IsFreePerks(cardConfig.id);
        // Waits for the icon with the image's own object as the owner of the load. A config
        // without an icon asks for an empty name.
        if (_roleImg.Alive())
            ConfigResourceLoader.Instance.LoadAssetAsync(_roleImg.Object, AssetType.ConfigImage, cardConfig.icon ?? "", icon => _roleImg.Sprite = icon);
        _PropCountImg.OrNone()?.SetActive(Count != 0 && !isFree);
        if (_PropCounttext.Alive())
            _PropCounttext.Text = $"{Count}";
        if (_backImg.Alive())
            _backImg.Sprite = isFree ? _freeBackground : _payBackground;
    }
}
