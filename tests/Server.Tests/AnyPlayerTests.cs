using System.Text.Json;

namespace Server.Tests;

public sealed class AnyPlayerTests
{
    private const int Players = 6, Fine = 200;

    private static readonly string[] Pages =
    [
        "MatchService/getMatchInitInfo", "MatchService/getShopInfo", "GiftBagService/loginGift", "ActivityV2Service/findActivityList", "MatchMoreService/getSignInfo",
        "SeasonPassService/getSeasonInfo", "BusinessService/getStageReward", "MatchActivityService/getLeagueReward", "InviteFriend/getFriendRank",
    ];

    /// <summary>Before midnight, after it, and when all events have changed.</summary>
    [Fact]
    public async Task Whoever_comes_can_look_around_and_play_on_any_day()
    {
        Assets.Open(ContentFolder.Find());
        for (var number = 0; number < Players; number++)
        {
            var who = new AnyPlayer(number);
            var clock = new SteppedClock(who.Arrival);
            await using var server = await TestServer.Start(clock);
            var player = await server.LogIn("any");
            who.Become(server.Database, long.Parse(player.Uid), clock.GetUtcNow());
            foreach (var later in new[] { TimeSpan.Zero, TimeSpan.FromMinutes(45), TimeSpan.FromDays(8) })
            {
                clock.Advance(later);
                foreach (var page in Pages)
                    await Ask(page, new { });
                var start = await Ask("MatchMoreService/getMatchBattleInitInfo", new { cardId = 110 });
                clock.Advance(TimeSpan.FromMinutes(4));
                await Ask("BattleService/getBattleSettleInfo", new { roomNo = start.GetProperty("roomNo").GetString(), myScore = 300, oppositeScore = 100 });
            }

            async Task<JsonElement> Ask(string name, object body)
            {
                var answer = await player.Ask(name, body);
                Assert.True(answer.GetProperty("code").GetInt32() == Fine, $"{who}: {name}: {answer}");
                return answer.GetProperty("data");
            }
        }
    }
}
