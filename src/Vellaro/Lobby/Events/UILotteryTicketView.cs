namespace Vellaro.Match3.Views;

/// <summary>Tickets pay for a small or a big draw, each with its own prizes. The script opens and closes the window, requests the
/// draw, shows the prize and delivers it.</summary>
public class UILotteryTicketView : PopupWindow
{
    private const int Event = (int)ActivityType.LotteryTicket, Big = 1, Commonest = 3;
    private const float CellScale = 0.8f;

    [Field] public Button? _uiCloseBtn, _uiInfoBtn, _uiExchange5, _uiExchange10;
    [Field] public Label? _uiMyTicket, _ui5Ticket, _ui10Ticket, _uiEndTime;
    [Field] public Transform? _uiRewardPanel;
    [Field] public SceneObject? _ui5RedPoint, _ui10RedPoint;
    [Field] public RewardItemView? _uiRewardItem;
    [Field] public SceneObject? _uiInfoPanel;
    [Field] public Button? _uiInfoCloseBtn;
    [Field] public Transform? _uiSmallRewardPanel, _uiBigRewardPanel;
    [Field] public ClipPlayer? _animInfo;
    [Field] public SceneObject? _uiRedeemPanel;
    [Field] public Button? _uiRedeemCloseBtn;
    [Field] public ClipPlayer? _animRedeem, _animOpenReward;
    [Field] public SceneObject? _uiParticalFx;
    [Field] public Button? _uiBtnTapToOpen;
    [Field] public Image? _uiRedeemRank;
    [Field] public Sprite[] _frameRank = [];

    /// <summary>For the small and the big draw.</summary>
    [Field] public Image? _uiRedeemBg;
    [Field] public Sprite[] _frameRedeemBg = [];
    [Field] public Image? _uiRedeemCloseImg;
    [Field] public Sprite[] _frameCloseBg = [];
    [Field] public UILotteryTicketItemView? _uiItemPrefab;

    public Tween? ActivityTiming;
    public LotteryTicketData? richManData;

    /// <summary>0 for the small draw, 1 for the big one.</summary>
    public int SelectRedeem;
    public ActivityInfoListV2? _serverInfo;
    public Ver2ActivityManager? activityManager;
    public HttpService? httpService;

    private static TansyTools Tools => TansyTools.Instance;

    public override void SetUp(object? param, bool isPositive) => Init(WinType, isPositive);
    public override void Init(PopupWindowType winType, bool isPositive) => CallLua("Init", winType, isPositive);
    public override void Open(bool isPositive) => CallLua("Open", isPositive);
    public override void Close() => CallLua("Close");

    public void AddShowReward()
    {
        foreach (var reward in richManData?.showRewards ?? [])
        {
            var cell = Templates.Instantiate(_uiRewardItem!, _uiRewardPanel);
            cell.Object.SetActive(true);
            cell.SetData(reward, null, CellScale);
        }
    }

    public void AddButtonClick()
    {
        UIExpView.OnClick(_uiCloseBtn, Close);
        UIExpView.OnClick(_uiInfoBtn, OpenInfo);
        UIExpView.OnClick(_uiInfoCloseBtn, () => Show(_uiInfoPanel, false));
        UIExpView.OnClick(_uiExchange5, () => Redeem(0, richManData?.minExchange ?? 0));
        UIExpView.OnClick(_uiExchange10, () => Redeem(Big, richManData?.maxExchange ?? 0));
        UIExpView.OnClick(_uiRedeemCloseBtn, () => Show(_uiRedeemPanel, false));
    }

    public void ResetViewUI()
    {
        if (richManData is not { } data)
            return;
        Write(_uiMyTicket, data.claim);
        Write(_ui5Ticket, data.minExchange);
        Write(_ui10Ticket, data.maxExchange);
        ResetRedPoint(0, data.claim >= data.minExchange);
        ResetRedPoint(Big, data.claim >= data.maxExchange);
        updateTime();
    }

    public void ResetRedPoint(int pointIdx, bool isShow) => Show(pointIdx == 0 ? _ui5RedPoint : _ui10RedPoint, isShow);

    public void updateTime()
    {
        ActivityTiming?.Kill();
        ActivityTiming = Tools.DOLoopExec(1f, Tick).BindTo(Object);
    }

