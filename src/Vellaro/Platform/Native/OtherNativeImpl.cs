using System.Text.Json.Nodes;
using Vellaro.Tools.Native.Proxy;

namespace Vellaro.Tools.Native;

/// <summary>A device without other apps and services. Shared text can be pasted anywhere, and everybody logs in as the same
/// visitor.</summary>
public class OtherNativeImpl : INativeTools
{
    private const string Visitor = "visitor-1", VisitorToken = "onlyForTryingOutTheLoginWindow";

    public void SetNativeCallback(ICallbackProxy? proxy) { }
    public void SendMessageToNativePlatform(string eventName) { }
    public void SendMessageToNativePlatform(string eventName, int param) { }
    public void SendMessageToNativePlatform(string eventName, bool param) { }
    public void SendMessageToNativePlatform(string eventName, float param) { }
    public void SendMessageToNativePlatform(string eventName, long param) { }
    public void SendMessageToNativePlatform(string eventName, string param) { }
    public string GetAndroidAppSignKeyHash() => "";
    public bool IsVEXOPreinstallApp(string packageId) => false;
    public bool IsAppInstalled(string pkgName) => false;
    public bool IsKorvathInited() => true;
    public void KorvathOpenURL(string url) => App.OpenAddress(url);

    public void ShareTextToMoreApp(string text, string url, Texture? textureData)
    {
        App.Clipboard = text;
        TansyTools.Instance.OpenTextTip(TansyTools.Instance.GetLocalizedString("win.setting.copy.tip"), null);
    }

    public void SendMsg2Korvath(string json)
    {
        VLDebug.Log("SendMsg2Korvath->" + HttpHelper.Masked(json));
        Scenes.FindObject<NativeReceiver>()?.RecvKorvathLoginResult(new JsonObject
        {
            ["uid"] = Visitor, ["token"] = VisitorToken, ["sdkChannel"] = "TEST", ["subSdkChannel"] = "TEST",
        }.ToJsonString());
    }
}
