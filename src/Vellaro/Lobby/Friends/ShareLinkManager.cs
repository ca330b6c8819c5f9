using Vellaro.Tools.Native;

namespace Vellaro.Match3.Managers;

/// <summary>Shares a link with friends through the social network's app, or through whatever else the device offers.</summary>
public class ShareLinkManager : Singleton<ShareLinkManager>
{
    private const string SocialApp = "com.facebook.katana";

    public void ShareLink(string url, string title, string des, Action? onComplete)
    {
        TansyTools.Instance.CopyString2Clipboard($"{url}\n{des}");
        if (NativeTools.IsAppInstalled(SocialApp))
            ShareToFB(url, title, des, onComplete);
        else
            ShareToMoreApp(url, des, onComplete);
    }

    public void ShareToFB(string url, string title, string des, Action? onComplete) =>
        VLSDKManager.Social.ShareLink(GetURL(url).AbsoluteUri, title, des, _ => onComplete?.Invoke());

    public void ShareToMoreApp(string url, string des, Action? onComplete)
    {
        NativeTools.ShareTextToMoreApp($"{url}\n{des}", "", null);
        onComplete?.Invoke();
    }

    public Uri GetURL(string url) => new(url);
    public string EscapeURL(string str) => Uri.EscapeDataString(str);
    public string UnEscapeURL(string str) => Uri.UnescapeDataString(str);
}
