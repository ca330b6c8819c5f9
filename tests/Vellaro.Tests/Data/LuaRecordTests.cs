using Orrin.Lua;
using Vellaro.Match3.LuaDatas;
using Datas = Vellaro.Match3.Datas;

namespace Vellaro.Tests.Data;

public sealed class LuaRecordTests : IDisposable
{
    private readonly LuaEnv _env = TestScripts.NewMachine();

    public void Dispose() => _env.Dispose();

    private T Global<T>(string script, string name = "it")
    {
        _env.DoString(script);
        return _env.Global.Get<T>(name);
    }

    [Fact]
    public void Records_and_scripts_share_one_table()
    {
        var user = Global<SLoginResult>("""
            it = {nickName = "Ann", isNew = false, countyBlackList = {"US", "CA"}, team = {coin = 5000000000, g_cup = 7}}
            """);
        Assert.Equal(("Ann", false, 5000000000), (user.nickName, user.isNew, user.team!.coin));
        Assert.Equal((1, -1), (user.countyBlackList!.IndexOf("CA"), user.countyBlackList.IndexOf("ca")));

        user.nickName = null;
        user.team.coin = 12;
        Assert.Equal([true, 12], _env.DoString("it.team.g_cup = 8 return it.nickName == nil, it.team.coin"));
        Assert.Equal(8, user.team.g_cup);
        Assert.Equal(user.team, user.team);
        Assert.NotSame(user.team, user.team);
    }

    [Fact]
    public void Missing_numbers_throw_and_missing_records_are_null()
    {
        var goods = Global<CardCommodity>("it = {id = 110, skins = {{skinId = 111001, expireTime = 5}}, param = 3}");
        Assert.Null(goods.param);
        Assert.Equal(1, goods.skins!.Count);
        Assert.Contains("can not assign nil to", Assert.Throws<InvalidCastException>(() => goods.count).Message);
        Assert.Throws<InvalidCastException>(() => goods.skins[0].expireTIme);
    }

    [Theory]
    [InlineData("true")]
    [InlineData("{}")]
    [InlineData("print")]
    [InlineData("CS.System.Numerics.Vector2(1, 2)")]
    [InlineData("require('rapidjson').null")]
    public void Texts_and_lists_are_null_where_the_table_holds_something_else(string value)
    {
        Assert.Null(Global<TeamListMember>($"it = {{nickName = {value}}}").nickName);
        if (value != "{}")
            Assert.Null(Global<SLocalEndInfoResult>($"it = {{medalInfos = {value}}}").medalInfos);
    }

    [Fact]
    public void Nested_lists_and_unknown_enumeration_values_can_be_read()
    {
        var activity = Global<RewardActivityResult>("""
            it = {activityId = 25, activityInfo = {rewardRankList = {{{id = 1, count = 50}}, {{id = 4, count = 2}, {id = 5, count = 1}}}}}
            """);
        Assert.Equal(25, (int)activity.activityId);
        var prizes = activity.activityInfo!.rewardRankList!;
        Assert.Equal((2, 5, 50), (prizes[1].Count, prizes[1][1].id, prizes[0][0].count));
    }

    [Fact]
    public void A_settlement_is_read_by_the_keys_that_scripts_use()
    {
        var end = Global<SLocalEndInfoResult>("""
            it = {modeType = 3, totalCoin = 900, userSummaries = {u1 = {score = 40}}, medalInfos = {{id = 172001, count = 1}},
                  activityList = {{activityId = 13, beginTime = 5}}}
            """);
        Assert.Equal((3, 900), (end.modelType, end.totalCoins));
        end.modelType = 4;
        Assert.Equal(4, end.modeType);
        Assert.Equal((40, 172001), (end.userSummaries!["u1"].score, end.medalInfos![0].id));
        Assert.Equal((Datas.ActivityType.WinStreak, 5), (end.activityList![0].activityId, end.activityList[0].beginTime));
    }

    [Fact]
    public void A_battles_start_can_be_read_from_a_script_table()
    {
        var match = Global<Datas.MatchInfo>("""
            it = {room_no = "r1", random_seed = 4000000000, room_rule = {consecutive = 2},
                  users = {{uid = "a", card_id = 110, items = {{item_id = 201, unlock = true}}, medalInfo = {rank = 1}}, {uid = "b"}}}
            """);
        Assert.Equal(("r1", 4000000000, 2, 2), (match.room_no, match.random_seed, match.room_rule!.consecutive, match.users!.Count));
        var user = match.users[0];
        Assert.Equal((110, 201, true, 1), (user.card_id, user.items![0].item_id, user.items[0].unlock, user.medalInfo!.rank));
    }
}
