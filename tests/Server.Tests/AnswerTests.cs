using System.Reflection;
using System.Text.Json;
using System.Text.Json.Serialization;
using Vellaro.Match3.Datas;
using Vellaro.Server.Content;
using Vellaro.Server.Hall;
using Vellaro.Server.Players;

namespace Server.Tests;

/// <summary>Reads every answer with the game's own records: an unknown name is misspelt on one side or the other.</summary>
public sealed class AnswerTests : IAsyncLifetime
{
    private static readonly JsonSerializerOptions Strict =
        new((JsonSerializerOptions)typeof(Vellaro.Tools.Json).GetField("Options", BindingFlags.Static | BindingFlags.NonPublic)!.GetValue(null)!)
        {
            UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        };

    private TestServer _server = null!;
    private TestPlayer _player = null!;

    public async ValueTask InitializeAsync()
    {
        _server = await TestServer.Start();
        (_player, var friend) = (await _server.LogIn("first"), await _server.LogIn("second"));
        _server.Change(_player, player =>
        {
            (player.Coins, player.Cups, player.MaxCups, player.Spares, player.Team, player.IsConnected) = (100_000, 5000, 5000, 100, 1, true);
            foreach (var id in new[] { 4, 5, 25, 203, 901, 1001, 1002, 1003, 1004, 110601, 130601 })
                player.Goods[id] = 3;
            (player.Until[22], player.Until[23], player.Until[120601]) = (long.MaxValue / 2, long.MaxValue / 2, long.MaxValue / 2);
            player.Parcels.Add(new Parcel { Id = "common", Goods = [new Packed { Id = 1, Count = 5 }] });
            player.Parcels.Add(new Parcel { Id = "season", Source = Source.League, Goods = [new Packed { Id = 1, Count = 5 }] });
            player.Parcels.Add(new Parcel { Id = "box", IsBox = true, Draws = 2, Goods = [new Packed { Id = 20025, Count = 1, Content = [new Good(1005, 1)] }] });
        });
        _server.Change(friend, other => (other.Team, other.Inviter, other.Wins) = (1, long.Parse(_player.Uid), 3));
        _server.Change(_player, player => player.Invited.Add(long.Parse(friend.Uid)));
    }

    public async ValueTask DisposeAsync() => await _server.DisposeAsync();

    [Fact]
    public async Task The_games_records_can_read_every_answer()
    {
        await Expect<SInitInfoResult>("MatchService/getMatchInitInfo");
        await Expect<RSpecialUnlock>("MatchService/getSpecialUnlockInfo");
        await Expect<SNotificationData>("NotificationService/listNotificationNew");
        await Expect<ResultUserGeneralInfo>("UserService/getUserGeneralInfo");
        await Expect<ResultUserGeneralInfo>("UserService/getUserGeneralInfo", new { matchUid = "77" });
        await Expect<UserPhotoProfile>("UserService/modifyAvatar", new { avatar = "Avatar_3" });
        await Expect<SCommonResult>("TeamService/updateNickNameV2", new { nickName = "Ann" });
        await Expect<PlayerRanksResult>("MatchService/getUserRankV2", new { type = "player" });
        await Expect<TeamRanksResult>("MatchService/getUserRankV2", new { type = "team" });
        await Expect<CardCommodity>("SkinService/useSkin", new { cardId = 106, skinId = 110601 });
        await Expect<SAddCoinResult>("TeamService/addUserItem", new { type = "account" });
        await Expect<SFinishTutorialResult>("MatchService/matchTrainSettle", new { level = 1 });

        await Expect<SGetCommodityResult>("MatchService/getShopInfo");
        await ExpectGoods("MatchService/buyGoods", new { type = 11, id = 203 });
        await ExpectGoods("MatchService/buyGoods", new { type = 13, id = 20032 });
        await ExpectGoods("MatchService/openSpin", new { spinId = 4 });
        await ExpectGoods("MatchService/receiveReward", new { type = 1 });
        await Expect<SOpenBoxResult>("MatchService/openBox", new { receiveId = "box" });
        await ExpectGoods("MatchService/confirmReward", new { receiveId = "box" });
        await ExpectGoods("MatchMoreService/receiveCommonReward", new { rid = "common" });
        await Expect<GetSeasonPrizeInfo>("MatchActivityService/getLeagueReward");
        await ExpectGoods("MatchActivityService/receiveSeasonReward");
        await Expect<SCommonResult>("MatchService/confirmLeague");
        await ExpectGoods("MatchActivityService/redeemReward", new { redeemCode = "hello" });

        await Expect<SignInfo>("MatchMoreService/getSignInfo");
        await ExpectGoods("MatchMoreService/sign", new { type = 1 });
        await Expect<SCommonResult>("MatchMoreService/updateStickersStatus", new { stickersId = 1001 });
        await Expect<SReceiveCompensateReward>("MatchMoreService/receiveCompensateReward");
        await Expect<SeasonPassResult>("SeasonPassService/getSeasonInfo");
        await Expect<SeasonPassResult>("SeasonPassService/unlockLevel");
        await ExpectGoods("SeasonPassService/receiveReward", new { level = 1 });

        await Expect<GetRewardItemsParam>("BusinessService/getReward", new { type = 1 });
        await ExpectGoods("BusinessService/receiveReward", new { type = 43 });
        await Expect<AdStageRewardData>("BusinessService/getStageReward");
        _server.Clock.Advance(TimeSpan.FromMinutes(1));
        await Expect<ReceviceStateRewardData>("BusinessService/receiveStageReward", new { index = 0 });
        await Expect<GetGiftReturn>("GiftBagService/loginGift");

        await Expect<TeamListData>("TeamService/getTeamListV2");
        await Expect<TeamInfoResult>("TeamService/getTeamInfo", new { tid = 1 });
        await Expect<SGetTeamItemsResult>("TeamService/getTeamItemsV2", new { tid = 1 });
        var cards = await Expect<TeamHelpCardData>("TeamService/getTeamHelpCard");
        await Expect<SCommonResult>("TeamService/sendHelpV2", new { cardId = cards.cardList![0].id });
        await Expect<SCommonResult>("TeamService/leaveTeamV2");
        await Expect<SCreateTeamResult>("TeamService/creatTeamV2", new { name = "The Owls" });
        await Expect<List<SFriendMember>>("FriendService/getFacebookFriendList");
        await Expect<List<InviteFriendsRankMember>>("InviteFriend/getFriendRank");
        await Expect<InputInviteCodeFriends>("InviteFriend/getUserFriends");
        await Expect<InviteFriendsCodeData>("InviteFriend/getUserInvite");
        await Expect<InviteFriendsRewardData>("InviteFriend/receiveInviterReward");
    }

