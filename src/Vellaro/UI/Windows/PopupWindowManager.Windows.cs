using TansyGames.ZoGameSDK.Rate;
using Vellaro.Match3.Managers;
using Vellaro.Match3.Types;
using Vellaro.Match3.Views;
using ZEPHEngine.Lua;

namespace Vellaro.Match3.Presenters;

// The windows that the queue creates itself, from their templates.
public partial class PopupWindowManager
{
    private delegate void SetUp(PopupWindow window, WindowData record);

    private static readonly SetUp
        Told = (window, record) => window.Init(record.IsPositive),
        Given = (window, record) => window.Init(record.Param, record.IsPositive),
        Typed = (window, record) => window.Init(record.WinType, record.IsPositive),
        Opened = (window, record) =>
        {
            window.Init();
            window.Open(record.IsPositive);
        },
        ToldAndOpened = (window, record) =>
        {
            window.Init(record.IsPositive);
            window.Open(record.IsPositive);
        };

    private static readonly Dictionary<PopupWindowType, (string Template, SetUp SetUp)> Kinds = new()
    {
        [PopupWindowType.Sign] = ("UISignPresenter", Opened),
        [PopupWindowType.HighLadder] = ("LadderView", Told),
        [PopupWindowType.BackGift] = ("BackGiftView", ToldAndOpened),
        [PopupWindowType.CoinGift] = ("CoinGiftView", Told),
        [PopupWindowType.IceBreakGift] = ("IceBreakView", Told),
        [PopupWindowType.LoginGift] = ("LoginGiftView", Given),
        [PopupWindowType.LoginGift_Season] = ("LoginGiftView", Given),
        [PopupWindowType.LoginGift_Activity] = ("LoginGiftView", Given),
        [PopupWindowType.Zo_LoginGift] = ("LoginGiftView", Given),
        [PopupWindowType.Yq_LoginGift] = ("LoginGiftView", Given),
        [PopupWindowType.IceLogin] = ("LoginGiftView", Given),
        [PopupWindowType.StageGift] = ("StageGiftView", Given),
        [PopupWindowType.StageGift_Season] = ("StageGiftView", Given),
        [PopupWindowType.StageGift_Activity] = ("StageGiftView", Given),
        [PopupWindowType.StageGift_Daily] = ("StageGiftView", Given),
        [PopupWindowType.StageGift_Grow] = ("StageGiftView", Given),
        [PopupWindowType.WinStreak] = (Defines.NameVal.VictoryPresenterView, Opened),
        [PopupWindowType.TimeRank] = ("TimeRankPanelView", Opened),
        [PopupWindowType.RichMan] = ("UIRichManView", Told),
        [PopupWindowType.GrandTotal] = ("UIThankGrandTotalView", Told),
        [PopupWindowType.SuperSale] = ("UISuperSaleView", Told),
        [PopupWindowType.GrandTotalDefualt] = ("UIGrandTotalView", Told),
        [PopupWindowType.TeamHelpAskCard] = ("UITeamHelpChooseCardView", Told),
        [PopupWindowType.RedeemCode] = ("UIRedeemCode", Told),
        [PopupWindowType.RewardView] = ("OnfireRewardView", Told),
        [PopupWindowType.TearView] = ("TearCardGiftView", Given),
        [PopupWindowType.DoubleView] = ("DoubleGiftView", Told),
        [PopupWindowType.BigRView] = ("UIBigRGift", Given),
        [PopupWindowType.SkinView] = ("SkinGiftView", Told),
        [PopupWindowType.LocalIce] = ("UILocalIceGift", Told),
        [PopupWindowType.PerksGiftView] = ("PerksGiftView", Told),
        [PopupWindowType.LocalSelect] = ("UILocalSelectGiftView", Told),
        [PopupWindowType.CommonReward] = ("CommonRewardView", Told),
        [PopupWindowType.AdCardViewTip] = ("UIAdCardTipView", Told),
        [PopupWindowType.PapaLadder] = (Defines.NameVal.UIPapaLadderView, Told),
        [PopupWindowType.AdStageReward] = ("UIAdStageReward", Typed),
        [PopupWindowType.SkinInfoView] = ("UISkinInfoView", Given),
        [PopupWindowType.LotteryTicket] = ("UILotteryTicketView", Typed),
        [PopupWindowType.AdvanceRank] = ("AdvanceRankPanelView", Opened),
        [PopupWindowType.RankGiftView] = ("RankGiftView", Told),
        [PopupWindowType.LayoutConfirmView] = ("LayoutConfirmView", Told),
        [PopupWindowType.JoinOrLeaveTeam] = ("JoinOrLeaveTeam", Given),
        [PopupWindowType.BoxRateView] = ("UIRateView", (window, record) =>
        {
            window.Init(record.IsPositive);
            (window as UIRateView)?.OpenView(record.Param as string);
        }),
    };

