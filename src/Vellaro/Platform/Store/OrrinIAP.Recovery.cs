using System.Text.Json;

namespace Vellaro.Tools;

// Purchases that no window is waiting for any more, and payments that take a while.
public partial class OrrinIAP
{
    public const string OrderTransactionKey = "OrderTransaction";
    private const string DeferredOrderKey = "DeferredOrder";

    /// <summary>Purchases that the server has refused to settle since the start; they are delivered again after the next one.</summary>
    private readonly HashSet<string> _refused = [];

    public class OrderTransaction
    {
        public string OrderID = "", ProductID = "", TransactionID = "";
    }

    private OrderTransaction _curOrderTransaction = new();

    /// <summary>The order whose payment is still pending.</summary>
    public string _deferredOrder
    {
        get => Preferences.GetString(DeferredOrderKey);
        set => Preferences.SetString(DeferredOrderKey, value);
    }

    /// <summary>Skips the first connection, as the player may not be logged in yet.</summary>
    private void RecoverPurchase(VLGoogleReceipt receipt)
    {
        if (_initCount < 2)
        {
            VLDebug.Log("[Purchasing]  First Initialize! Recover not executed");
            return;
        }
        if (_refused.Contains(receipt.obfuscatedProfileId))
            return;
        VLDebug.Log("[Purchasing]  RecoverPurchase");
        DropWaiting();
        VLState = VLPurchaseState.Shipping;
        Http.RequestPurchase(receipt.payloadJson, receipt.skuDetails, reply => HandleRecoverSuccess(reply ?? "", receipt.productId), (code, _) =>
        {
            if (!HandleRecoverFailed(code, receipt.productId))
                _refused.Add(receipt.obfuscatedProfileId);
        }, IsDeferredOrder(receipt.obfuscatedProfileId));
    }

    private void HandleRecoverSuccess(string resultStr, string productId)
    {
        HandleRecoverPurchase(resultStr);
        PurchaseSuccess(productId);
    }

    private void HandleRecoverPurchase(string resultStr)
    {
        try
        {
            var result = ReadResult(resultStr);
            _recoverResults.Add(result.product!);
            Guard.Run(SignalBus.OnSoldElsewhere, result.goodsId);
            if (MainPageController.Instance.Alive())
                Guard.Run(SignalBus.OnRecoverPurchase);
        }
        catch (JsonException e)
        {
            VLDebug.LogError("[Purchasing]  RecoverPurchase Deserialize Error->" + e.Message);
        }
    }

    /// <summary>True when there is nothing left to settle.</summary>
    private bool HandleRecoverFailed(int code, string productId)
    {
        VLDebug.Log($"[Purchasing]  Not recovered: {code}");
        FinishPurchase();
        if (code is not (PaidOutAlready or Cancelled))
            return false;
        PurchaseSuccess(productId);
        return true;
    }

    /// <summary>The store has accepted the purchase but not received the money yet.</summary>
    private void HandleDeferred(VLGoogleReceipt receipt, Action? onDeferred)
    {
        _deferredOrder = receipt.obfuscatedProfileId;
        Tools.OpenTip(Defines.LocalLizedKey.PurchaseErrorTitle, Defines.LocalLizedKey.PurchasePendingContent,
            Defines.LocalLizedKey.PurchaseErrorBtn, () => SignalBus.OnPurchasePendingContentClose?.Invoke());
        End(onDeferred);
    }

    /// <summary>May be called on any thread.</summary>
    private void OnDeferred(string productId) => OrrinMainThreadDispatcher.Instance.Enqueue(() =>
    {
        if (TakeAction(a => a.ProductId == productId) is { } action)
            End(action.OnDeferred);
    });

    /// <summary>Clears the mark if it belongs to a different order.</summary>
    private bool IsDeferredOrder(string orderId)
    {
        var isDeferred = orderId != "" && _deferredOrder == orderId;
        if (!isDeferred)
            _deferredOrder = "";
        return isDeferred;
    }

    public void LoadOrderTransaction()
    {
        if (Preferences.GetString(OrderTransactionKey) is { Length: > 0 } text)
            _curOrderTransaction = Json.Read<OrderTransaction>(text) ?? new();
    }

    public void SaveOrderTransaction()
    {
        Preferences.SetString(OrderTransactionKey, Json.Write(_curOrderTransaction));
        Preferences.Save();
    }

    public void ClearOrderTransaction()
    {
        _curOrderTransaction = new();
        SaveOrderTransaction();
    }

    public void RemoveOrderTransactionKey() => Preferences.DeleteKey(OrderTransactionKey);

    public void RestoreButtonClick() => library.Restore(OnTransactionsRestored);
    public void OnTransactionsRestored(bool success) => VLDebug.Log($"[Purchasing]  Transactions restored. {success}");
}
