using TansyGames.ZoGameSDK.Rate;

namespace Vellaro.Match3.Presenters;

// How windows are created. Windows with a `PopupWindowType` have their template here, all others in the script
// Game/UI/Base/Windows.
public partial class PopupWindowManager
{
    private static readonly Dictionary<PopupWindowType, string> TemplateNames = new()
    {
        [PopupWindowType.Sign] = "UISignPresenter",
        [PopupWindowType.HighLadder] = "LadderView",
        [PopupWindowType.BackGift] = "BackGiftView",
        [PopupWindowType.CoinGift] = "CoinGiftView",
        [PopupWindowType.IceBreakGift] = "IceBreakView",
        [PopupWindowType.LoginGift] = "LoginGiftView",
        [PopupWindowType.LoginGift_Season] = "LoginGiftView",
        [PopupWindowType.LoginGift_Activity] = "LoginGiftView",
        [PopupWindowType.Zo_LoginGift] = "LoginGiftView",
        [PopupWindowType.Yq_LoginGift] = "LoginGiftView",
        [PopupWindowType.IceLogin] = "LoginGiftView",
        [PopupWindowType.StageGift] = "StageGiftView",
        [PopupWindowType.StageGift_Season] = "StageGiftView",
        [PopupWindowType.StageGift_Activity] = "StageGiftView",
        [PopupWindowType.StageGift_Daily] = "StageGiftView",
        [PopupWindowType.StageGift_Grow] = "StageGiftView",
        [PopupWindowType.WinStreak] = Defines.NameVal.VictoryPresenterView,
        [PopupWindowType.TimeRank] = "TimeRankPanelView",
        [PopupWindowType.RichMan] = "UIRichManView",
        [PopupWindowType.GrandTotal] = "UIThankGrandTotalView",
        [PopupWindowType.SuperSale] = "UISuperSaleView",
        [PopupWindowType.GrandTotalDefualt] = "UIGrandTotalView",
        [PopupWindowType.TeamHelpAskCard] = "UITeamHelpChooseCardView",
        [PopupWindowType.RedeemCode] = "UIRedeemCode",
        [PopupWindowType.RewardView] = "OnfireRewardView",
        [PopupWindowType.TearView] = "TearCardGiftView",
        [PopupWindowType.DoubleView] = "DoubleGiftView",
        [PopupWindowType.BigRView] = "UIBigRGift",
        [PopupWindowType.SkinView] = "SkinGiftView",
        [PopupWindowType.LocalIce] = "UILocalIceGift",
        [PopupWindowType.PerksGiftView] = "PerksGiftView",
        [PopupWindowType.LocalSelect] = "UILocalSelectGiftView",
        [PopupWindowType.CommonReward] = "CommonRewardView",
        [PopupWindowType.AdCardViewTip] = "UIAdCardTipView",
        [PopupWindowType.PapaLadder] = Defines.NameVal.UIPapaLadderView,
        [PopupWindowType.AdStageReward] = "UIAdStageReward",
        [PopupWindowType.SkinInfoView] = "UISkinInfoView",
        [PopupWindowType.LotteryTicket] = "UILotteryTicketView",
        [PopupWindowType.AdvanceRank] = "AdvanceRankPanelView",
        [PopupWindowType.RankGiftView] = "RankGiftView",
        [PopupWindowType.LayoutConfirmView] = "LayoutConfirmView",
        [PopupWindowType.JoinOrLeaveTeam] = "JoinOrLeaveTeam",
        [PopupWindowType.BoxRateView] = "UIRateView",
    };

    /// <summary>The names of the types whose template exists.</summary>
    public static IEnumerable<string> GetWindowNames() => TemplateNames.Where(kind => Assets.Exists(kind.Value + ".prefab")).Select(kind => kind.Key)
        .Append(PopupWindowType.Praise).Select(type => type.ToString());

    /// <summary>False if no window was opened.</summary>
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
            else if (TemplateNames.TryGetValue(record.WinType, out var template))
                Make(template, record, record.Param);
        }
        catch (Exception e)
        {
            Guard.Report(e);
            EngineObject.Destroy(CurWindow.OrNone()?.Object);
            CurWindow = null;
        }
        return CurWindow.Alive();
    }

    /// <summary>Opens a window above everything else, outside the queue.</summary>
    public PopupWindow? OpenAbove(string popName, object? param)
    {
        var isOwn = Enum.TryParse(popName, out PopupWindowType type) && (type == PopupWindowType.Praise || TemplateNames.ContainsKey(type));
        var (shown, opened, isScripts) = (CurWindow, _opened, _isScripts);
        var above = Show(new WindowData { WinType = isOwn ? type : PopupWindowType.LuaExtension, PopName = popName, IsPositive = true, Param = param }) ? CurWindow : null;
        (CurWindow, _opened, _isScripts) = (shown, opened, isScripts);
        if (above == null)
            Log.Warning($"No window for {popName}");
        return above;
    }

    /// <summary>Scripts return false if they have no such window. They may set `CurWindow`; otherwise the popup counts as shown
    /// until they call `CheckNextCB`.</summary>
    private bool ShowScripts(WindowData record)
    {
        if (UiMgr is not { } scripts || scripts.CallFunc<string, bool, WindowData, object>("OpenPopupWindow_CSharp", record.PopName, record.IsPositive, record) is false)
            return false;
        _isScripts = !CurWindow.Alive();
        return true;
    }

    /// <summary>Creates a window from its template, makes it `CurWindow` and starts it. False if there is no such window. `closed` is
    /// passed to its script.</summary>
    public bool Make(string templateName, WindowData record, object? param, object? closed = null)
    {
        if (ConfigResourceLoader.Instance.GetHomeUIPrefab(templateName) is not { } template)
            return false;
        var made = Templates.Instantiate(template, WindowParent);
        made.SetActive(false);
        var script = made.GetComponent<LuaObjectBehaviour>();
        if (script != null && made.GetComponent<PopupWindow>() == null)
            made.AddComponent<LUAPopupWindow>();
        CurWindow = AddCloseCallBack(made, record);
        if (CurWindow is not { } window)
        {
            VLDebug.LogErrorFormat("Window : {0} no add PopupWindow Component!", templateName);
            EngineObject.Destroy(made);
            return false;
        }
        window.SetWinType(record.WinType);
        script?.SetValue("closed", closed);
        // The window's own requests must not keep the button busy that opened it.
        Button.Act(null, () =>
        {
            if (record.WinType != PopupWindowType.LuaExtension)
                window.SetUp(param, record.IsPositive);
            // Scripts on the common base start here.
            script.OrNone()?.CallAction("Begin", param, record.IsPositive);
        });
        return true;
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
