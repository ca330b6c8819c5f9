namespace Vellaro.Bench;

/// <summary>Attempts to get more from the shop than was paid for.</summary>
internal static class ForgedMoney
{
    private const string Cheapest = "pkg099.vellaro", Dearest = "6coin.vellaro", Usual = "1coin.vellaro";

    public static async Task<Gain> PayLess(Impostor world)
    {
        var liar = await world.LogIn();
        var order = await Order(liar, 50046, Dearest);
        await Pay(liar, Cheapest, liar, order);
        await liar.Ask("GoogleService/buyMonthlyCard", new { productId = Dearest });
        return world.GainOf(liar);
    }

    /// <summary>New accounts bring pocket money of their own.</summary>
    public static async Task<Gain> PayFromAnotherPurse(Impostor world)
    {
        var (liar, other) = (await world.LogIn(), await world.LogIn());
        await Pay(other, Usual, liar, await Order(liar, 50041, Usual));
        await liar.Ask("GoogleService/buyMonthlyCard", new { productId = Usual });
        return world.GainOf(liar);
    }

    /// <summary>Orders goods that are sold once a season, with more pocket money than they cost.</summary>
    public static async Task<Gain> OrderManyTimes(Impostor world)
    {
        const int times = 20, coins = 100;
        var (liar, orders) = (await world.LogIn(), new List<string>());
        world.Server.Clock.Advance(TimeSpan.FromDays(365));
        for (var i = 0; i < times; i++)
            orders.Add(await Order(liar, 50041, Usual));
        foreach (var order in orders)
            await Pay(liar, Usual, liar, order);
        for (var i = 0; i < times; i++)
            await liar.Ask("GoogleService/buyMonthlyCard", new { productId = Usual });
        return world.GainOf(liar) + new Gain(-coins);
    }

    private static async Task<string> Order(TestPlayer player, int goods, string product) =>
        (await player.Ask("GoogleService/getOrder", new { itemID = $"{goods}", productID = product })).GetProperty("data").GetProperty("orderID").GetString()!;

    private static Task Pay(TestPlayer payer, string product, TestPlayer account, string order) =>
        payer.Ask("store/buy", new { productId = product, accountId = account.Uid, profileId = order });
}
