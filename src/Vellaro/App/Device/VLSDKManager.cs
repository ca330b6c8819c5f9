namespace Vellaro.Tools;

/// The makers' kits of the market that the program is built for.
public interface ISDK
{
    void Init();
    string? GetDeeplinkDataParemer(string key, char spl);
    void SetFacebookAutoEventsEnable(bool enable);
}

/// The one way to them. A desktop has none: its kit remembers what it is told.
public class VLSDKManager : OrrinSingleton<VLSDKManager>
{
    private ISDK? _sdk;

    public ISDK SDK => _sdk ??= new DesktopSdk();

    public void Init() => SDK.Init();
    public string? GetDeeplinkDataParemer(string key, char spl) => SDK.GetDeeplinkDataParemer(key, spl);
    public void SetFacebookAutoEventsEnable(bool enable) => SDK.SetFacebookAutoEventsEnable(enable);
    public string GetCurrentChannel(string channel) => "GOOGLE";

    private sealed class DesktopSdk : ISDK
    {
        public void Init() => VLDebug.Log("No kits on a desktop");
        public string? GetDeeplinkDataParemer(string key, char spl) => null;
        public void SetFacebookAutoEventsEnable(bool enable) => VLDebug.Log($"Automatic events: {enable}");
    }
}
