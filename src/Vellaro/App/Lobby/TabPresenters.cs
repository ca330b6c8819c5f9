namespace Vellaro.Match3.Presenters;

// The lobby's pages. What they do is written in their scripts; here are the objects that these work with, set in the scene, and
// the calls that native code makes.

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
    [Field] public SceneObject? _facebookCoin, _coinObj, _onfireGift, _perksGift, _topUI, _seasonItem, _spinMovieItem;
    [Field] public Button? _btnFacebook, _btnNoCoinsFacebook;

    /// The cells' templates, and where they go.
    [Field] public SceneObject? _shopSinglePrefab, _shopBlindboxPrefab, _shopMultiplePrefab, _shopNewBlindBoxPrefab, shopIteam;
    [Field] public Transform? _singleParent, _itemParent, _tetilOne;
    [Field] public UIRect? _uIShopregion, _uIShopMask;
    [Field] public MonoBase? uIShopBuySkinsItem, uIShopBuyMonthCardItem, _superSaleView;

    public List<MonoBase> uIShopProductBaseViews = [];
    public List<SceneObject>? _coinItems;
    public Tween? _timeTweener;

    public override void Init() => CallLua("Init");
}

public class UISelectShopPage : MonoBase
{
    [Field] public Label? _timeLeftText;
    [Field] public CanvasGroup? _selfGrop;
    [Field] public Transform? _singleParent, _itemParent, _tetilOne;
    [Field] public UIRect? _uIShopregion;
    [Field] public SceneObject? _coinObj;
    [Field] public Button? _backbutton;

    public List<SceneObject>? _coinItems;
    public Tween? _timeTweener;

    public override void Init() => CallLua("Init");
}

public class UIBooksPagePresenter : MonoBase
{
    [Field] public SceneObject? _stickersLockPnl, _stickersUnlockPnl, _stickersCanUnlock, _stickerslockBanner, _uIStickersBookParentItem;
    [Field] public Button? _unlockStickersBtn;
    [Field] public Transform? _bookParent;

    public List<MonoBase> UIStickersBookParentItems = [];
    public HttpService? _httpServer;

    public override void Init() => CallLua("Init");
}

public class UITeamPagePresenter : MonoBase
{
    [Field] public MonoBase? _teamLockView, _teamTopToggleView, _teamSearchPageView, _teamTeamPageView, _teamChatPageView;

    public override void Init() => CallLua("Init");
}

public class UITournamentPagePresenter : MonoBase;

/// Choosing the character to play with.
public class UICardSelectPresenter : MonoBase
{
    [Field] public UIRect? _notchPnl, _topPnl, _scrollRtsfm, _groupRect;

    /// Card templates by grade, and a group for each.
    [Field] public SceneObject? _cardDisplayViewCopperPrefab, _cardDisplayViewSilverPrefab, _cardDisplayViewGoldPrefab,
        _cardDisplayViewDiamondsPrefab, _cardDisplayViewLegendPrefab;
    [Field] public Transform? _greenParent, _blueParent, _purpleParent, _orangeParent, _LegendParent, _movieLayer, CardSelectPageTsfm;
    [Field] public Label? _coinText;
    [Field] public LayoutGroup? _layoutGroup;
    [Field] public Button? _btnLocalSelect;
    [Field] public SceneObject? _silverAndGoldTitleObj, _tournamentTipTxtObj;
    [Field] public MonoBase? uICardSelecctGiftButton, _uINewCardUnlockView, _uiSelectSkinView;
    [Field] public UISelectShopPage? uISelectShopPage;

    public List<MonoBase>? _cardDisplayViews;
    public MonoBase? _curCardDisplayView, _curCopperCardDisplayView;
    public Tween? _coinTweener;
    public BattleType battleType;
    public bool _isInit, _isFriendMatch, _isSelfChallenge, IsShowSelectGift, IsShowLocalSelectGift;
    public FriendMatchData? FriendData;
    public Action? OnNewCardClosed;

    public override void Init() => CallLua("Init");
    public void Open(BattleType battleType) => CallLua("Open", battleType);
    public override void Close() => CallLua("Close");
    public void Des() => CallLua("Des");

    public override bool MobileBackDismiss()
    {
        Close();
        return true;
    }

    public LuaTable? FindCard(int cardId) => CallLua<int, LuaTable>("FindCard", cardId);
    public bool CheckNewCard() => CallLua<bool>("CheckNewCard");
}

public class UISignPresenter : PopupWindow
{
    [Field] public float _backImgFadeVal = 0.7f;
    [Field] public Image? _backImg;
    [Field] public ClipPlayer? _sAnim;
    [Field] public UISlicedProgressView? _progress;
    [Field] public SceneObject? _targetPrefab, _coinObj, _prizeImgObj, _prizeUICardObj;
    [Field] public List<MonoBase> _dayItems = [];
    [Field] public Button? _closeBtn, _collectBtn, _btnWatchAd;
    [Field] public Transform? _endTrans, _startTrans;

    public override void Init() => CallLua("Init");
    public override void Open(bool isPositive) => CallLua("Open", isPositive);
    public override void Close() => CallLua("Close");
}

public class UISearchPresenter : MonoBase
{
    [Field] public Button? _cancelBtn;
    [Field] public Label? _tipText, _estimatedWaitText, _elapsedTimeText, _uiAdTipTxt;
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
