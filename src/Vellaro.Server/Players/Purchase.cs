namespace Vellaro.Server.Players;

internal enum PurchaseState { Pending, Paid, Cancelled }

/// <summary>What the store knows about a purchase.</summary>
internal sealed class Purchase
{
    public required string Token { get; init; }
    public long Player { get; init; }
    public required string Product { get; init; }
    public decimal Price { get; init; }

    /// <summary>Texts from the game, which the store only passes along.</summary>
    public string Account { get; init; } = "";
    public string Profile { get; init; } = "";
    public string Goods { get; init; } = "";

    public long Since { get; init; }
    public PurchaseState State { get; set; }
    public bool IsConfirmed { get; set; }
}

/// <summary>What the game will give for a purchase.</summary>
internal sealed class Order
{
    public required string Id { get; init; }
    public long Player { get; init; }
    public required string Product { get; init; }

    /// <summary>Null for orders from before prices were stored.</summary>
    public decimal? Price { get; init; }

    /// <summary>The id of a row of goods.</summary>
    public int Goods { get; init; }

    /// <summary>The client's number for the kind of gift, and the place where it was bought.</summary>
    public int Kind { get; init; }
    public string Place { get; init; } = "";
    public long Since { get; init; }
    public bool IsPaidOut { get; set; }
}