    public void SetRedeemPanelBackground()
    {
        Show(_uiRedeemPanel, true);
        _animOpenReward.OrNone()?.Play("Idle");
        ResetRedPoint(0, false);
        ResetRedPoint(Big, false);
        Show(_uiBtnTapToOpen?.Object, true);
        Look(_uiRedeemBg, _frameRedeemBg, SelectRedeem);
        Look(_uiRedeemCloseImg, _frameCloseBg, SelectRedeem);
    }

    public void AddAllRewardInfo()
    {
        foreach (var (panel, prizes) in new[] { (_uiBigRewardPanel, richManData?.maxRewards), (_uiSmallRewardPanel, richManData?.minRewards) })
            foreach (var prize in prizes ?? [])
            {
                var cell = Templates.Instantiate(_uiItemPrefab!, panel);
                cell.Object.SetActive(true);
                cell.Init(prize);
            }
    }

    /// <summary>The rarity of the drawn prize, from 0 (rarest) to 3 (most common).</summary>
    public int FindRewardRank(SPurchaseCommodityResult result)
    {
        var prizes = SelectRedeem == Big ? richManData?.maxRewards : richManData?.minRewards;
        if (prizes == null || result.productList is not [var first, ..] goods)
            return Commonest;
        var count = result.hasBox ? goods.Count : first.count;
        var place = prizes.FindIndex(prize => prize.id == first.id && prize.count == count);
        if (place == 0)
            Show(_uiParticalFx, true);
        return place < 0 ? Commonest : Commonest - prizes[place].type;
    }

    public void SendReward(SPurchaseCommodityResult result) => CallLua(nameof(SendReward), result);

    internal static void Look(Image? image, Sprite[] looks, int place)
    {
        if (image.Alive() && place >= 0 && place < looks.Length)
            image.Sprite = looks[place];
    }

    private static void Show(SceneObject? o, bool isShown) => o.OrNone()?.SetActive(isShown);

    private static void Write(Label? label, int number)
    {
        if (label.Alive())
            label.Text = $"{number}";
    }

    private void OpenInfo()
    {
        if (_uiSmallRewardPanel!.Children.Count == 0)
            AddAllRewardInfo();
        Show(_uiInfoPanel, true);
        _animInfo.OrNone()?.Play("Default");
    }

    private void Redeem(int size, int price)
    {
        SelectRedeem = size;
        if (richManData?.claim >= price)
            SetRedeemPanelBackground();
        else
            Tools.OpenTextTip(Tools.GetLocalizedString("luckyway.page.8"), Transform);
    }

    private void Tick()
    {
        var end = Ver2ActivityManager.Instance.GetActEntTime(Event);
        if (_uiEndTime.Alive() && Tools.GetTimeStamp(false) < end)
            _uiEndTime.Text = Tools.GetDayOrHoursTimes(end);
        else
            ActivityTiming?.Kill();
    }
}

/// <summary>A prize of a draw, on a background that shows its rarity.</summary>
public class UILotteryTicketItemView : Component
{
    private const int Rarest = 3;
    private const float CellScale = 0.4f;

    [Field] public Image? _uiItemBg;

    /// <summary>By rarity.</summary>
    [Field] public Sprite[] _frameBg = [];
    [Field] public RewardItemView? _uiRewardItem;
    [Field] public Image? _uiLevelImg;

    /// <summary>Rarest first.</summary>
    [Field] public Sprite[] _frameLevel = [];
    [Field] public Label? _uiTextCount;
    [Field] public SceneObject? _effectPrefab;

    public void Init(LotteryItemData itemData)
    {
        UILotteryTicketView.Look(_uiItemBg, _frameBg, itemData.type);
        UILotteryTicketView.Look(_uiLevelImg, _frameLevel, Rarest - itemData.type);
        _uiRewardItem.OrNone()?.SetData(new BaseCommodity { id = itemData.id, count = itemData.count }, null, CellScale, false, false);
        if (_uiTextCount.Alive())
            _uiTextCount.Text = $"x{itemData.count}";
        if (itemData.type == Rarest && _effectPrefab.Alive())
            Templates.Instantiate(_effectPrefab, Transform).SetActive(true);
    }
}
