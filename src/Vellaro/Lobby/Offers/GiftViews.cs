using System.Collections;

namespace Vellaro.Match3.Views;

// Offers that differ only in where they come from and what they count as. Where the program doesn't know the offer, the
// script's "Init" returns it.

/// <summary>Offers coins when they run short.</summary>
public class UICoinGiftView : BaseGiftView
{
    private const float SecondsOfCoins = 2f;

    [Field] public SceneObject? _coinParticle;

    protected override string Source => "CoinGiftView";
    protected override bool ClosesAtEnd => true;
    protected override string TimeLeft(TimeSpan left) => TansyTools.Instance.InHours(left);

    public override void Init(bool isPositive) => InitGiftData(isPositive, PopupWindowType.CoinGift, GiftManager.Instance.GetGiftData(-1));

    protected override void OnBought(SPurchaseCommodityResult result, string orderId)
    {
        if (result.userProduct is { } now && HttpService.Instance.LoginResult?.team is { } team)
            SignalBus.OnLogConstant?.Invoke(StatisticsType.Plovers, StatisticsEventType.virtualcurrency_gainforpurchased, new()
            {
                ["amount"] = now.coin - (long)team.coin, ["virtualCurrencyTotal"] = now.coin, ["orderId"] = orderId,
            });
        if (Exists && Object.ActiveInHierarchy)
            StartRoutine(IEShowCoin());
        base.OnBought(result, orderId);
    }

    /// <summary>Lets coins rain for a moment.</summary>
    public IEnumerator IEShowCoin()
    {
        _coinParticle.OrNone()?.SetActive(true);
        yield return Wait.Seconds(SecondsOfCoins);
        _coinParticle.OrNone()?.SetActive(false);
    }
}

/// <summary>The first purchase offered to a player.</summary>
public class UIIceBreakGiftView : BaseGiftView
{
    protected override string Source => "IceBreakGiftView";
    protected override bool ClosesAtEnd => true;
    protected override string TimeLeft(TimeSpan left) => TansyTools.Instance.InHours(left);

    public override void Init(bool isPositive) => InitGiftData(isPositive, PopupWindowType.IceBreakGift, GiftManager.Instance.GetGiftData(-1));

    public override void Close()
    {
        base.Close();
        SignalBus.OnCheckOnfire?.Invoke();
    }
}

/// <summary>Daily, seasonal and event bundles.</summary>
public class UILoginGiftView : BaseGiftView
{
    protected override string Source => "LoginGiftView";
    protected override bool ClosesAtEnd => true;
    public override void SetUp(object? param, bool isPositive) => Init(param, isPositive);
    public override void Init(object? giftData, bool isPositive) => CallLua("initView", isPositive, giftData);
}

/// <summary>The first bundle.</summary>
public class UIBigRGift : BaseGiftView
{
    protected override string Source => "UIBigRGift";
    protected override bool ClosesAtEnd => true;
    public override void SetUp(object? param, bool isPositive) => Init(param, isPositive);
    public override void Init(object? data, bool isPositive) => CallLua("initView", isPositive, data);
}

/// <summary>A skin.</summary>
public class SkinGiftView : BaseGiftView
{
    protected override string Source => "SkinView";
    protected override bool IsPaidOnce => true;
}

/// <summary>The lobby's own first bundle.</summary>
public class UILocalIceGiftView : BaseGiftView
{
    protected override string Source => "UILocalIceGiftView";

    protected override void OnBought(SPurchaseCommodityResult result, string orderId)
    {
        UserGiftLocalManager.Instance.EndLocalIceGift();
        _giftItemData!.endTime = 0;
        base.OnBought(result, orderId);
    }
}

/// <summary>A few of each perk, for ten minutes.</summary>
public partial class UIPerksGiftView : BaseGiftView
{
    protected override string Source => "PerksView";
    protected override int GoodsInFullSize => 8;

    public override void InitGiftData(bool isPositive, PopupWindowType winType, GiftData? gift)
    {
        base.InitGiftData(isPositive, winType, gift);
        GiftType = (int)CommodityType.PerksPkg;
    }

    protected override void OnBought(SPurchaseCommodityResult result, string orderId)
    {
        UserGiftLocalManager.Instance.EndPerksGift();
        _giftItemData!.endTime = 0;
        base.OnBought(result, orderId);
    }
}

/// <summary>Offers the character that has just beaten the player.</summary>
public class TearCardGiftView : BaseGiftView
{
    [Field] public Label? _cardNameTxt;

