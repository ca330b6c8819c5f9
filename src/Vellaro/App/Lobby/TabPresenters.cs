namespace Vellaro.Match3.Presenters;

// The lobby's pages. What they do is written in their scripts; here are the objects that these work with, and the calls that
// native code makes.

public class UIHomePagePresenter : MonoBase
{
    [Field] public MonoBase? _uICupProgressView;
    [Field] public MonoBase? UIOnfire;

    public override void Init() => CallLua("Init");

    public LuaTable? GetCupProgressView()
    {
        var script = _uICupProgressView.OrNone()?.GetComponent<LuaObjectBehaviour>();
        script?.InitBinder();
        return script?.Table;
    }
}

public class UIShopPagePresenter : MonoBase
{
    [Field] public Label? _timeLeftText;
    [Field] public SceneObject? _facebookCoin;
    [Field] public SceneObject? _shopSinglePrefab;
    [Field] public SceneObject? _shopBlindboxPrefab;
    [Field] public SceneObject? _shopMultiplePrefab;
    [Field] public SceneObject? _shopNewBlindBoxPrefab;
    [Field] public Transform? _singleParent;
    [Field] public Transform? _itemParent;
    [Field] public Transform? _tetilOne;
    [Field] public ScrollView? _uIShopregion;
    [Field] public SceneObject? _uIShopMask;
    [Field] public Button? _btnFacebook;
    [Field] public Button? _btnNoCoinsFacebook;
    [Field] public SceneObject? shopIteam;
    [Field] public SceneObject? _coinObj;
    [Field] public SceneObject? _onfireGift;
    [Field] public SceneObject? _perksGift;
    [Field] public SceneObject? _topUI;
    [Field] public SceneObject? _seasonItem;
    [Field] public SceneObject? _coinItems;
    [Field] public SceneObject? _spinMovieItem;
    [Field] public MonoBase? uIShopBuySkinsItem;
    [Field] public MonoBase? uIShopBuyMonthCardItem;
    [Field] public MonoBase? _superSaleView;

    /// The goods on show, kept by the script.
    public List<MonoBase> uIShopProductBaseViews = [];
    public Tween? _timeTweener;

    public override void Init() => CallLua("Init");
}

public class UISelectShopPage : MonoBase
{
    [Field] public Label? _timeLeftText;
    [Field] public CanvasGroup? _selfGrop;
    [Field] public Transform? _singleParent;
    [Field] public Transform? _itemParent;
    [Field] public Transform? _tetilOne;
    [Field] public ScrollView? _uIShopregion;
    [Field] public SceneObject? _coinObj;
    [Field] public Button? _backbutton;
    [Field] public SceneObject? _coinItems;
    public Tween? _timeTweener;

    public override void Init() => CallLua("Init");
}

public class UIBooksPagePresenter : MonoBase
{
    [Field] public SceneObject? _stickersLockPnl;
    [Field] public SceneObject? _stickersUnlockPnl;
    [Field] public SceneObject? _stickersCanUnlock;
    [Field] public SceneObject? _stickerslockBanner;
    [Field] public Button? _unlockStickersBtn;
    [Field] public SceneObject? _uIStickersBookParentItem;
    [Field] public Transform? _bookParent;
    public List<MonoBase> UIStickersBookParentItems = [];

    public override void Init() => CallLua("Init");
}

public class UITeamPagePresenter : MonoBase
{
    [Field] public MonoBase? _teamLockView;
    [Field] public MonoBase? _teamTopToggleView;
    [Field] public MonoBase? _teamSearchPageView;
    [Field] public MonoBase? _teamTeamPageView;
    [Field] public MonoBase? _teamChatPageView;

    public override void Init() => CallLua("Init");
}

public class UITournamentPagePresenter : MonoBase;

