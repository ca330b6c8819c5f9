using System.Text.Json;
using Vellaro.Server.Players;

namespace Vellaro.Server.Hall;

/// <summary>Goods sold for money. The store knows whether a purchase was paid; the order says what it was for.</summary>
internal static class Orders
{
    /// <summary>The amounts spent at which a player reaches the next level.</summary>
    private static readonly int[] PayLevels = [0, 20, 100];

    /// <summary>A shield bought here also covers the defeat just suffered.</summary>
    private const string ResultPage = "battlepage";

    public static object Open(Call call)
    {
        var (player, database) = (call.Player, call.World.Database);
        var row = int.TryParse(call.Text("itemID"), out var id) ? call.World.Tables.Rows("goods_config").Find(id) : null;
        var product = call.Text("productID");
        if (row == null || product == "" || row.Text("product") != product || !IsOnOffer(call, row))
            throw new Refusal(Refusal.NotOnOffer, "This isn't for sale now");
        if (IsUsedUp(call, row))
            throw new Refusal(Refusal.NotYet, "You have this already");
        var order = new Order
        {
            Id = World.NewSecret(),
            Player = player.Id,
            Product = product,
            Price = PriceOf(call, product),
            Goods = id,
            Kind = call.Number("giftType"),
            Place = call.Text("purchaseSource"),
            Since = call.Time.Now,
        };
        database.Save(order);
        database.ForgetOrders(player.Id);
        return new { orderID = order.Id };
    }

    /// <summary>The till checks this before it takes any money, so that nobody pays for something they cannot get.</summary>
    public static bool CanBePaid(Call call, string id, string product) => call.World.Database.FindOrder(id) is { IsPaidOut: false } order
        && order.Player == call.Player.Id && order.Product == product && !IsUsedUp(call, call.World.Tables.Rows("goods_config").Get(order.Goods))
        && PurchasesFor(call, order).TrueForAll(purchase => purchase.State != PurchaseState.Paid);

    /// <summary>Only the ids of the order and the purchase are taken from the receipt.</summary>
    public static object Settle(Call call)
    {
        // One of the stores sends these texts separately.
        var (profile, token) = call.Text("payloadJson", 4096) is { Length: > 0 } payload ? ReadReceipt(payload) : (call.Text("orderId"), call.Text("payToken"));
        var order = call.World.Database.FindOrder(profile);
        if (order == null || PurchasesFor(call, order).Find(purchase => purchase.Token == token) is not { } purchase)
            throw new Refusal(Refusal.BadRequest, "This receipt is not yours");
        switch (PlayMoneyTill.StateOf(purchase, call.Time.Now))
        {
            case PurchaseState.Cancelled:
                throw new Refusal(Refusal.Cancelled, "This purchase was cancelled");
            case PurchaseState.Pending:
                throw new Refusal(Refusal.NotYet, "This purchase is not paid yet");
        }
        if (order.IsPaidOut)
            throw new Refusal(Refusal.PaidOut, "You have this already");
        return Deliver(call, order, purchase);
    }

    /// <summary>For orders without a store: the price still counts as spent.</summary>
    public static object SettleUnpaid(Call call)
    {
        var order = call.World.Database.FindOrder(call.Text("orderId"));
        if (order == null || order.Player != call.Player.Id || order.Product != call.Text("productId") || order.IsPaidOut)
            throw new Refusal(Refusal.BadRequest, "There is no such order");
        return Deliver(call, order, new Purchase { Token = "", Product = order.Product, Price = PriceOf(call, order.Product) });
    }

    /// <summary>The client may have forgotten what the order was for.</summary>
    private static object Deliver(Call call, Order order, Purchase purchase) =>
        new { product = PayOut(call, order, purchase), payLevel = call.Player.PayLevel, goodsId = order.Goods };

    /// <summary>For windows that ask for goods by their product id.</summary>
    public static object SettleNewest(Call call) => PayOutNewest(call, call.Text("productId"));