    /// <summary>A whole season, to cover each event both while it runs and while it is on show.</summary>
    [Fact]
    public async Task The_games_records_can_read_every_event()
    {
        var met = new HashSet<ActivityType>();
        for (var day = 0; day < 56; day++, _server.Clock.Advance(TimeSpan.FromDays(1)))
        {
            await Battle();
            foreach (var found in (await Expect<ActivityInfoV2>("ActivityV2Service/findActivityList")).items!)
                if (met.Add(found.activityId))
                    await Expect<ActivityInfoListV2>("ActivityV2Service/findActivity", new { aid = (int)found.activityId });
            await Expect<RewardActivitysResult>("MatchActivityService/getActivityInfo");
        }
        Assert.Equal(new GameTables(ContentFolder.Find()).Rows("event_config").Count, met.Count);
    }

    [Fact]
    public async Task Pictures_that_answers_refer_to_can_be_downloaded()
    {
        var news = (await Expect<SNotificationData>("NotificationService/listNotificationNew")).after!.Where(item => item.type == 2).Select(item => item.content!);
        var friends = (await Expect<List<SFriendMember>>("FriendService/getFacebookFriendList")).Select(friend => friend.icon!);
        using var http = new HttpClient();
        foreach (var address in news.Concat(friends))
        {
            using var codec = SkiaSharp.SKCodec.Create(new MemoryStream(await http.GetByteArrayAsync(address)));
            Assert.Equal(address.EndsWith(".gif") ? 12 : 0, codec.FrameCount);
        }
    }

    private async Task Battle()
    {
        var start = await Expect<SLocalInitInfoResult>("MatchMoreService/getMatchBattleInitInfo", new { cardId = 106, itemList = new[] { 201 } });
        _server.Clock.Advance(TimeSpan.FromMinutes(2));
        var end = await _player.Ask("BattleService/getBattleSettleInfo", new { start.roomNo, myScore = 90, oppositeScore = 30 });
        Read<List<ActivityInfoListV2>>("settlement", end.GetProperty("data").GetProperty("activityList"));
    }

    private Task<SPurchaseCommodityResult> ExpectGoods(string name, object? body = null) => Expect<SPurchaseCommodityResult>(name, body);

    private async Task<T> Expect<T>(string name, object? body = null)
    {
        var answer = await _player.Ask(name, body ?? new { });
        Assert.True(answer.GetProperty("code").GetInt32() == 200, $"{name}: {answer}");
        return Read<T>(name, answer.GetProperty("data"));
    }

    private static T Read<T>(string name, JsonElement data)
    {
        try
        {
            return data.Deserialize<T>(Strict)!;
        }
        catch (JsonException e)
        {
            Assert.Fail($"{name}: {e.Message}\n{data}");
            throw;
        }
    }
}
