using Vellaro.Match3;
using Vellaro.Match3.Datas;
using Vellaro.Match3.Managers;
using Vellaro.Match3.Services;
using Vellaro.Match3.Views;
using Vellaro.Tests.Data;
using Vellaro.Tools;
using ZEPHEngine.Lua;
using LoginRecord = Vellaro.Match3.LuaDatas.SLoginResult;

namespace Vellaro.Tests;

public sealed class RewardTests : IDisposable
{
    private const int Coins = 1, FiveFires = 2, Spin = 4, Sticker = 1001;

    private readonly SceneObject _scene = new("scene");
    private readonly RewardDistribution _rewards;
    private readonly Transform _start;
    private readonly List<string> _log = [];
    private int _ends;

    public RewardTests()
    {
        var scripts = TestScripts.Start().Env!;
        scripts.DoString("user = { fireCount = 0, fireTime = 0 }");
        HttpService.Instance.LoginResult = scripts.Global.Get<LoginRecord>("user");
        HttpService.Instance.InitInfo = new() { stickers = [new() { id = Sticker }] };
        _start = new SceneObject("start", _scene.Transform).Transform;
        _rewards = new SceneObject("rewards", _scene.Transform).AddComponent<RewardDistribution>();
        _rewards._endPosition = new SceneObject("end", _scene.Transform).Transform;
        _rewards._startPosition = _rewards._startTranfore = _start;
        foreach (var name in new[] { "_flyCoinsPrefab", "_flyCommonPrefab" })
            typeof(RewardDistribution).GetField(name, System.Reflection.BindingFlags.NonPublic | System.Reflection.BindingFlags.Instance)!
                .SetValue(_rewards, new SceneObject(name, _scene.Transform, active: false));
        SignalBus.OnCoinFromServer = coins => _log.Add($"coins {coins}");
        SignalBus.OnStickersFromServer = sticker => _log.Add($"sticker {sticker.id}");
        SignalBus.OnUpdataStickers = () => _log.Add("stickers");
    }

    public void Dispose()
    {
        SignalBus.OnCoinFromServer = null;
        SignalBus.OnStickersFromServer = null;
        SignalBus.OnUpdataStickers = null;
        SignalBus.OnOpenBox = null;
        ConfigResourceLoader.Instance.LoadingPrefab = null;
        HttpService.Instance.LoginResult = null;
        HttpService.Instance.InitInfo = null;
        EngineObject.DestroyNow(_scene);
        MobileTaskManager.Instance.SetEnable(true);
        LuaEnvManager.DestroyInstance();
    }

    private static bool KeySleeps => MobileTaskManager.Instance.CloseTopViewWrapper();

    private void Give(SPurchaseCommodityResult result, Action<int, string>? fail = null) =>
        _rewards.RewardHandle(result, CommodityType.Shop, () => _ends++, null, fail);

    private int Flying => _rewards.Transform.ChildCount;

    [Fact]
    public void Goods_are_recorded_and_their_flight_ends_once()
    {
        var products = new List<Commodity> { new() { id = Coins, count = 150 }, new() { id = FiveFires, count = 3 } };
        Give(new() { productList = products, userProduct = new() { coin = 650, userProductList = [new() { id = Sticker }, new() { id = Sticker + 1 }] } });
        Assert.Equal((21, true, 0), (Flying, KeySleeps, _ends));
        Assert.Equal(["coins 650", $"sticker {Sticker + 1}", "stickers"], _log);
        Assert.Equal((15, 150), (HttpService.Instance.LoginResult!.fireCount, products[0].count));
        GameLoop.Steps(110);
        Assert.Equal((0, false, 1), (Flying, KeySleeps, _ends));

        Give(new() { productList = [], userProduct = new() { coin = -1 } });
        Assert.Equal((false, 2, 3), (KeySleeps, _ends, _log.Count));
    }