    /// The types whose template exists.
    public static IEnumerable<PopupWindowType> GetWindowTypes() =>
        Kinds.Where(kind => Assets.Exists(kind.Value.Template + ".prefab")).Select(kind => kind.Key).Append(PopupWindowType.Praise);

    /// Whether the queue has a window for the type of this name.
    public static bool HasWindow(string name) => GetWindowTypes().Any(type => type.ToString() == name);

    /// False if no window was opened.
    private bool Show(WindowData record)
    {
        CurWindow = null;
        _isScripts = false;
        try
        {
            if (record.WinType == PopupWindowType.LuaExtension)
                return ShowScripts(record);
            if (record.WinType == PopupWindowType.Praise)
                CurWindow = AddCloseCallBack(PraiseView.ShowView()?.Object, record);
            else if (Kinds.TryGetValue(record.WinType, out var window))
                Open(record, window.Template, window.SetUp);
        }
        catch (Exception e)
        {
            Log.Exception(e);
            EngineObject.Destroy(CurWindow.OrNone()?.Object);
            CurWindow = null;
        }
        return CurWindow.Alive();
    }

    /// Opens above whatever is shown, outside the queue: for views that belong to a window, such as its chances.
    public PopupWindow? OpenAbove(PopupWindowType type, object? param)
    {
        var (shown, opened, isScripts) = (CurWindow, _opened, _isScripts);
        var above = Show(new WindowData { WinType = type, PopName = type.ToString(), IsPositive = true, Param = param }) ? CurWindow : null;
        (CurWindow, _opened, _isScripts) = (shown, opened, isScripts);
        if (above == null)
            Log.Warning($"No window for {type}");
        return above;
    }

    /// Scripts return false if they have no such window. They may set `CurWindow`; otherwise the popup counts as shown
    /// until they call `CheckNextCB`.
    private bool ShowScripts(WindowData record)
    {
        if (UiMgr is not { } scripts || scripts.CallFunc<string, bool, WindowData, object>("OpenPopupWindow_CSharp", record.PopName, record.IsPositive, record) is false)
            return false;
        _isScripts = !CurWindow.Alive();
        if (!_isScripts)
            AddCloseCallBack(CurWindow!.Object, record);
        return true;
    }

    private void Open(WindowData record, string templateName, SetUp setUp)
    {
        if (ConfigResourceLoader.Instance.GetHomeUIPrefab(templateName) is not { } template)
            return;
        var made = Templates.Instantiate(template, WindowParent);
        made.SetActive(false);
        CurWindow = AddCloseCallBack(made, record);
        if (CurWindow == null)
        {
            VLDebug.LogErrorFormat("Window : {0} no add PopupWindow Component!", templateName);
            EngineObject.Destroy(made);
            return;
        }
        CurWindow.SetWinType(record.WinType);
        var script = CurWindow.GetComponent<LuaObjectBehaviour>();
        script?.SetValue("param", record.Param);
        setUp(CurWindow, record);
        // Scripts on the common base start here, unless their set-up has already started them.
        script.OrNone()?.CallAction("Begin", record.Param, record.IsPositive);
    }

    private PopupWindow? AddCloseCallBack(SceneObject? made, WindowData record)
    {
        var window = made?.GetComponent<PopupWindow>();
        // Some windows report their closing themselves, others through their script, and some do both.
        var closed = () => WhenClosed(record);
        if (made?.GetComponent<LuaObjectBehaviour>() is { } script)
        {
            script.InitBinder();
            script.SetValue("OnClosed", closed);
            script.SetValue("popName", record.PopName);
        }
        if (window != null)
            window.OnClosed = closed;
        return window;
    }
}
