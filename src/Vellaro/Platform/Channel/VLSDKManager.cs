namespace Vellaro.Tools;

public enum LoginChannel
{
    None,
    WeChat,
    QQ,
}

/// <summary>The third-party kits for the market that the program is built for.</summary>
public interface ISDK
{
    void Init();
    string? GetDeeplinkDataParemer(string key, char spl);
    void Login(LoginChannel channel, string pos);
    void Share(object? info, string channel, int scene);
    void SetFacebookAutoEventsEnable(bool enable);
}

/// <summary>The single access point to the kits.</summary>
public class VLSDKManager : OrrinSingleton<VLSDKManager>
{
    private ISDK? _sdk;

    /// <summary>Markets with real kits set these before start-up.</summary>
    [HiddenFromScripts]
    public static ISocialKit Social { get; set; } = new LocalSocialKit();
    [HiddenFromScripts]
    public static IAttributionKit Attribution { get; set; } = new NotedAttribution();

    public ISDK SDK => _sdk ??= new EnSDK();

    public string? DeeplinkURL
    {
        get => (SDK as EnSDK)?.DeeplinkURL;
        set => (SDK as EnSDK)?.DeeplinkURL = value;
    }

    public void Init() => SDK.Init();
    public void Share(object? info, string channel, int scene) => SDK.Share(info, channel, scene);
    public string? GetDeeplinkDataParemer(string key, char spl) => SDK.GetDeeplinkDataParemer(key, spl);
    public void SetFacebookAutoEventsEnable(bool enable) => SDK.SetFacebookAutoEventsEnable(enable);
    public string GetCurrentChannel(string channel) => "GOOGLE";
}
