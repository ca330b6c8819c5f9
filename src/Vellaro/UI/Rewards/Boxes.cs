namespace Vellaro.Match3.Views;

// Opening boxes: the objects that their scripts work with.

public class UIOpenBoxView : MonoBase
{
    public enum OpenPrizeType { None, Box, Card, Stickers, PropBox }

    [Field] public MonoBase? _openStrickBoxView, _openPropBoxView;
    [Field] public UIOpenCardView? _openCardBoxView;
    [Field] public Image? _MaskBtnImage;

    public List<Commodity>? _boxList, _prizeList;
    public CommodityType _openType;
    public OpenPrizeType _openPrizeType;
    public bool _isCompensate;
    public string OpenBoxReceiveId = "";
}

public class UIOpenCardView : Component
{
    public const string _boxIdleSpinFromt = "twistedEgg{0}_idle", _boxOpenSpinFromt = "twistedEgg{0}_open";

    [Field] public Button? _openBoxBtn, _collectBtn, _watchBtn;
    [Field] public Figure? BoxSpine;
    [Field] public SceneObject? BoxGameobject, _cardViewPrefab, _cardListPrefab, CollectParticle;
    [Field] public Transform? CardParent, _endTrans;
    [Field] public Image? _MaskBtnImage;
    [Field] public UIOpenCard? uIOpenCard, uiOneCard;
    [Field] public Label? _watchCountText;
    [Field] public CanvasGroup? _canvasGroup;

    public string? _boxIdleSpin, _boxOpenSpin, _receiveId;
    public int _watchCount, _nowBoxId, _boxCount;
    public List<UIOpenCard>? _uiCardList;
    public List<SceneObject>? _flyImageList;
    public UIOpenBoxView.OpenPrizeType _openPrizeType;
    public CommodityType _openType;
    public Commodity? nowBox;
    public Tween? _cardFly, _cardListFly;
    public List<Commodity> _bigBoxPrizeList = [];
    public Action? OnOpendCardBox, OnCardClickCollect;
}

public class UIOpenPorpBoxView : MonoBase
{
    [Field] public Button? _clickButton, _collectBtn, _replaceBtn;
    [Field] public ClipPlayer? _uIPropBoxAnim;
    [Field] public SceneObject? _uIPropsItemPrefab;
    [Field] public Transform? _cardListParent;
    [Field] public Image? _MaskBtnImage;
    [Field] public Label? _watchCountText;

    public CommodityType _openType;
    public Tween? _cardListFly;
    public Action? OnPropClickCollect, OnCollectSuccess;
    public int _watchCount;
    public List<Commodity> _requestPrizeList = [];
    public List<SceneObject> UIPropsItemList = [];
}

public class UIOpenCard : MonoBase
{
    [Field] public Image? _cardBg, _cardOut, _cardperson;
    [Field] public ClipPlayer? _cardAnim, _Anim;
    [Field] public Transform? _mokeyRotParent, _effectParent;
    [Field] public SceneObject? _uiMokeyEffect, _uIGoldEffect, _uILegendEffect, _uIDiamEffect;
    [Field] public MonoBase? _uIArtCardStarView;

    public CardConfig? _cardConfig;
    public Action? OnOpenBlindCard;
    public List<SceneObject>? _effectObjs;
}

public class UIOpenStrickBoxView : MonoBase
{
    public enum OpenPrizeType { None, Box, Card, Stickers }

    [Field] public Image? _maskBtnImage, _animaskImage, _stickersBookImage;
    [Field] public Label? _stickerstitle, _uIStickersProgPrizeText;
    [Field] public Button? _collectstickersBtn;
    [Field] public MonoBase? _uIStickersProg;
    [Field] public SceneObject? _uIStickersProgPrize, _cardPrizeItem, uIStrickerPrizePrefab, _flyCoinPrefan;
    [Field] public Transform? _cardPrizeItemParent, _strickersTrans, _endTranfore, _startTranfore;

    public List<SceneObject>? _uiCardList, uIStrickerPrizes, flyCoinList, _flyImageList;
    public List<Transform>? ItemTrans;
    public SceneObject? _lastItem;
    public Sequence? FlyCoinSequence, FlyCardSequence, FlyImageSequence;
    public Tween? _cardFly, _cardListFly;
    public List<Commodity>? _boxList;
    public int _newCompensation, _exceedVal, _lastPosIndex, _nowBoxId;
    public Action? OnOpendBox;
    public bool FirstStrick;
    public OpenPrizeType _openPrizeType;
    public CommodityType _openType;

    public void SetBookCompensation_compensationCount(int compensationCount) => GetBookCompensation().compensationCount = compensationCount;

    public void SetBookCompensation(int compensationCount, int compensationGoal, List<BaseCommodity> rewardList)
    {
        var book = GetBookCompensation();
        (book.compensationCount, book.compensationGoal, book.rewardList) = (compensationCount, compensationGoal, rewardList);
    }

    public BookCompensation GetBookCompensation() => HttpService.Instance.InitInfo!.compensation ??= new();
    public List<StickersCommodity> GetStickers() => HttpService.Instance.InitInfo!.stickers ??= [];
}
