using Vellaro.Match3.Datas;
using Vellaro.Match3.Managers;
using Vellaro.Match3.Presenters;
using Vellaro.Match3.Types;
using Vellaro.Tools;
using ZEPHEngine.Lua;

namespace Vellaro.Tests.UI;

/// <summary>Windows of the game whose script was replaced by one that knows nothing of the others, only its native view.</summary>
public sealed class OwnWindowTests : IDisposable
{
    private const string Start = """
        local Match3, Tools = CS.Vellaro.Match3, CS.Vellaro.Tools.TansyTools.Instance
        local Store, Hall = CS.Vellaro.Tools.VLIAPManager, Match3.Services.HttpService
        log = {}
        local It = {}
        It.__index = It
        function It.new() return setmetatable({}, It) end
        local function note(...) log[#log + 1] = table.concat({ ... }, " ") end
        local function viewOf(it) return it.gameObject:GetComponent(CS.Vellaro.PopupWindow) end
        """;

    private const string Bundle = """
        function It:initView(isPositive, gift)
            local view = viewOf(self)
            view._loginGiftActivity, view._iapManager, view.ProductId, view.GoodsId = gift, Store.Instance, gift.gift.productId, gift.gift.id
            view._uILoginGiftBuyPriceText.Text = view._iapManager:GetLocalizedPrice(view.ProductId)
            view._uILoginGiftBuyLimitText.Text = "one"
            view._uILoginGiftTimeDownText.Text, view._LgGiftTimeDown = "soon", Tools:DOLoopExec(1, self.gameObject, function() end)
            view._imgTitle.Sprite, view._imgBackground.Sprite = nil, nil
            view:ShowLoginGift(isPositive)
            note(view._uILoginGiftBuyPriceText.Text, view._uILoginGiftTimeDownText.Text, view.PrizeList.Count, view._uILoginGiftPrizeParent.ChildCount)
        end
        """;

    private readonly TestFolder _folder = new();
    private readonly TestView _view = new();
    private readonly PopupWindowManager _queue;
    private readonly List<string> _errors = [];

    public OwnWindowTests()
    {
        TestContent.OpenTexts();
        var isReady = false;
        LuaEnvManager.CreateInstance().SwitchLoaderToGameStage(() => isReady = true);
        Assert.True(GameLoop.StepUntil(() => isReady, 10));
        _view.Add("services").Object.AddComponent<CoroutineHelper>();
        ConfigResourceLoader.Instance.Init();
        ConfigResourceLoader.Instance.ReadConfigs();
        GiftManager.Instance.Init();
        _queue = new PopupWindowManager(_view.Canvas.Transform);
        Log.Received += Hear;
    }

    private void Hear(string text, string stack, LogKind kind)
    {
        if (kind is not (LogKind.Info or LogKind.Warning))
            _errors.Add(text);
    }

    public void Dispose()
    {
        Log.Received -= Hear;
        _queue.Release();
        MobileTaskManager.Instance.Clear();
        GiftManager.Instance.ResetSingleton();
        ConfigResourceLoader.Instance.ResetSingleton();
        LuaEnvManager.DestroyInstance();
        _view.Dispose();
        _folder.Dispose();
    }

    private static object Offer()
    {
        var item = new GiftDataItem { id = 7, productId = "pkg099", limit = 1, rewardList = [new() { id = 1, count = 50 }, new() { id = 203, count = 2 }] };
        return new GiftData { gift = item, multiGift = [item, item], endTime = long.MaxValue };
    }

