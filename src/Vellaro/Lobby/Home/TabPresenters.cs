namespace Vellaro.Match3.Presenters;

// The lobby's pages. Their behaviour is written in scripts; these classes hold the scene objects that the scripts use, and
// the calls made by native code.

public class UIHomePagePresenter : MonoBase
{
    [Field] public MonoBase? _uICupProgressView;
    [Field] public MonoBase? UIOnfire;

    public override void Init() => CallLua("Init");

    /// <summary>`onComplete` runs once the fire is lit.</summary>
    public void OnFireAnimationComplete(Action onComplete)
    {
        if (UIOnfire is UIMainPageOnfireView fire)
            fire.OnAnimationComplete = onComplete;
    }

    public LuaTable? GetCupProgressView()
    {
        var script = _uICupProgressView.OrNone()?.GetComponent<LuaObjectBehaviour>();
        script?.InitBinder();
        return script?.Table;
    }

    /// <summary>For testing: shows what the guide says at the end of the first prize's lesson.</summary>
    public void OnClickDebug() => TutorialManager.OnTutorialStart?.Invoke(TutorialType.LadderRewardDoneRoleTip, null);
}

public class UIShopPagePresenter : MonoBase
{
    [Field] public Label? _timeLeftText;
    [Field] public SceneObject? _facebookCoin, _coinObj, _onfireGift, _perksGift, _topUI, _seasonItem, _spinMovieItem;
    [Field] public Button? _btnFacebook, _btnNoCoinsFacebook;

    /// <summary>The cell templates, and where the cells go.</summary>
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

    public override void Init() => CallLua("Init");
}

public class UITeamPagePresenter : MonoBase
{
    [Field] public MonoBase? _teamLockView, _teamTopToggleView, _teamSearchPageView, _teamTeamPageView, _teamChatPageView;

    public override void Init() => CallLua("Init");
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

    public override void SetUp(object? param, bool isPositive)
    {
        Init();
        Open(isPositive);
    }

    public override void Init() => CallLua("Init");
    public override void Open(bool isPositive) => CallLua("Open", isPositive);
    public override void Close() => CallLua("Close");
}

public class UISearchPresenter : MonoBase
{
    [Field] public Button? _cancelBtn;
    [Field] public Label? _tipText, _estimatedWaitText, _elapsedTimeText, _uiAdTipTxt;
}