    [Fact]
    public void No_prize_hides_another_when_several_fly_at_once()
    {
        Give(new() { productList = [new() { id = FiveFires, count = 1 }, new() { id = Coins, count = 100 }, new() { id = Spin, count = 1 }] });
        var places = _rewards.Transform.Children.Select(piece => piece.Position.X).ToArray();
        Assert.True(places.Max() - places.Min() > 120);
    }

    [Fact]
    public void A_box_opens_before_other_goods_and_may_fail()
    {
        SignalBus.OnOpenBox = (_, kind) => _log.Add($"box {kind}");
        var reply = new SPurchaseCommodityResult { hasBox = true, productList = [new() { id = Coins, count = 100 }] };
        Give(reply);
        SignalBus.OnGiftBoxOpenFinished!(CommodityType.Spine, []);
        Assert.Equal((0, true), (Flying, KeySleeps));
        SignalBus.OnGiftBoxOpenFinished(CommodityType.Shop, []);
        Assert.Equal(10, Flying);
        GameLoop.Steps(110);
        Assert.Equal((false, 1), (KeySleeps, _ends));

        Give(reply, (code, why) => _log.Add($"{code} {why}"));
        SignalBus.OnOpenBoxFail!(CommodityType.Shop, 7, "closed");
        Assert.Equal((false, 1, "7 closed"), (KeySleeps, _ends, _log[^1]));
        Give(reply);
        SignalBus.OnOpenBoxFail(CommodityType.Shop, 7, "closed");
        Assert.Equal((false, 2), (KeySleeps, _ends));
    }

    [Fact]
    public void A_box_waits_while_the_player_is_at_the_store()
    {
        SignalBus.OnOpenBox = (_, kind) => _log.Add($"box {kind}");
        ConfigResourceLoader.Instance.LoadingPrefab = new SceneObject("cover", _scene.Transform);
        TansyTools.Instance.OpenLoading();
        Give(new() { hasBox = true, productList = [] });
        GameLoop.Steps(30);
        Assert.Empty(_log);
        TansyTools.Instance.CloseLoading();
        GameLoop.Steps(30);
        Assert.Equal(["box Shop"], _log);
    }

    [Fact]
    public void A_box_waits_until_a_challenge_is_answered()
    {
        SignalBus.OnOpenBox = (_, kind) => _log.Add($"box {kind}");
        var question = new SceneObject("question", _scene.Transform);
        var view = new SceneObject("challenge", _scene.Transform).AddComponent<UIFriendMatchView>();
        view.BgView = question;
        new SceneObject("lobby", _scene.Transform).AddComponent<MainPageController>().uIFriendMatchView = view;
        Give(new() { hasBox = true, productList = [] });
        GameLoop.Steps(30);
        Assert.Empty(_log);
        question.SetActive(false);
        GameLoop.Steps(30);
        Assert.Equal(["box Shop"], _log);
    }

    /// <summary>A recovered purchase may arrive while the player is still looking at a box.</summary>
    [Fact]
    public void Other_rewards_wait_until_the_box_is_closed()
    {
        SignalBus.OnOpenBox = (_, kind) => _log.Add($"box {kind}");
        Give(new() { hasBox = true, productList = [new() { id = Coins, count = 100 }] });
        _rewards.RewardHandle(new() { hasBox = true, productList = [] }, CommodityType.RecoverPurchase, () => _log.Add("second"));
        Give(new() { productList = [], userProduct = new() { coin = 650 } });
        Assert.Equal(["box Shop"], _log);
        SignalBus.OnGiftBoxOpenFinished!(CommodityType.Shop, []);
        GameLoop.Steps(110);
        Assert.Equal((1, "box RecoverPurchase"), (_ends, _log[^1]));
        SignalBus.OnGiftBoxOpenFinished(CommodityType.RecoverPurchase, []);
        Assert.Equal((false, 2, "second"), (KeySleeps, _ends, _log[^1]));
    }
}