    [Theory]
    [InlineData(PopupWindowType.LoginGift, "Game/UI/Offers/Gift", "N/A soon 2 5", Bundle)]
    [InlineData(PopupWindowType.BigRView, "Game/UI/Offers/Gift", "N/A soon 2 5", Bundle)]
    [InlineData(PopupWindowType.StageGift, "Game/UI/Offers/StageGift", "twice 2", """
        function It:Init(isPositive, gift)
            local view = viewOf(self)
            view._stageGiftActivity, view._iapManager, view._httpServer = gift, Store.Instance, Hall.Instance
            view._uIStageGiftTimeText.Text, view._uIStageGiftValueText.Text, view._imgTitleBackground.Sprite = "soon", "twice", nil
            view._stGiftTimeDown, view._haveSpin = Tools:DOLoopExec(1, self.gameObject, function() end), true
            view:ShowStageGift(isPositive)
            note(view._uIStageGiftValueText.Text, view.PrizeList.Count)
        end
        """)]
    [InlineData(PopupWindowType.TearView, "Game/UI/Offers/Gift", "N/A false", """
        function It:Init(isPositive, gift)
            local view = viewOf(self)
            view._giftActivityData, view._iapManager, view.ProductId, view.GoodsId = gift, Store.Instance, gift.gift.productId, gift.gift.id
            view._endTimeTxt.Text, view._timeTrick = "soon", Tools:DOLoopExec(1, self.gameObject, function() end)
            view:InitCardView(gift.gift.rewardList[0])
            view:InitGiftView()
            view:Open(isPositive)
            note(view._priceTxt.Text, tostring(view._buyBtn.Interactable))
        end
        """)]
    [InlineData(PopupWindowType.BackGift, "Game/UI/Offers/Gift", "Init true,Open true", """
        function It:Init(isPositive) note("Init", tostring(isPositive)) end
        function It:Open(isPositive)
            note("Open", tostring(isPositive))
            viewOf(self):Open(isPositive)
        end
        """)]
    [InlineData(PopupWindowType.JoinOrLeaveTeam, "Game/UI/Team/TeamInfo", "Owls", """
        function It:initView(team)
            note(team.t_name)
            viewOf(self):Open(true)
        end
        """)]
    public void A_window_gives_its_script_what_it_needs(PopupWindowType type, string module, string expected, string functions)
    {
        var scripts = LuaEnvManager.GetInstance()!.Env!;
        scripts.DoString($"package.loaded['{module}'] = (function() {Start} {functions} return It end)()");
        _queue.PushWindow(type, true, type == PopupWindowType.JoinOrLeaveTeam ? new TeamInfoResult { t_name = "Owls" } : Offer());
        Assert.True(_errors.Count == 0, string.Join("\n", _errors));
        Assert.Equal(expected, scripts.DoString("return table.concat(log, ',')")[0]);
        Assert.True(_queue.CurWindow.Alive() && _queue.CurWindow.Object.ActiveInHierarchy);
    }

    /// <summary>The offer below a battle's result is no window, but a view of that screen.</summary>
    [Fact]
    public void A_shield_gives_back_the_card_that_its_script_names()
    {
        var hall = Match3.Services.HttpService.Instance;
        hall.InitInfo = new() { card = [new() { id = 110, count = 3 }, new() { id = 111, count = 3 }] };
        var scripts = LuaEnvManager.GetInstance()!.Env!;
        scripts.Global.Set("page", _view.Canvas.Object);
        scripts.DoString("""
            local Match3, Store = CS.Vellaro.Match3, CS.Vellaro.Tools.VLIAPManager
            hotfix(Store, "Purchase", function(_, asked, bought) bought(Match3.Datas.SPurchaseCommodityResult(), "") end)
            local view = page:AddComponent(Match3.Views.UIBattleMonthCardView)
            view._httpService, view._netService, view._iapManager = Match3.Services.HttpService.Instance, Match3.Services.NetService.Instance, Store.Instance
            view._buyProtectCard, view._pcardProductId, view._pcardGoodsId, view.cardId = page:AddComponent(CS.Orrin.Button), "pkg099", 7, 111
            view.OnProtectCard = function() repaired = true end
            view:BattleBuyProtectCard()
            hotfix(Store, "Purchase", nil)
            """);
        Assert.Equal((3L, 4L, true), (hall.InitInfo.card[0].count, hall.InitInfo.card[1].count, scripts.Global.Get<bool>("repaired")));
        hall.InitInfo = null;
    }
}
