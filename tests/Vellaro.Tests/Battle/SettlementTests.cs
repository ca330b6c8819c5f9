using Orrin.Lua;
using Vellaro.Match3.Datas;
using Vellaro.Match3.Services;
using Vellaro.Match3.Views;
using Vellaro.Tests.Hall;
using Vellaro.Tools;
using ZEPHEngine.Lua;

namespace Vellaro.Tests.Battle;

public sealed class SettlementTests : IDisposable
{
    private readonly Func<IHttpUtil> _realQueue = HttpService.NewHttpUtil;
    private readonly FakeQueue _queue = new();
    private readonly BattleScreen _screen;

    public SettlementTests()
    {
        Exposed.Add(typeof(FakeQueue).Assembly);
        Forget();
        HttpService.NewHttpUtil = () => _queue;
        _screen = new BattleScreen();
        HttpService.Instance.Init();
    }

    public void Dispose()
    {
        _screen.Dispose();
        Forget();
        HttpService.NewHttpUtil = _realQueue;
    }

    /// Scripts hold on to the service that they started with.
    private static void Forget()
    {
        HttpService.Instance.Dispose();
        LuaEnvManager.DestroyInstance();
    }

    [Fact]
    public void A_failed_settlement_is_sent_again_unchanged()
    {
        BattleInfo.UserInfo.Score = 120;
        LuaEnvManager.GetInstance()!.Env!.DoString(
            "private(CS.Vellaro.Match3.Match3Controller.Instance.LevelPresenter):Settle(false, true, 0)");
        var first = Assert.Single(_queue.All);
        first.Fail!(500, "The server failed");
        GameLoop.Step();
        var tip = Scenes.FindObject<UICommonTipView>()!;
        tip.Object.Find("window/right")!.GetComponent<Button>()!.Click();
        Assert.Equal([first.Body, first.Body], _queue.All.Select(sent => sent.Body));
        Assert.Contains("\"myScore\":120", first.Body);
    }
}
