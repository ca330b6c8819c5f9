using Vellaro.Server.Content;

namespace Vellaro.Server.Hall;

/// Goods for coins.
internal static class Shop
{
    // How a client names what it buys; the id is that of the character or the perk.
    private const int OneCard = 3;
    private const int FiveCards = 4;
    private const int FivePerks = 11;
    private const int TwentyPerks = 12;

    private const int MostOfAKind = 9999;

    public static object List(Call call) => new
    {
        updateTime = call.World.Now.ToString(),
        shopProduct = Array.Empty<object>(),
        firstRecharge = false,
    };

    public static object Buy(Call call)
    {
        var (type, id, player) = (call.Number("type"), call.Number("id"), call.Player);
        var isPerk = type is FivePerks or TwentyPerks;
        if (Find(call.World.Tables, type, id) is not { Price: > 0 } pack)
            throw new Refusal(Refusal.NoSuchGoods, "This is not for sale");
        if (player.Coins < pack.Price)
            throw new Refusal(Refusal.NotEnoughCoins, "You have not enough coins");
        var holdings = isPerk ? player.Perks : player.Cards;
        var held = holdings.GetValueOrDefault(id) + pack.Count;
        if (held > MostOfAKind)
            throw new Refusal(Refusal.NoSuchGoods, "You have plenty of these");
        player.Coins -= pack.Price;
        holdings[id] = held;
        return new
        {
            productList = new[] { new { id, count = pack.Count } },
            userProduct = new { coin = player.Coins, userProductList = new[] { new { id, count = held } } },
        };
    }

    private static GameTables.Pack? Find(GameTables tables, int type, int id)
    {
        var (card, perk) = (tables.Cards.GetValueOrDefault(id), tables.Perks.GetValueOrDefault(id));
        return type switch
        {
            OneCard when card != null => new(1, card.Price),
            // The fifth one costs half.
            FiveCards when card != null => new(5, card.Price * 9 / 2),
            FivePerks => perk?.Small,
            TwentyPerks => perk?.Large,
            _ => null,
        };
    }
}
