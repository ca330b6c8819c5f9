namespace Vellaro.Match3.Views;

/// <summary>What all offers have, under the names that the scripts of single windows know.</summary>
public partial class BaseGiftView
{
    public GiftData? _giftActivity { get => _giftItemData; set => _giftItemData = value; }
    public GiftData? _loginGiftActivity { get => _giftItemData; set => _giftItemData = value; }
    public GiftData? _giftActivityData { get => _giftItemData; set => _giftItemData = value; }

    public Tween? _LgGiftTimeDown { get => _giftTimeDown; set => _giftTimeDown = value; }
    public Tween? _timeTrick { get => _giftTimeDown; set => _giftTimeDown = value; }

    public Label? _uITimeDownText => _uIEndTimeTxt;
    public Label? _uILoginGiftTimeDownText => _uIEndTimeTxt;
    public Label? _endTimeTxt => _uIEndTimeTxt;
    public Label? _uILoginGiftBuyLimitText => _uIBuyLimitText;
    public Label? _uILoginGiftBuyPriceText => _uIBuyPriceText;
    public Label? _priceTxt => _uIBuyPriceText;
    public ClipPlayer? sAnim => _sAnim;

    public RewardItemView? _uIGiftPrizeItemView => _uIItemPrefabView;
    public RewardItemView? _uILoginGiftPrizeItemView => _uIItemPrefabView;
    public RewardItemView? _uILoginGiftCardItemView => _uICardItemView;
    public RewardItemView? _cardView => _uICardItemView;

    public UIPropPrizeView? _uiPropPrize => _uIItemPrefabView.OrNone()?._perksItemPre;

    public Transform? _uIItemPrizeParent => _uIItemParent;
    public Transform? _uIGiftCardParent => _uIItemParent;
    public Transform? _uIGiftPrizeParent => _uIItemParent;
    public Transform? _uILoginGiftCardParent => _uIItemParent;
    public Transform? _uILoginGiftPrizeParent => _uIItemParent;
    public Transform? parentPnl => _uIItemParent;

    // For scripts that let the goods fly by themselves.
    [Field] public Transform? _startTranfore, _endTranfore;
    [Field] public SceneObject? _flyCoinPrefan, _prizeImgObj;
    public List<SceneObject> _flyCoinList = [];
    public List<Commodity> itemsPrizes = [];
    public Sequence? _flyPrizeSequence;
}
