using Vellaro.Extensions;

namespace Vellaro.Tools;

/// Takes the device's answers, each by the name of a method, and tells everybody who waits for them.
public class NativeReceiver : Component
{
    public static event Action<string>? OnRecvIMEI;
    public static event Action<string>? OnRecvOAID;
    public static event Action<string>? OnRecvKorvathLoginResult;
    public static event Action<string>? OnRecvKorvathLoginState;
    public static event Action? OnRewardComplete;
    public static event Action? OnRewardClose;

    /// Nothing tells of it: a film that failed ends like one that was left.
    public static event Action? OnRewardDisplayFailed { add { } remove { } }

    protected override void OnCreated() => Object.KeepAcrossScenes();

    public void RecvIMEI(string imei)
    {
        VLDebug.Log("RecvKorvathLoginResult->imei:" + Hidden(imei));
        OnRecvIMEI?.Invoke(imei);
    }

    public void RecvOAID(string oaid)
    {
        VLDebug.Log("RecvKorvathLoginResult->oaid:" + Hidden(oaid));
        OnRecvOAID?.Invoke(oaid);
    }

    public void RecvKorvathLoginResult(string json)
    {
        VLDebug.Log("RecvKorvathLoginResult->json:" + HttpHelper.Masked(json));
        OnRecvKorvathLoginResult?.Invoke(json);
    }

    public void RecvKorvathLoginState(string loginState)
    {
        VLDebug.Log("RecvKorvathLoginResult->loginState:" + loginState);
        OnRecvKorvathLoginState?.Invoke(loginState);
    }

    public void RecvOnADComplete(string msg) => OnRewardComplete?.Invoke();

    public void RecvOnReward(string msg)
    {
        VLDebug.Log("RecvOnReward");
        OnRewardComplete?.Invoke();
    }

    public void RecvOnADClose(string msg)
    {
        TansyTools.Instance.CloseLoading();
        OnRewardClose?.Invoke();
    }

    public void RecvOnRewardError(string msg)
    {
        TansyTools.Instance.CloseLoading();
        SignalBus.OstrunOnAdComplete?.Invoke(false, true);
    }

    /// The setting names the page up to the text that it is told, such as "https://.../optout?media_source=1&info=".
    public void RecvOpenOstrunAdPrivacy(string msg)
    {
        VLDebug.Log("RecvOpenOstrunAdPrivacy " + msg);
        SignalBus.OnReportEvent?.Invoke(VLBuildSettings.Text("ad_privacy_page") + Uri.EscapeDataString(msg));
    }

    /// Logs can leave the device: enough of an identifier to recognise it.
    private static string Hidden(string id) => id.Length > 8 ? id[..4] + "***" : "***";
}
