using Vellaro.Match3;
using Vellaro.Match3.Datas;
using Vellaro.Match3.Managers;
using Vellaro.Match3.Services;
using Vellaro.Tools;
using ZEPHEngine.Lua;
using LoginRecord = Vellaro.Match3.LuaDatas.SLoginResult;

namespace Vellaro.Tests.UI;

/// <summary>The lobby's red dots, with the game's own scripts and tables.</summary>
public sealed class BadgeTests : IDisposable
{
    private const int Due = 1, Taken = 2;

    private readonly TestFolder _folder = new();
    private readonly TestView _view = new();

    public BadgeTests()
    {
        TestContent.Open();
        var isReady = false;
        LuaEnvManager.CreateInstance().SwitchLoaderToGameStage(() => isReady = true);
        Assert.True(GameLoop.StepUntil(() => isReady, 10));
        _view.Add("services").Object.AddComponent<CoroutineHelper>();
        ConfigResourceLoader.Instance.ReadConfigs();
        RedPointManage.Instance.ResetSingleton();
        Run("user = { uid = 'me', team = { max_cup = 500 } }");
        HttpService.Instance.LoginResult = LuaEnvManager.GetInstance()!.Env!.Global.Get<LoginRecord>("user");
        HttpService.Instance.InitInfo = new()
        {
            sign = new() { signFreshTime = long.MaxValue, daySignList = [new() { day = 1, status = Taken }], monthSignList = [new() { day = 7 }] },
        };
        PersistentService.Instance.SaveTutorialLevel(9);
        Run("dots = require('Game/Managers/RedBadgeManager').GetInstance() waiting = require('Game/Lobby/Waiting') dots:See('videos')");
    }

    public void Dispose()
    {
        (HttpService.Instance.LoginResult, HttpService.Instance.InitInfo) = (null, null);
        SignalBus.OnSetSettingRedPointState = null;
        RedPointManage.Instance.ResetSingleton();
        ConfigResourceLoader.Instance.ResetSingleton();
        LuaEnvManager.DestroyInstance();
        _view.Dispose();
        _folder.Dispose();
    }

    private static object? Run(string code) => LuaEnvManager.GetInstance()!.Env!.DoString(code) is [var first, ..] ? first : null;

    private static bool IsLit(string dot) => (bool)Run($"return dots:IsLit('{dot}')")!;
    private static bool IsNew(string dot) => (bool)Run($"return dots:IsNew('{dot}')")!;

    [Fact]
    public void A_dot_is_lit_while_something_waits_whatever_was_reported_last()
    {
        Assert.False(IsLit("menu"));
        HttpService.Instance.InitInfo!.sign!.daySignList![0].status = Due;
        Assert.Equal((true, true), (IsLit("sign"), IsLit("menu")));
        HttpService.Instance.InitInfo.sign.daySignList[0].status = Taken;

        var menu = new List<bool>();
        SignalBus.OnSetSettingRedPointState = menu.Add;
        HttpService.Instance.SetSpinCount(SpinType.SuperSpin, 1);
        RedPointManage.Instance.SettingSpinRedPointState(true);
        Assert.True(RedPointManage.Instance.IsLoginSetSpinRedPointState());
        HttpService.Instance.SetSpinCount(SpinType.SuperSpin, 0);
        RedPointManage.Instance.SettingSpinRedPointState(true);
        Assert.False(RedPointManage.Instance.IsLoginSetSpinRedPointState());
        RedPointManage.Instance.SettingFriendsRedPointState(true);
        Assert.Equal([true, false, true], menu);
    }

    /// <summary>The season is on the page of rankings instead.</summary>
    [Fact]
    public void Every_event_has_a_button_with_a_name() => Assert.Equal("", Run("""
        local names, missing = {}, {}
        for _, button in ipairs(require("Game/UI/Home/Sides")) do
            names[button.event or ""] = CS.Vellaro.Tools.TansyTools.Instance:GetLocalizedString(button.words)
        end
        for _, event in ipairs(require("Game/Config/event_config")) do
            if event.name ~= "SEASON" and (names[event.aid] or "") == "" then
                missing[#missing + 1] = event.name .. " has no button with a name"
            end
        end
        return table.concat(missing, "\n")
        """));

    [Fact]
    public void The_sales_button_goes_with_its_last_bundle() => Assert.Equal("true false", Run("""
        local Events, button, shown = require("Game/Lobby/Events"), nil, {}
        Events.all[Events.SALE] = { beginTime = 0, endTime = CS.Vellaro.Tools.TansyTools.Instance:GetTimeStamp(false) + 100000, showTime = 0 }
        for _, row in ipairs(require("Game/UI/Home/Sides")) do
            button = row.event == Events.SALE and row or button
        end
        for _, goods in ipairs(require("Game/Lobby/Wares").sale) do
            shown[1] = shown[1] or tostring(button.about() ~= nil and button.about() ~= false)
            require("Game/Lobby/OwnOffers").NoteSold(goods)
        end
        return shown[1] .. " " .. tostring(button.about())
        """));

    [Theory]
    [InlineData("WinStreak", 13, 3, 2, true)]
    [InlineData("WinStreak", 13, 2, 2, false)]
    [InlineData("TimeLimitedRank", 7, 0, 1, true)]
    [InlineData("TimeLimitedRank", 7, 0, 0, false)]
    public void An_event_is_new_until_it_was_seen_and_lit_while_a_prize_waits(string type, int id, int wins, int received, bool hasPrize)
    {
        var now = TansyTools.Instance.GetTimeStamp(false);
        HttpService.Instance.Ver2ActivityInfos = new()
        {
            items = [new()
            {
                activityId = Enum.Parse<ActivityType>(type), beginTime = now - 1000, endTime = now + 100_000,
                activityInfo = new() { id = "5", winCount = wins, receiveStatus = received, rewardList = [new() { level = 3, id = 1, count = 5 }] },
            }],
        };
        Run($"events = require('Game/Lobby/Events') events.all[{id}] = CS.Vellaro.Match3.Services.HttpService.Instance.Ver2ActivityInfos.items[0]");
        var dot = (string)Run($"return waiting.ForEvent({id})")!;
        Assert.Equal((true, hasPrize), (IsNew(dot), IsLit(dot)));
        Run($"events.Seen({id})");
        Assert.Equal((false, hasPrize), (IsNew(dot), IsLit(dot)));
    }

    [Theory]
    [InlineData(4130, true)]
    [InlineData(4133, false)]
    public void Known_error_codes_have_a_text(int code, bool hasText) =>
        Assert.Equal(hasText, ErrorCodeManager.Instance.HasText(code));
}
