using System.Text.Json;
using Vellaro.Match3;
using Vellaro.Tools;

namespace Vellaro.Bench;

/// <summary>`hall 1000 [seed]`: this many purchases and settlements, queued at once for a server that drops, delays, doubles or
/// garbles one in five. The clock moves as fast as the answers arrive.</summary>
internal static class HallBench
{
    /// <summary>Coins for a win with three stars.</summary>
    private const int Prize = 70;

    /// <summary>The wins needed to unlock the perks and pay for the first.</summary>
    private const int WinsBefore = 8;
    private const double LongestRun = 60;

    public static int Run(string[] args) => RunAsync(args.Length > 0 ? int.Parse(args[0]) : 1000, args.Length > 1 ? int.Parse(args[1]) : 1).Result;

    private static async Task<int> RunAsync(int count, int seed)
    {
        await using var server = await TestServer.Start();
        var player = await server.LogIn("hall");
        var rooms = Enumerable.Range(0, count + WinsBefore).Select(_ => server.AddBattle(player)).ToList();
        foreach (var room in rooms.TakeLast(WinsBefore))
            await player.Ask("BattleService/getBattleSettleInfo", new { roomNo = room, myScore = 300, oppositeScore = 100 });
        player = await server.LogIn("hall");
        var price = player.Coins - (await player.Ask("MatchService/buyGoods", new { type = 11, id = 203 })).GetProperty("data").GetProperty("userProduct").GetProperty("coin").GetInt64();
        player = await server.LogIn("hall");

        using var network = new FaultyNetwork(new Random(seed), server.Clock);
        Log.ToConsole = false;
        Time.Use(server.Clock);
        HttpExchange.Network = network;
        VLTimer.CreateInstance();
        Defines.HttpVal.Uri = server.Address + "/hall";
        var queue = new BestHttpUtil();
        HttpHelper.SetHeaders(queue, player.Token, "1.0.0", "1.0.0");

        var (answers, coins, wrong) = (new int[count], player.Coins, 0);
        for (var i = 0; i < count; i++)
        {
            var isBattle = i % 3 != 2;
            coins += isBattle ? Prize : -price;
            var (place, expected) = (i, coins);
            queue.Post(Defines.HttpVal.Uri + (isBattle ? "/BattleService/getBattleSettleInfo" : "/MatchService/buyGoods"),
                isBattle ? $$"""{"roomNo":"{{rooms[i]}}","myScore":300,"oppositeScore":100}""" : """{"type":11,"id":203}""", null, data =>
                {
                    answers[place]++;
                    var reply = JsonDocument.Parse(data).RootElement;
                    var balance = isBattle ? reply.GetProperty("totalCoin") : reply.GetProperty("userProduct").GetProperty("coin");
                    wrong += balance.GetInt64() == expected ? 0 : 1;
                }, (_, _) => answers[place]++, HttpRetryType.TipRetry);
        }
        var started = TimeProvider.System.GetTimestamp();
        while (answers.Contains(0) && Seconds() < LongestRun)
        {
            SpinWait.SpinUntil(() => network.IsQuiet);
            server.Clock.Advance(TimeSpan.FromSeconds(1.0 / Time.StepsPerSecond));
            GameLoop.Step();
        }
        var seconds = Seconds();
        wrong += (await server.LogIn("hall")).Coins == coins ? 0 : 1;
        Console.WriteLine($"faults: {network.Faults}");
        Console.WriteLine($"stepped-seconds: {Time.UnscaledNow:0} s");
        Console.WriteLine($"seconds: {seconds:0.0} s");
        Console.WriteLine($"unanswered: {answers.Count(times => times == 0)}");
        Console.WriteLine($"answered-twice: {answers.Count(times => times > 1)}");
        Console.WriteLine($"wrong-balances: {wrong}");
        return wrong == 0 && answers.All(times => times == 1) ? 0 : 1;

        double Seconds() => TimeProvider.System.GetElapsedTime(started).TotalSeconds;
    }
}
