using Vellaro.Match3;
using Vellaro.Match3.Datas;
using Vellaro.Match3.Managers;
using Vellaro.Match3.Services;
using Vellaro.Tests.Data;
using Vellaro.Tools;
using ZEPHEngine.Lua;
using LoginRecord = Vellaro.Match3.LuaDatas.SLoginResult;

namespace Vellaro.Tests.Hall;

/// <summary>What the server grants, applied to what the game knows about its player.</summary>
public sealed class PlayerStateTests : IDisposable
{
    private readonly Func<IHttpUtil> _realQueue = HttpService.NewHttpUtil;
    private readonly HttpService _hall = HttpService.Instance;
    private readonly FakeQueue _queue = new();

    public PlayerStateTests()
    {
        var lua = TestScripts.Start();
        ConfigResourceLoader.Instance.ReadConfigs();
        HttpService.NewHttpUtil = () => _queue;
        Preferences.DeleteAll();
        _hall.Init();
        _hall.InitInfo = new();
        lua.Env!.DoString("user = {nickName = 'Ann', team = {coin = 1000, g_cup = 5}}");
        _hall.LoginResult = lua.Env.Global.Get<LoginRecord>("user");
    }

    public void Dispose()
    {
        HttpService.NewHttpUtil = _realQueue;
        _hall.Dispose();
        ConfigResourceLoader.Instance.ResetSingleton();
        LuaEnvManager.DestroyInstance();
    }

    [Fact]
    public void Coins_reach_the_scripts_and_spending_is_counted()
    {
        SignalBus.OnCoinFromServer!(700);
        SignalBus.OnCoinFromServer!(5_000_000_000);
        Assert.Equal([5_000_000_000], LuaEnvManager.GetInstance()!.Env!.DoString("return user.team.coin"));
        Assert.Equal(300, LocalDataManager.Instance.GetCoinsOverlay());
    }

    [Fact]
    public void Newer_values_from_the_server_replace_known_ones()
    {
        var answers = 0;
        _hall.RefreshInitInfo(() => answers++);
        _queue.Last.Succeed!("""{"coin":40,"card":[{"id":110,"count":1}],"spins":[{"id":4,"count":2}]}""");
        _hall.RefreshInitInfo(() => answers++);
        _queue.Last.Fail!(500, "busy");
        _hall.RefreshInitInfo(() => answers++);
        _queue.Last.Succeed!("{}");
        Assert.Equal((3, 40, 2), (answers, _hall.LoginResult!.team!.coin, _hall.GetSpinCount(4)));
    }

    [Fact]
    public void Both_records_share_the_state_of_being_on_fire()
    {
        _hall.InitInfo = Json.Read<SInitInfoResult>("""{"fireCount":3,"fireTime":9}""")!;
        _hall.LoginResult!.fireCount += 5;
        Assert.Equal((8, 9), (_hall.InitInfo.fireCount, _hall.LoginResult.fireTime));
    }

    [Fact]
    public void Spins_add_up_unless_the_server_knows_better()
    {
        SignalBus.OnSpinFromServer!(false, 3, SpinType.SuperSpin, null!, null!);
        SignalBus.OnSpinFromServer!(true, 2, SpinType.SuperSpin, null!, null!);
        Assert.Equal((5, 0), (_hall.GetSpinCount(5), _hall.GetSpinStar(5)));
        SignalBus.OnSpinFromServer!(true, 2, SpinType.SuperSpin, null!, new() { count = 7, spinStar = 2 });
        Assert.Equal((7, 2, 0), (_hall.GetSpinCount(5), _hall.GetSpinStar(5), _hall.GetSpinCount(4)));
    }

    [Fact]
    public void New_cards_are_marked_until_they_have_been_seen()
    {
        Preferences.SetInt("ShowPerson101", 1);
        _hall.InitInfo!.card = [new() { id = 110, count = 0 }];
        SignalBus.OnCommodityFromServer!(new() { id = 110, count = 1 });
        SignalBus.OnCommodityFromServer!(new() { id = 110, count = 4 });
        SignalBus.OnCommodityFromServer!(new() { id = 101, count = 1 });
        Assert.Equal([(110, 4), (101, 1)], _hall.InitInfo!.card!.Select(card => (card.id, card.count)));
        Assert.Equal([110], _hall.UnlockNewCards.Select(card => card.id));
        Assert.Equal((true, false), (_hall.GetNewCardState(110), _hall.GetNewCardState(101)));
    }

    [Fact]
    public void Skins_are_added_to_their_character_and_their_uses_add_up()
    {
        var skin = ConfigResourceLoader.Instance.IdConfigs!.Single(item => item.type == 19 && item.card_id == 110).id;
        SignalBus.OnSkinFromServer!(new() { id = skin });
        SignalBus.OnSkinFromServer!(new() { id = skin });
        SignalBus.OnSkinFromServer!(new() { id = 999999 });
        var owner = Assert.Single(_hall.InitInfo!.card!);
        var held = Assert.Single(owner.skins!);
        Assert.Equal((110, 0, 10, -1), (owner.id, owner.count, held.remainTimes, held.expireTIme));
    }

    [Fact]
    public void The_first_sticker_of_a_book_opens_it()
    {
        foreach (var id in new[] { 1001, 1002, 1001, 1013, 77 })
            SignalBus.OnStickersFromServer!(new() { id = id, count = 1 });
        Assert.Equal([101, 102], _hall._unlockNewbook);
        Assert.Equal([(1001, 2), (1002, 1), (1013, 1), (77, 1)], _hall.InitInfo!.stickers!.Select(sticker => (sticker.id, sticker.count)));
    }

    [Fact]
    public void Monthly_and_shield_cards_end_on_time()
    {
        Assert.Equal((false, false), (_hall.GetMonthCardType(), _hall.GetProtectCardType()));
        SignalBus.OnMonthCardFromServer!(new() { id = 1, lockTime = long.MaxValue });
        SignalBus.OnProtectCardFromServer!(new() { id = 23, count = 1, lockTime = 5 });
        Assert.Equal((true, false), (_hall.GetMonthCardType(), _hall.GetProtectCardType()));
    }
}
