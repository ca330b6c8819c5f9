using System.Text.Json.Nodes;

namespace Vellaro.Tools;

/// <summary>A store where everything is paid for with play money. The server runs its till; this is the client side with its
/// dialog.</summary>
public class PlayMoneyStore : IStoreLibrary
{
    private const int NotEnough = 4129;

    private readonly Dictionary<string, string> _tokens = [];
    private readonly HashSet<string> _deferred = [];

    /// <summary>Receipts that arrived while another purchase of the same product was still being delivered.</summary>
    private readonly List<Receipt> _held = [];
    private IStoreListener? _listener;
    private HashSet<string> _catalogue = [];
    private Till _till = new();
    private int _connections;

    public event Action<string>? PurchaseDeferred;

    public IReadOnlyList<StoreProduct> Products { get; private set; } = [];
    public string LastError { get; private set; } = "";

    /// <summary>What is left of today's play money, for the shop to display.</summary>
    public double Purse => (double)_till.purse;

    /// <summary>Deferred payments that are still open, oldest first.</summary>
    public IReadOnlyList<Owed> Owing => _till.owed;

    /// <summary>Called when the purse or the open payments change, except by connecting.</summary>
    public Action? Changed { get; set; }

    public void Configure(string catalogue) =>
        _catalogue = [.. JsonNode.Parse(catalogue)!["products"]!.AsArray().Select(product => (string)product!["id"]!)];

    public void Connect(IStoreListener listener)
    {
        _listener = listener;
        // The reply contains them again.
        _held.Clear();
        HttpService.Instance.RequestStore<Till>("connect", [], till =>
        {
            _till = till ?? new Till();
            Products = [.. _till.products.Where(p => _catalogue.Contains(p.productId))
                .Select(p => new StoreProduct(p.productId, p.price, p.currency, p.micros / 1_000_000m))];
            if (Products.Count == 0)
                listener.OnInitializeFailed(StoreFailure.NoProductsAvailable, null);
            else
            {
                listener.OnInitialized();
                HandOver(_till.waiting);
            }
        }, (_, message) => listener.OnInitializeFailed(StoreFailure.PurchasingUnavailable, message));
    }

    /// <summary>Asks for the purse again if pocket money has arrived since the last time.</summary>
    public void Recount()
    {
        if (_till.fillsAt == 0 || TansyTools.Instance.GetTimeStamp() < _till.fillsAt)
            return;
        _till.fillsAt = 0;
        Refresh();
    }

    private void Refresh() => HttpService.Instance.RequestStore<Till>("connect", [], till =>
    {
        (_till.purse, _till.fillsAt, _till.owed) = (till?.purse ?? _till.purse, till?.fillsAt ?? 0, till?.owed ?? _till.owed);
        Guard.Run(Changed);
    }, null);

    public void Buy(StoreProduct product, string accountId, string profileId, string goods) => Ask(product, goods, choice =>
    {
        if (choice is "buy" or "later")
            Pay(product, choice == "later", accountId, profileId, goods);
        else
            _listener?.OnPurchaseFailed(product.Id, StoreFailure.UserCancelled);
    });

    /// <summary>Only gets the product, so of several purchases of one product it confirms the one delivered last.</summary>
    public virtual void Confirm(string productId)
    {
        if (!_tokens.Remove(productId, out var token))
            return;
        HttpService.Instance.RequestStore<string>("confirm", new() { ["token"] = token }, null, null);
        if (_held.Find(receipt => receipt.productId == productId) is not { } next)
            return;
        _held.Remove(next);
        HandOver([next]);
    }

    public bool IsDeferred(string productId) => _deferred.Contains(productId);

    public void Restore(Action<bool> done) => HttpService.Instance.RequestStore<Till>("connect", [], till =>
    {
        HandOver(till?.waiting ?? []);
        done(true);
    }, (_, _) => done(false));