    protected override string Source => "TearCardGiftView";
    protected override bool IsPaidOnce => true;

    public override void SetUp(object? param, bool isPositive) => Init(param, isPositive);

    /// <summary>The reverse of all other offers; the statistics rely on it.</summary>
    protected override int OpenedBy(bool isPositive) => isPositive ? 1 : 2;

    public override void AddRewardItem(GiftData gift)
    {
        base.AddRewardItem(gift);
        if (gift.gift!.rewardList is [var card, ..])
            ShowName(card);
    }

    // For scripts that set the window up step by step.

    public void InitCardView(BaseCommodity card)
    {
        AddCell(card);
        ShowName(card);
    }

    public void InitGiftView()
    {
        if (_giftItemData != null)
            SetUpButtons();
    }

    public void OnClickBuyPrize() => OnClickBuy();

    private void ShowName(BaseCommodity card) => _cardNameTxt!.Text = TansyTools.Instance.GetLocalizedString($"card.{card.id}");

    protected override void OnBought(SPurchaseCommodityResult result, string orderId)
    {
        _giftItemData!.endTime = 0;
        base.OnBought(result, orderId);
    }
}

/// <summary>Three copies of one character, offered on the character page.</summary>
public class UISelectGiftView : BaseGiftView
{
    private const int MostCopies = 8;
    private const float FanScale = 0.85f;

    [Field] public UIMultipleCardView? cardPrefab;
    [Field] public Label? cardName;

    protected override string Source => "UISelectCardGiftView";
    protected override bool IsPaidOnce => true;

    public override void AddRewardItem(GiftData gift)
    {
        foreach (var good in gift.gift!.rewardList ?? [])
            if (ConfigResourceLoader.Instance.GetCardConfig(good.id) is { } card)
                AddFan(card, good.count);
            else
                AddCell(good);
    }

    /// <summary>For testing: a purchase of six copies.</summary>
    public void Debug() =>
        SendReward(Json.Read<SPurchaseCommodityResult>("{\"productList\":[{\"id\":121,\"count\":6}],\"unReceiveType\":10,\"userProduct\":{\"coin\":5000,\"userProductList\":[]}}")!);

    private void AddFan(CardConfig card, int count)
    {
        var fan = Templates.Instantiate(cardPrefab!, _uIItemParent);
        fan.Object.SetActive(true);
        fan.Init(card, _uIItemParent!.Position, count, false, 1f, false, MostCopies);
        fan.OnClickInfo = (id, copies) => UITipsView.Instance.OrNone()?.showClickInfo_rect(fan.Transform, id, copies);
        fan.Transform.LocalScale = Vector3.One * FanScale;
        PrizeList.Add(fan.Object);
        cardName!.Text = TansyTools.Instance.GetLocalizedString($"card.{card.id}");
    }

    public override void Close()
    {
        SignalBus.OnCloseSelectGift?.Invoke();
        base.Close();
    }
}

/// <summary>A present for returning players. Its script may open and close it by itself.</summary>
public class UIBackGiftView : BaseGiftView
{
    public override void SetUp(object? param, bool isPositive)
    {
        Init(isPositive);
        DoneByScript([isPositive], nameof(Open));
    }

    public override void Open(bool isPositive)
    {
        if (!DoneByScript([isPositive]))
            base.Open(isPositive);
    }

    public override void Close()
    {
        if (!DoneByScript())
            base.Close();
    }

    public override bool MobileBackDismiss() => DoneByScript() || base.MobileBackDismiss();
}

// Bundles side by side, shown by their script.

/// <summary>A small and a big bundle. The script sets their parts once it has made them.</summary>
public class UIDoubleGift : PopupWindow
{
    [Field] public UIMultipleCardView? MultipleCardViewPrefab;
    [Field] public Button? _close;
    [Field] public Label? _upTime;

    public Transform? ui_smallPanel, ui_bigPanel;
    public Label? _smallPrice, _bigPrice, _smallSafe, _bigSafe;
    public Button? _smallBuy, _bigBuy;
    public int[] GoodId = new int[2];
    public string[] ProductID = new string[2];

    // Free for scripts to use.
    public List<int> gordCardList = [];
    public Tween? _timeTrick;
    public IEnumerator? Timing;
}

public class UISuperSaleView : PopupWindow;
public class UILocalSelectGiftView : PopupWindow;
