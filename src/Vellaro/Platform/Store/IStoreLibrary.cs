namespace Vellaro.Tools;

/// <summary>An app store's billing, as the purchase pipeline needs it. All answers go to the listener on the main thread, except for
/// `PurchaseDeferred`.</summary>
public interface IStoreLibrary
{
    /// <summary>Empty until connected.</summary>
    IReadOnlyList<StoreProduct> Products { get; }

    /// <summary>For support: the store's description of the last failure.</summary>
    string LastError { get; }

    /// <summary>A payment is still pending; passes the product's id. Raised on any thread.</summary>
    event Action<string>? PurchaseDeferred;

    /// <summary>The ids of the products that may be sold, as JSON.</summary>
    void Configure(string catalogue);

    /// <summary>On each connection the store delivers all unconfirmed purchases again.</summary>
    void Connect(IStoreListener listener);

    /// <summary>Account and profile are returned in the receipt. `goods` tells the payer what they buy: goods can share a
    /// product.</summary>
    void Buy(StoreProduct product, string accountId, string profileId, string goods);

    void Confirm(string productId);
    bool IsDeferred(string productId);
    void Restore(Action<bool> done);
}

public interface IStoreListener
{
    void OnInitialized();
    void OnInitializeFailed(StoreFailure reason, string? message);

    /// <summary>False leaves the purchase unconfirmed, so that it is delivered again.</summary>
    bool ProcessPurchase(string productId, string receipt);

    void OnPurchaseFailed(string productId, StoreFailure reason);
}

public sealed record StoreProduct(string Id, string Price, string Currency, decimal Amount);

public enum StoreFailure
{
    Unknown,
    PurchasingUnavailable,
    NoProductsAvailable,
    AppNotKnown,
    DuplicateTransaction,
    UserCancelled,
    PaymentDeclined,
}
