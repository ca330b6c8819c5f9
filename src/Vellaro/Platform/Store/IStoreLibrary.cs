namespace Vellaro.Tools;

/// An app store's billing, as the purchase pipeline needs it. All answers go to the listener on the main thread, except for
/// `PurchaseDeferred`.
public interface IStoreLibrary
{
    /// Empty until connected.
    IReadOnlyList<StoreProduct> Products { get; }

    /// For support: the store's description of the last failure.
    string LastError { get; }

    /// A payment is still pending; passes the product's id. Raised on any thread.
    event Action<string>? PurchaseDeferred;

    /// The ids of the products that may be sold, as JSON.
    void Configure(string catalogue);

    /// On each connection the store delivers all unconfirmed purchases again.
    void Connect(IStoreListener listener);

    /// Account and profile are returned in the receipt. `goods` tells the payer what they buy: goods can share a product.
    void Buy(StoreProduct product, string accountId, string profileId, string goods);

    void Confirm(string productId);
    bool IsDeferred(string productId);
    void Restore(Action<bool> done);
}

public interface IStoreListener
{
    void OnInitialized();
    void OnInitializeFailed(StoreFailure reason, string? message);

    /// False leaves the purchase unconfirmed, so that it is delivered again.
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
