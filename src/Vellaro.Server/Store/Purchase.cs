namespace Vellaro.Server.Store;

internal enum PurchaseState { Pending, Paid, Cancelled }

/// What the store knows of a purchase.
internal sealed class Purchase
{
    public required string Token { get; init; }
    public long Player { get; init; }
    public required string Product { get; init; }
    public decimal Price { get; init; }

    /// Texts of the game's, which the store only carries.
    public string Account { get; init; } = "";
    public string Profile { get; init; } = "";
    public string Goods { get; init; } = "";

    public long Since { get; init; }
    public PurchaseState State { get; set; }
    public bool IsConfirmed { get; set; }
}

/// What the game wants to give for a purchase.
internal sealed class Order
{
    public required string Id { get; init; }
    public long Player { get; init; }
    public required string Product { get; init; }

    /// A row of goods.
    public int Goods { get; init; }

    /// What the client calls the gift's kind, and the place where it was bought.
    public int Kind { get; init; }
    public string Place { get; init; } = "";
    public long Since { get; init; }
    public bool IsPaidOut { get; set; }
}