/// Choosing the character to play with.
public class UICardSelectPresenter : MonoBase
{
    [Field] public UIRect? _notchPnl;
    [Field] public UIRect? _topPnl;
    [Field] public UIRect? _scrollRtsfm;
    [Field] public SceneObject? _cardDisplayViewCopperPrefab;
    [Field] public SceneObject? _cardDisplayViewSilverPrefab;
    [Field] public SceneObject? _cardDisplayViewGoldPrefab;
    [Field] public SceneObject? _cardDisplayViewDiamondsPrefab;
    [Field] public SceneObject? _cardDisplayViewLegendPrefab;
    [Field] public MonoBase? uICardSelecctGiftButton;
    [Field] public Transform? _greenParent;
    [Field] public Transform? _blueParent;
    [Field] public Transform? _purpleParent;
    [Field] public Transform? _orangeParent;
    [Field] public Transform? _LegendParent;
    [Field] public Label? _coinText;
    [Field] public LayoutGroup? _layoutGroup;
    [Field] public UIRect? _groupRect;
    [Field] public MonoBase? _uINewCardUnlockView;
    [Field] public Transform? _movieLayer;
    [Field] public Button? _btnLocalSelect;
    [Field] public SceneObject? _silverAndGoldTitleObj;
    [Field] public MonoBase? _uiSelectSkinView;
    [Field] public Transform? CardSelectPageTsfm;
    [Field] public SceneObject? _tournamentTipTxtObj;
    [Field] public UISelectShopPage? uISelectShopPage;

    // Kept by the script.
    public List<MonoBase> _cardDisplayViews = [];
    public MonoBase? _curCardDisplayView;
    public MonoBase? _curCopperCardDisplayView;
    public Tween? _coinTweener;
    public bool _isInit;
    public BattleType battleType;
    public bool _isFriendMatch;
    public bool _isSelfChallenge;
    public object? FriendData;
    public Action? OnNewCardClosed;
    public bool IsShowSelectGift;
    public bool IsShowLocalSelectGift;

    public override void Init() => CallLua("Init");
    public void Open(BattleType battleType) => CallLua("Open", battleType);
    public override void Close() => CallLua("Close");
    public void Des() => CallLua("Des");
    public LuaTable? FindCard(int cardId) => CallLua<int, LuaTable>("FindCard", cardId);

    /// No new card either when the script cannot say.
    public bool CheckNewCard()
    {
        try
        {
            return CallLua<bool>("CheckNewCard");
        }
        catch (LuaException)
        {
            return false;
        }
    }
}

public class UISignPresenter : PopupWindow
{
    [Field] public float _backImgFadeVal = 0.7f;
    [Field] public Image? _backImg;
    [Field] public ClipPlayer? _sAnim;
    [Field] public UISlicedProgressView? _progress;
    [Field] public SceneObject? _targetPrefab;
    [Field] public MonoBase[]? _dayItems;
    [Field] public Button? _closeBtn;
    [Field] public Button? _collectBtn;
    [Field] public SceneObject? _coinObj;
    [Field] public SceneObject? _prizeImgObj;
    [Field] public SceneObject? _prizeUICardObj;
    [Field] public Button? _btnWatchAd;
    [Field] public Transform? _endTrans;
    [Field] public Transform? _startTrans;

    public override void Init() => CallLua("Init");
    public override void Open(bool isPositive) => CallLua("Open", isPositive);
    public override void Close() => CallLua("Close");
}

public class UISearchPresenter : MonoBase
{
    [Field] public Button? _cancelBtn;
    [Field] public Label? _tipText;
    [Field] public Label? _estimatedWaitText;
    [Field] public Label? _elapsedTimeText;
    [Field] public Label? _uiAdTipTxt;
}

/// For scripts to fill.
public class UIButtonView : MonoBase;

/// Where a search's card is made.
[NoHotfix]
public class RumbleSearchPresenter : Component
{
    [Field] public Transform? _searchParent;

    public void Setup() => GetComponent<LuaObjectBehaviour>()?.CallAction("Setup");
}

[NoHotfix]
public class SoloSearchPresenter : Component
{
    [Field] public Transform? _searchParent;

    public void Setup() => GetComponent<LuaObjectBehaviour>()?.CallAction("Setup");
}
