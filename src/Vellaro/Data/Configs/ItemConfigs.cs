namespace Vellaro.Match3.Datas;

// Rows of the item catalogue, the perks and the store products.

public class IdConfig
{
    public string? param { get; internal set; }  // for fire items: games or seconds
    public int id { get; internal set; }
    public int type { get; internal set; }  // boxes 2, 5, 6, 32; skins for a day 18, for five uses 19
    public string? name { get; internal set; }
    public string? icon { get; internal set; }
    public string? localizeKey { get; internal set; }
    public int goods_id { get; internal set; }  // for skin items: the skin
    public int card_id { get; internal set; }  // for skin items: the character that wears it

    /// <summary>Coins lie in heaps, and the more there are, the larger is their picture.</summary>
    public string? IconOf(int count) => (Match3Util.GetIdType(id), count) switch
    {
        (IdType.coin, >= 1000) => "Coins_chest",
        (IdType.coin, >= 500) => "Coins_many",
        (IdType.coin, >= 200) => "Coins_some",
        _ => icon,
    };
}

public class PropConfig
{
    public int id { get; internal set; }
    public string? icon { get; internal set; }
    public string? click { get; internal set; }
    public int item1_count { get; internal set; }
    public int item1_price { get; internal set; }
    public int item2_count { get; internal set; }
    public int item2_price { get; internal set; }
    public int unlocks { get; internal set; }
    public string? name { get; internal set; }
    public int price { get; internal set; }
}

public class PriceConfig
{
    public int id { get; internal set; }
    public string? productId { get; internal set; }
    public float price { get; internal set; }  // US dollars
    public string? title { get; internal set; }
    public string? desc { get; internal set; }
    public string? iapProductId { get; }  // no table fills it
}