    public static object SettleSeasonPass(Call call)
    {
        if (SeasonPass.State(call).HasPass)
            throw new Refusal(Refusal.TakenAlready, "You have the pass already");
        var row = call.World.Tables.Rows("goods_config").First(row => row.Text("product") != "" && row.Goods("goods")[0].Id == Good.SeasonPass);
        PayOutNewest(call, row.Text("product"));
        return new { code = 200 };
    }

    private static Granted PayOutNewest(Call call, string product) => Paid(call, product).FirstOrDefault() is (var order, { } purchase)
        ? PayOut(call, order, purchase) : throw new Refusal(Refusal.NotEnough, "This was not paid");

    /// <summary>Orders that are paid but not delivered yet, newest first.</summary>
    private static IEnumerable<(Order Order, Purchase Purchase)> Paid(Call call, string product) =>
        call.World.Database.OrdersOf(call.Player.Id, product).Where(order => !order.IsPaidOut).SelectMany(order => PurchasesFor(call, order)
            .Where(purchase => PlayMoneyTill.StateOf(purchase, call.Time.Now) == PurchaseState.Paid).Take(1).Select(purchase => (order, purchase)));

    /// <summary>The player's own purchases for an order, of the same product and at the same price.</summary>
    private static List<Purchase> PurchasesFor(Call call, Order order) => call.World.Database.PurchasesFor(order.Id).FindAll(purchase =>
        purchase.Player == call.Player.Id && order.Player == call.Player.Id && purchase.Product == order.Product && purchase.Price == (order.Price ?? purchase.Price));

    /// <summary>Paid orders count even before they are delivered.</summary>
    private static bool IsUsedUp(Call call, Content.Row row) => row.Number("limit") is > 0 and var limit
        && Limits.Used(call.Player, row) + Paid(call, row.Text("product")).Count(paid => paid.Order.Goods == row.Number("id")) >= limit;

    private static decimal PriceOf(Call call, string product) =>
        call.World.Tables.Rows("price_config").FirstOrDefault(row => row.Text("productId") == product)?.Amount("price")
            ?? throw new Refusal(Refusal.NotOnOffer, "There is no such product");

    /// <summary>Anything paid for is delivered, whatever has ended in the meantime.</summary>
    private static Granted PayOut(Call call, Order order, Purchase purchase)
    {
        var player = call.Player;
        var row = call.World.Tables.Rows("goods_config").Get(order.Goods);
        order.IsPaidOut = true;
        call.World.Database.Save(order);
        Limits.Count(player, row);
        var spent = player.Ever["spent"] = player.Ever.GetValueOrDefault("spent") + (int)(purchase.Price * 100);
        player.PayLevel = PayLevels.Count(level => spent >= level * 100);
        if (row.Goods("goods").Any(good => good.Id == Good.SeasonPass))
            SeasonPass.State(call).HasPass = true;
        if (order.Place == ResultPage && row.Goods("goods").Any(good => good.Id == Good.Shield))
            Films.GiveBackTrophies(player);
        return row.Number("wheel") is > 0 and var wheel ? Wheel.Turn(call, wheel) : Goods.Give(call, order.Kind, row.Goods("goods"));
    }

    /// <summary>Goods from offers and sales are available while those last, all others always.</summary>
    private static bool IsOnOffer(Call call, Content.Row row) => row.Text("per") switch
    {
        "offer" => Offers.IsOnOffer(call, row.Number("id")),
        "sale" => Events.IsRunning(call, EventId.Sale),
        _ => true,
    };

    private static (string Order, string Token) ReadReceipt(string payload)
    {
        try
        {
            using var receipt = JsonDocument.Parse(payload);
            return (receipt.RootElement.GetProperty("obfuscatedProfileId").GetString() ?? "", receipt.RootElement.GetProperty("purchaseToken").GetString() ?? "");
        }
        catch (Exception e) when (e is JsonException or KeyNotFoundException or InvalidOperationException)
        {
            throw new Refusal(Refusal.BadRequest, "The receipt does not read");
        }
    }
}