    /// <summary>The answer is "buy", "later" or "cancel".</summary>
    protected virtual void Ask(StoreProduct product, string goods, Action<string> answer)
    {
        var view = ConfigResourceLoader.Instance.StoreDialogPrefab is { } template ? Templates.Instantiate(template).GetComponent<UIStoreDialogView>() : null;
        if (view == null)
        {
            answer("cancel");
            return;
        }
        (view.Goods, view.Price, view.IsShort, view.Answer) = (goods, product.Price, () => _till.purse < product.Amount, answer);
        view.Ask();
    }

    private void Pay(StoreProduct product, bool later, string accountId, string profileId, string goods) =>
        HttpService.Instance.RequestStore<Receipt>("buy", new()
        {
            ["productId"] = product.Id, ["accountId"] = accountId, ["profileId"] = profileId, ["goods"] = goods, ["later"] = later,
        }, receipt =>
        {
            if (receipt is not { TransactionID: not "" })
            {
                // If it was paid for, the next connection delivers it.
                _listener?.OnPurchaseFailed(product.Id, StoreFailure.Unknown);
                return;
            }
            _till.purse -= product.Amount;
            if (later)
            {
                _deferred.Add(product.Id);
                _till.owed.Add(new Owed { token = receipt.TransactionID, goods = goods, price = product.Price, amount = product.Amount });
                PurchaseDeferred?.Invoke(product.Id);
            }
            else
            {
                _deferred.Remove(product.Id);
                // This purchase replaces a deferred one; paying for both would charge the player twice.
                foreach (var same in _till.owed.FindAll(owed => owed.goods == goods))
                    Settle(same, false);
            }
            Guard.Run(Changed);
            HandOver([receipt]);
            // There is nothing to confirm before it is paid.
            if (later)
                _tokens.Remove(product.Id);
        }, (code, message) =>
        {
            LastError = message;
            _listener?.OnPurchaseFailed(product.Id, code == NotEnough ? StoreFailure.PaymentDeclined : StoreFailure.Unknown);
        });

    /// <summary>The player pays for a deferred purchase or cancels it. The till takes no money for what can't be had any more.</summary>
    public void Settle(Owed owed, bool pays)
    {
        _till.owed.Remove(owed);
        if (!pays)
            _till.purse += owed.amount;
        Guard.Run(Changed);
        HttpService.Instance.RequestStore<Receipt>("settle", new() { ["token"] = owed.token, ["pays"] = pays }, receipt =>
        {
            if (!pays)
                return;
            _deferred.Remove(receipt!.productId);
            if (_tokens.ContainsKey(receipt.productId))
                _held.Add(receipt);
            else
                HandOver([receipt]);
        }, (_, _) =>
        {
            Refresh();
            if (pays)
                TansyTools.Instance.OpenTextTip(TansyTools.Instance.GetLocalizedString("store.owed.closed"), null);
        });
    }

    /// <summary>Delivers one purchase of each product at a time, and another on the next connection.</summary>
    private void HandOver(List<Receipt> receipts)
    {
        _connections++;
        foreach (var product in receipts.GroupBy(receipt => receipt.productId).Select(group => group.ToArray()))
        {
            var receipt = product[_connections % product.Length];
            _tokens[receipt.productId] = receipt.TransactionID;
            _listener?.ProcessPurchase(receipt.productId, Json.Write(receipt));
        }
    }

    private sealed class Till
    {
        public List<Offer> products = [];
        public List<Receipt> waiting = [];
        public List<Owed> owed = [];
        public decimal purse;

        /// <summary>When the next pocket money arrives, in milliseconds since 1970.</summary>
        public long fillsAt;
    }

    private sealed class Offer
    {
        public string productId = "", price = "", currency = "";
        public long micros;
    }

    private sealed class Receipt
    {
        public string Payload = "", Store = "", TransactionID = "", productId = "";
    }

    /// <summary>A deferred payment.</summary>
    public sealed class Owed
    {
        public string token = "", goods = "", price = "";
        public decimal amount;
    }
}
