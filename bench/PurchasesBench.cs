using System.Text.Json;
using Server.Tests;

namespace Vellaro.Bench;

/// `purchases 1000 [seed]`: so many orders, of which some are paid later, some never, some answers are lost, and the server starts anew now
/// and then. Each receipt is tried by a stranger first. All that was paid must be paid out, once, and to nobody else.
internal static class PurchasesBench
{
    private static readonly (int Goods, string Product, int Coins)[] Offers =
        [(50041, "1coin.vellaro", 30), (50042, "2coin.vellaro", 75), (50043, "3coin.vellaro", 150), (50034, "pkg299.vellaro", 0)];

    public static int Run(string[] args) => RunAsync(args.Length > 0 ? int.Parse(args[0]) : 1000, new Random(args.Length > 1 ? int.Parse(args[1]) : 1)).Result;

    private static async Task<int> RunAsync(int count, Random random)
    {
        await using var server = await TestServer.Start();
        var (players, stranger) = (new List<TestPlayer>(), await server.LogIn("stranger"));
        var (paid, cancelled, paidOut, twice, stolen, restarts) = (0, 0, 0, 0, 0, 0);
        for (var i = 0; i < count; i++)
        {
            // Each pack can be had once a season: new buyers come all the time.
            if (i % Offers.Length == 0)
                players.Add(await server.LogIn($"buyer-{players.Count}"));
            var (player, offer) = (players[^1], Offers[i % Offers.Length]);
            var order = (await Data(player, "GoogleService/getOrder", new { itemID = offer.Goods.ToString(), productID = offer.Product })).GetProperty("orderID").GetString()!;
            var isLater = random.Next(5) == 0;
            var bought = await Data(player, "store/buy", new { productId = offer.Product, accountId = player.Uid, profileId = order, later = isLater });
            if (isLater)
            {
                var pays = random.Next(2) == 0;
                bought = await Data(player, "store/settle", new { token = bought.GetProperty("TransactionID").GetString(), pays });
                cancelled += pays ? 0 : 1;
                paid += pays ? 1 : 0;
            }
            else
                paid++;
            if (random.Next(10) == 0)
            {
                restarts++;
                await server.Restart();
            }
            // Whoever died before asking finds the purchase again.
            foreach (var receipt in (await Data(player, "store/connect", new { })).GetProperty("waiting").EnumerateArray())
            {
                var payload = JsonDocument.Parse(receipt.GetProperty("Payload").GetString()!).RootElement.GetProperty("json").GetString()!;
                stolen += await Code(stranger, payload) == 200 ? 1 : 0;
                var code = await Code(player, payload);
                paidOut += code == 200 ? 1 : 0;
                twice += await Code(player, payload) == 200 ? 1 : 0;
                if (random.Next(10) > 0)
                    await Data(player, "store/confirm", new { token = receipt.GetProperty("TransactionID").GetString() });
            }
        }
        Console.WriteLine($"orders: {count}");
        Console.WriteLine($"restarts: {restarts}");
        Console.WriteLine($"paid: {paid}");
        Console.WriteLine($"cancelled: {cancelled}");
        Console.WriteLine($"paid-out: {paidOut}");
        Console.WriteLine($"paid-out-twice: {twice}");
        Console.WriteLine($"to-strangers: {stolen}");
        return paid == paidOut && twice == 0 && stolen == 0 ? 0 : 1;
    }

    private static async Task<int> Code(TestPlayer player, string payload) =>
        (await player.Ask("GoogleService/purchase", new { payloadJson = payload })).GetProperty("code").GetInt32();

    private static async Task<JsonElement> Data(TestPlayer player, string name, object body)
    {
        var answer = await player.Ask(name, body);
        return answer.GetProperty("code").GetInt32() == 200 ? answer.GetProperty("data") : throw new InvalidOperationException($"{name}: {answer}");
    }
}
