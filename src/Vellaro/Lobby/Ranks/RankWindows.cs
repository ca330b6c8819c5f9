namespace Vellaro.Match3.Views;

// Rankings that run for a few days, and the tournament. All logic is in their scripts.

public class UITimeRankPanelView : PopupWindow
{
    [Field] public Button? _playButton, _backButton, _rewardButton, _playModeTipButton;
    [Field] public Label? _timeText;
    [Field] public SceneObject? _lockInner, _flyCoinObj, _prizeImgObj, _prizeUICardObj, _prizePerkObj;
    [Field] public UITimeRankScrollContent? _scrollContent;
    [Field] public UITimeRankModeTipView? _timeRankModeTipView;

    public override void SetUp(object? param, bool isPositive)
    {
        Init();
        Open(isPositive);
    }

    public override void Init() => CallLua("Init");
    public override void Open(bool isPositive) => CallLua("Open", isPositive);
    public override void Close() => CallLua("Close");
    public override bool MobileBackDismiss() => CallLua<bool>("MobileBackDismiss");
}

public class UITimeRankScrollContent : MonoBase
{
    [Field] public CellList? _pageScroller;
    [Field] public UIRect? _scrollerRectTrans;
    [Field] public UITimeRankItemView? _uIRankListItemPrefab;

    public ActivityInfo? _activityInfo;

    public override void Init() => CallLua("Init");
}

public class UITimeRankItemView : ListCellView
{
    [Field] public Label? _indexText, _pNameText, _pCupText;
    [Field] public Image? _pIconImage, _indexImage;
    [Field] public Button? _pSlectBtn;
    [Field] public SceneObject? _selfBg, _otherBg;
    [Field] public UITimeRankItemGiftContent? _giftContent;

    public void ShowPlayerInfo(ActivityRankItem rankItem, int index, List<PrizeItem>? rewardListItems) =>
        CallLua("ShowPlayerInfo", rankItem, index, rewardListItems);
}

/// <summary>The prizes for a place.</summary>
public class UITimeRankItemGiftContent : MonoBase
{
    [Field] public SceneObject? _cardViewGift, _commonGift;
    [Field] public UIRect? _contentRect;

    public void Init(List<PrizeItem>? rewardListItems) => CallLua("Init", rewardListItems);
}

/// <summary>The rule shared by all of its battles.</summary>
public class UITimeRankModeTipView : MonoBase
{
    [Field] public Image? _imgPrefab;
    [Field] public UIRect? _iconContainer;

    public void Init(List<int>? modeList) => CallLua("Init", modeList);
}

public class UITournamentDailyRankItemView : ListCellView
{
    [Field] public Label? _indexText, _pNameText, _pCupText, _pTeamNameText;
    [Field] public Image? _pIconImage, _pFlagImage, _rankIdxImg;
    [Field] public Button? _pSlectBtn;
    [Field] public SceneObject? _selfBg, _otherBg;
}

public class UITournamentMatchHallPresenter : MonoBase
{
    public new bool Open() => CallLua<bool>("Open");
    public override void Close() => CallLua("Close");
}
