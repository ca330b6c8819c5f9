using Vellaro.Server.Content;
using Vellaro.Server.Hall;
using Vellaro.Server.Players;

namespace Vellaro.Bench;

/// <summary>`wheel 100000`: spins each wheel on the server this often, and checks that all sectors are as likely as the game
/// shows.</summary>
internal static class WheelBench
{
    private const int Players = 8, SpinsAtOnce = 5000;

    public static int Run(string[] args) => RunAsync(args.Length > 0 ? int.Parse(args[0]) : 100_000).Result;

    private static async Task<int> RunAsync(int turns)
    {
        await using var server = await TestServer.Start();
        var tables = new GameTables(ContentFolder.Find());
        var largest = 0.0;
        foreach (var wheel in new[] { Good.Spin, Good.SuperSpin })
        {
            var sectors = Wheel.Prizes(tables, wheel).Length;
            var drawn = (await Task.WhenAll(Enumerable.Range(0, Players).Select(i => Turn(server, $"wheel-{wheel}-{i}", wheel, turns / Players, sectors))))
                .Aggregate((a, b) => [.. a.Zip(b, (x, y) => x + y)]);
            largest = Math.Max(largest, drawn.Max(count => Math.Abs(100.0 * count / drawn.Sum() - 100.0 / sectors)));
        }
        Console.WriteLine($"turns: {turns * 2}");
        Console.WriteLine($"largest-difference-percent: {largest:0.00}");
        return largest <= 0.5 ? 0 : 1;
    }

    private static async Task<int[]> Turn(TestServer server, string device, int wheel, int turns, int sectors)
    {
        var (player, drawn) = (await server.LogIn(device), new int[sectors]);
        for (var i = 0; i < turns; i++)
        {
            if (i % SpinsAtOnce == 0)
                server.Change(long.Parse(player.Uid), state =>
                {
                    state.Goods[wheel] = SpinsAtOnce + 1;
                    state.Parcels.Clear();
                });
            var answer = await player.Ask("MatchService/openSpin", new { spinId = wheel });
            drawn[answer.GetProperty("data").GetProperty("index").GetInt32()]++;
        }
        return drawn;
    }
}
