using Vellaro.Tools.Native.Proxy;

namespace Vellaro.Tools.Native;

/// <summary>Services that the device provides to the game.</summary>
public interface INativeTools
{
    void SetNativeCallback(ICallbackProxy? proxy);
    void SendMessageToNativePlatform(string eventName);
    void SendMessageToNativePlatform(string eventName, int param);
    void SendMessageToNativePlatform(string eventName, bool param);
    void SendMessageToNativePlatform(string eventName, float param);
    void SendMessageToNativePlatform(string eventName, long param);
    void SendMessageToNativePlatform(string eventName, string param);
    string GetAndroidAppSignKeyHash();
    bool IsVEXOPreinstallApp(string packageId);
    void ShareTextToMoreApp(string text, string url, Texture? textureData);
    bool IsAppInstalled(string pkgName);

    /// <summary>A command for the channel's login, such as {"key": "login"}. The answer arrives through `NativeReceiver`.</summary>
    void SendMsg2Korvath(string json);
    bool IsKorvathInited();
    void KorvathOpenURL(string url);
}

/// <summary>The single access point to the device, for native code and scripts.</summary>
public static class NativeTools
{
    private static readonly Lock syslock = new();
    private static INativeTools? _nativeToolsImpl;

    /// <summary>Platforms with their own services set this before the first use.</summary>
    [HiddenFromScripts]
    public static INativeTools NativeToolsImplInstance
    {
        get
        {
            lock (syslock)
                return _nativeToolsImpl ??= new OtherNativeImpl();
        }
        set
        {
            lock (syslock)
                _nativeToolsImpl = value;
        }
    }

    public static void SetNativeCallback(ICallbackProxy? proxy) => NativeToolsImplInstance.SetNativeCallback(proxy);
    public static void SendMessageToNativePlatform(string eventName) => NativeToolsImplInstance.SendMessageToNativePlatform(eventName);
    public static void SendMessageToNativePlatform(string eventName, int param) => NativeToolsImplInstance.SendMessageToNativePlatform(eventName, param);
    public static void SendMessageToNativePlatform(string eventName, bool param) => NativeToolsImplInstance.SendMessageToNativePlatform(eventName, param);
    public static void SendMessageToNativePlatform(string eventName, float param) => NativeToolsImplInstance.SendMessageToNativePlatform(eventName, param);
    public static void SendMessageToNativePlatform(string eventName, long param) => NativeToolsImplInstance.SendMessageToNativePlatform(eventName, param);
    public static void SendMessageToNativePlatform(string eventName, string param) => NativeToolsImplInstance.SendMessageToNativePlatform(eventName, param);
    public static string GetAndroidAppSignKeyHash() => NativeToolsImplInstance.GetAndroidAppSignKeyHash();
    public static bool IsVEXOPreinstallApp(string packageId) => NativeToolsImplInstance.IsVEXOPreinstallApp(packageId);
    public static void ShareTextToMoreApp(string text, string url, Texture? textureData) => NativeToolsImplInstance.ShareTextToMoreApp(text, url, textureData);
    public static bool IsAppInstalled(string pkgName) => NativeToolsImplInstance.IsAppInstalled(pkgName);
    public static void SendMsg2Korvath(string json) => NativeToolsImplInstance.SendMsg2Korvath(json);
    public static bool IsKorvathInited() => NativeToolsImplInstance.IsKorvathInited();
    public static void KorvathOpenURL(string url) => NativeToolsImplInstance.KorvathOpenURL(url);

    public static NativeDefaultReceiverGameObject AddDefaultNativeReceiver() => NativeFactory.GetDefaultNativeComponent();
    public static T AddNativeReceiver<T>() where T : NativeReceiverGameObject => NativeFactory.GetComponent<T>();
}
