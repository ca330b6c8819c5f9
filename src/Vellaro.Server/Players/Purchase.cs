namespace Vellaro.Server.Players;

internal enum PurchaseState { Pending, Paid, Cancelled }

/// What the store knows about a purchase.
internal sealed class Purchase
{
    public required string Token { get; init; }
    public long Player { get; init; }
    public required string Product { get; init; }
    public decimal Price { get; init; }

    /// Texts from the game, which the store only passes along.
    public string Account { get; init; } = "";
    public string Profile { get; init; } = "";
    public string Goods { get; init; } = "";

    public long Since { get; init; }
    public PurchaseState State { get; set; }
    public bool IsConfirmed { get; set; }
}

/// What the game will give for a purchase.
internal sealed class Order
{
    public required string Id { get; init; }
    public long Player { get; init; }
    public required string Product { get; init; }

    /// Null for orders from before prices were stored.
    public decimal? Price { get; init; }

    /// The id of a row of goods.
    public int Goods { get; init; }

    /// The client's number for the kind of gift, and the place where it was bought.
    public int Kind { get; init; }
    public string Place { get; init; } = "";
    public long Since { get; init; }
    public bool IsPaidOut { get; set; }
}
