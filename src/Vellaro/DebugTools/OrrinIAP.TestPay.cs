using System.Text.Json;

namespace Vellaro.Tools;

public partial class OrrinIAP
{
    /// <summary>While set, the server delivers orders without payment.</summary>
    public const string TestPayKey = "testPay";

    partial void PayInTest(string orderId, Sale sale, ref bool isTest)
    {
        isTest = Preferences.GetInt(TestPayKey) == 1;
        if (!isTest)
            return;
        VLState = VLPurchaseState.Shipping;
        Http.TestRequestGooglePay(orderId, sale.Order.productID!, reply =>
        {
            try
            {
                var goods = ReadResult(reply ?? "").product!;
                Tools.CloseLoading();
                PurchaseSuccess("");
                Guard.Run(() => sale.OnSuccess1?.Invoke(goods, ""));
                Guard.Run(() => sale.OnSuccess2?.Invoke(Json.Write(goods), ""));
                Guard.Run(SignalBus.OnPurchaseSuccess, "");
            }
            catch (JsonException e)
            {
                Fail(0, e.Message);
            }
        }, Fail);

        void Fail(int code, string message)
        {
            VLDebug.LogError($"[Purchasing]  test payment: {code} {message}");
            RequestFailed();
            ClearOrderTransaction();
            End(sale.OnFailed);
        }
    }
}
