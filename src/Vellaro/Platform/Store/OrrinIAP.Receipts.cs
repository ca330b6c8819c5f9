using System.Text.Json;
using System.Text.Json.Nodes;

namespace Vellaro.Tools;

// What stores report about a purchase.
public partial class OrrinIAP
{
    private const decimal MicrosPerUnit = 1_000_000m;

    public class VLReceipt
    {
        public string payloadJson = "", orderId = "", productId = "", price_currency_code = "";
        public long price_amount_micros;
    }

    /// <summary>The server's order id is sent as the profile id.</summary>
    public class VLGoogleReceipt : VLReceipt
    {
        public string skuDetails = "", obfuscatedProfileId = "";
    }

    public class VLAppleReceipt : VLReceipt
    {
        public string transactionId = "";
    }

    public class ProductReceipt
    {
        public string Payload = "", Store = "", TransactionID = "";
    }

    /// <summary>JSON within JSON: the payload holds the purchase and the product, each as a JSON string.</summary>
    private static VLGoogleReceipt? HandleGoogleReceiptJson(string receiptJson)
    {
        try
        {
            var payload = Parse(Parse(receiptJson)["Payload"]);
            var (text, details) = ((string)payload["json"]!, (string)payload["skuDetails"]![0]!);
            var (purchase, product) = (Parse(text), Parse(details));
            return new VLGoogleReceipt
            {
                payloadJson = text,
                skuDetails = details,
                orderId = (string?)purchase["orderId"] ?? "",
                productId = (string)purchase["productId"]!,
                obfuscatedProfileId = (string)purchase["obfuscatedProfileId"]!,
                price_currency_code = (string)product["price_currency_code"]!,
                price_amount_micros = (long)product["price_amount_micros"]!,
            };
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException or ArgumentException or NullReferenceException or FormatException)
        {
            VLDebug.LogError("[Purchasing]  HandleReceiptJson  error->" + e.Message);
            return null;
        }
    }

    private static JsonNode Parse(JsonNode? text) => JsonNode.Parse((string)text!)!;

    /// <summary>For stores with the other receipt format.</summary>
    public VLAppleReceipt HandleAppleReceiptJson(string productID, string receiptJson)
    {
        LoadOrderTransaction();
        var receipt = Json.Read<ProductReceipt>(receiptJson) ?? new ProductReceipt();
        if (productID == _curOrderTransaction.ProductID)
            _curOrderTransaction.TransactionID = receipt.TransactionID;
        SaveOrderTransaction();
        var (currency, _, _) = GetCurrencyAndPrice(productID);
        return new VLAppleReceipt
        {
            payloadJson = receipt.Payload,
            productId = productID,
            transactionId = receipt.TransactionID,
            orderId = _curOrderTransaction.OrderID,
            price_currency_code = currency,
            price_amount_micros = (long)((Find(productID)?.Amount ?? 0m) * MicrosPerUnit),
        };
    }

    /// <summary>Also returns the price in whole units.</summary>
    public (string currency, string priceText, long price) GetCurrencyAndPrice(string productId) =>
        Find(productId) is { } product ? (product.Currency, product.Price, Convert.ToInt64(product.Amount)) : ("", "", 0L);
}
