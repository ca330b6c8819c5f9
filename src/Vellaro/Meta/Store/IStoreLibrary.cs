namespace Vellaro.Tools;

/// The billing of an app store, as the purchase pipeline needs it. All answers come to the listener, on the main thread but for
/// `PurchaseDeferred`.
public interface IStoreLibrary
{
    /// Empty until connected.
    IReadOnlyList<StoreProduct> Products { get; }

    /// For support: what the store says of the last failure.
    string LastError { get; }

    /// A payment that is still on its way, by the product's id. Any thread.
    event Action<string>? PurchaseDeferred;

    /// The product ids that may be sold, as JSON.
    void Configure(string catalogue);

    /// At each connection the store hands over every purchase that was not confirmed.
    void Connect(IStoreListener listener);

    /// Account and profile come back in the receipt. `goods` is for the payer: one product can be the price of many things.
    void Buy(StoreProduct product, string accountId, string profileId, string goods);

    void Confirm(string productId);
    bool IsDeferred(string productId);
    void Restore(Action<bool> done);
}

public interface IStoreListener
{
    void OnInitialized();
    void OnInitializeFailed(StoreFailure reason, string? message);

    /// False: the purchase stays unconfirmed and comes again.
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
