/*
 * Checks how NetService treats messages from the other side and how it turns a server room into a
 * start record. HandlePreCustomData either acts at once or puts an operation in a queue;
 * HandleNextOperationData runs the next one in the queue and returns whether there was one. The
 * constructor points the service's callbacks at a log, so a test can see what took effect and
 * when. NetService is a shared instance, so it is reset before and after each test. One further
 * test covers saved settings that cannot be read.
 */
using Vellaro.Match3.Datas;
using Vellaro.Match3.Services;
using Vellaro.Tests.Data;

namespace Vellaro.Tests.Board;

/// <summary>How a battle starts, and what the other side does in it.</summary>
public sealed class ServiceTests : IDisposable
{
    private readonly NetService _net = NetService.Instance;
    private readonly List<string> _log = [];

    public ServiceTests()
    {
        (HttpService.Instance.Uid, HttpService.Instance.LoginResult) = ("12", null);
        // Comes before the callbacks are set, so that nothing left waiting by another test ends up
        // in this log.
        _net.Reset();
        BattleInfo.UserInfo = new PlayerData { UserId = "12" };
        BattleInfo.OpInfo = new PlayerData { UserId = "34" };
        // The digits are simply joined: move 1234 goes from (1,2) to (3,4).
        _net.OnMove = m => _log.Add($"move {m.FromX}{m.FromY}{m.ToX}{m.ToY}");
        _net.OnCellClick = c => _log.Add($"click {c.X}{c.Y}");
        _net.OnPerks = (id, index) => _log.Add($"perk {id} {index}");
        _net.OnCancelPerks = (id, index) => _log.Add($"no perk {id} {index}");
        _net.OnCardClicked = id => _log.Add("card of " + id);
        _net.OnCancelCard = id => _log.Add("no card of " + id);
        _net.OnExpression = id => _log.Add("face " + id);
        _net.OnTimeup = () => _log.Add("time");
    }

    public void Dispose()
    {
        _net.Reset();
        HttpService.Instance.Uid = "";
    }

    /// <summary>Operations that change the board wait until it is ready; the others take effect at once.</summary>
    [Theory]
    [InlineData(2, "move 1234", true)]
    [InlineData(3, "click 12", true)]
    [InlineData(4, "perk 1 2", true)]
    [InlineData(5, "no perk 1 2", false)]
    [InlineData(6, "card of 34", true)]
    [InlineData(7, "no card of 34", false)]
    [InlineData(8, "face 1", false)]
    [InlineData(9, "time", true)]
    [InlineData(1, "", false)]
    public void Board_operations_of_the_other_side_wait_until_the_board_is_ready(int code, string expected, bool waits)
    {
        // Each code gets all four numbers and uses what it needs: a click takes two, a face one.
        // The card's owner, 34, is in none of them and comes from OpInfo.
        _net.HandlePreCustomData(code, 1, 2, 3, 4);
        Assert.Equal(waits ? "" : expected, string.Concat(_log));
        Assert.Equal(waits, _net.HandleNextOperationData());
        // A waiting operation must have run exactly once by now; a second run would double the
        // joined text. Code 1 neither logs nor waits.
        Assert.Equal(expected, string.Concat(_log));
        Assert.False(_net.HandleNextOperationData());
    }

    /// <summary>Otherwise it would be used on this device only.</summary>
    [Theory]
    [InlineData(4, 5)]
    [InlineData(6, 7)]
    public void What_is_cancelled_while_it_waits_is_never_used(int use, int cancel)
    {
        _net.HandlePreCustomData(use, 1, 2, 0, 0);
        _net.HandlePreCustomData(cancel, 1, 2, 0, 0);
        Assert.False(_net.HandleNextOperationData());
        // The cancellation leaves no trace either, whereas code 5 without a waiting perk logs "no
        // perk 1 2".
        Assert.Empty(_log);
    }

    [Fact]
    public void Unreadable_messages_are_dropped()
    {
        _net.HandleCustomNetData(new CustomNetData { DataType = CustomDataType.Move, Content = "{\"FromX\":" });
        _net.HandleCustomData(new WCustomDataResult { CustomData = "nonsense" });
        // True, because an unreadable operation still takes its turn in the queue; it is dropped
        // then, without reaching a callback.
        Assert.True(_net.HandleNextOperationData());
        Assert.Empty(_log);
    }

    /// <summary>A truncated file must not lock the player out.</summary>
    [Fact]
    public void Unreadable_settings_are_reset()
    {
        Preferences.SetString("SLoginParam", "{\"uid\":");
        Assert.Equal("0", new PersistentService().LoadSLoginParam()!.uid);
        // The default is also written back, so the next start finds readable settings.
        Assert.Contains("\"0\"", Preferences.GetString("SLoginParam"));
        Preferences.DeleteKey("SLoginParam");
    }

    [Theory]
    [InlineData("34", 3, 3)]
    [InlineData("100000", 3, 3)]
    [InlineData("100001", 3, 20)]
    [InlineData("a player", 3, 20)]
    [InlineData("34", -1, 20)]
    public void The_servers_room_is_converted_to_a_battles_start_record(string opponent, int level, int expected)
    {
        using var lua = TestScripts.NewMachine();
        // With three dollar signs only triple braces are filled in, so the single and double
        // braces of the Lua tables stay as they are.
        lua.DoString($$$"""
            it = { rounds = 3, round_time = 40000, round_step = 2, color_num = 2, leader_id = "12", random_seed = 4294967301, system_time = 1,
                mode_desc = '[{"id":426},{"id":401}]',
                users = { { uid = "12", cup = 1, max_cup = 9, card_id = 101, card_charge = 20, skin_id = 0, robot_level = 0, monthly_card_level = 0,
                        settle_skin = 0, frame = 0, hof_rank = 0, network_latency = 0, protect_status = true, items = { { item_id = 201, unlock = true } } },
                    { uid = "{{{opponent}}}", cup = 5, max_cup = 6, card_id = 102, card_charge = 30, skin_id = 0, robot_level = {{{level}}}, monthly_card_level = 0,
                        settle_skin = 0, frame = 0, hof_rank = 0, network_latency = 0, avatar = "https://example.org/a.png", avatar_frame = "US", country_code = "DE" } } }
            """);
        var start = _net.Change2WInfo(lua.Global.Get<MatchInfo>("it"));
        // The round time of 40000 is capped at 32767, and the seed 4294967301, which is 2^32 + 5,
        // keeps its low 32 bits: 5. The robot level stays 3 for ids up to 100000; a higher id, one
        // that is no number, or level -1 gives 20.
        Assert.Equal((short.MaxValue, 4, 5u, expected), (start.time, start.colorNum, start.random, start.robotLevel));
        // The country comes from avatar_frame, "US", and not from country_code, "DE". The highest
        // cup is the player's own 9, not the opponent's 6.
        Assert.Equal((101, 102, "US", "https://example.org/a.png", 9), (start.selfCardId, start.cardId, start.countryCode, start.icon, start.maxCup));
        // The modes arrive as JSON text inside the Lua table; their ids are kept in the same
        // order.
        Assert.Equal([426, 401], start.modeArray!);
        // User 12 counts as the own side because the constructor logged in with that id.
        Assert.Equal((201, true, true), (start.selfItemArray![0].itemId, start.selfItemArray[0].unlock, start.selfProtectStatus));
    }
}
