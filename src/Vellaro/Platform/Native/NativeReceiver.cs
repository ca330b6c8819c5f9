using Vellaro.Extensions;

namespace Vellaro.Tools;

/// <summary>Receives the device's answers, each through a method called by name, and notifies all listeners.</summary>
public class NativeReceiver : Component
{
    public static event Action<string>? OnRecvIMEI;
    public static event Action<string>? OnRecvOAID;
    public static event Action<string>? OnRecvKorvathLoginResult;
    public static event Action<string>? OnRecvKorvathLoginState;
    public static event Action? OnRewardComplete;
    public static event Action? OnRewardClose;

    /// <summary>Never raised: a video that fails ends like one that the player closed.</summary>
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

    /// <summary>The setting holds the page's address up to the message.</summary>
    // Such as "https://.../optout?media_source=1&info=".
    public void RecvOpenOstrunAdPrivacy(string msg)
    {
        VLDebug.Log("RecvOpenOstrunAdPrivacy " + msg);
        SignalBus.OnReportEvent?.Invoke(VLBuildSettings.Text("ad_privacy_page") + Uri.EscapeDataString(msg));
    }

    /// <summary>Logs can leave the device, so they show just enough of an identifier to recognise it.</summary>
    private static string Hidden(string id) => id.Length > 8 ? id[..4] + "***" : "***";
}
