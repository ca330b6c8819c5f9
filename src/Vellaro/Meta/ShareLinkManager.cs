/*
 * Copies a link to the clipboard and hands it to the device through an IShareSheet. ShareLink
 * chooses the way: a link share if the social app is installed, otherwise plain text.
 * ClipboardSheet is the default and reports no app as installed, so ShareLink then takes the text
 * way until another sheet is set.
 */
namespace Vellaro.Match3.Managers;

/// What a device has to hand a text to other programs with.
public interface IShareSheet
{
    bool IsAppInstalled(string packageId);
    void ShareLink(Uri content, string title, string des, Action? onComplete);
    void ShareText(string text);
}

/// A desktop has neither: the text waits in the clipboard, and the player is told so.
public class ClipboardSheet : IShareSheet
{
    public bool IsAppInstalled(string packageId) => false;
    public void ShareLink(Uri content, string title, string des, Action? onComplete) => onComplete?.Invoke();

    public void ShareText(string text)
    {
        TansyTools.Instance.CopyString2Clipboard(text);
        TansyTools.Instance.OpenTextTip(TansyTools.Instance.GetLocalizedString("win.setting.copy.tip"), null);
    }
}

/// Gives a link to friends.
public class ShareLinkManager : Singleton<ShareLinkManager>
{
    private const string SocialApp = "com.facebook.katana";

    [Orrin.Lua.HiddenFromScripts]
    public IShareSheet Sheet { get; set; } = new ClipboardSheet();

    public void ShareLink(string url, string title, string des, Action? onComplete)
    {
        // Comes first, so the text can still be pasted by hand whichever way follows.
        TansyTools.Instance.CopyString2Clipboard($"{url}\n{des}");
        if (Sheet.IsAppInstalled(SocialApp))
            ShareToFB(url, title, des, onComplete);
        else
            ShareToMoreApp(url, des, onComplete);
    }

    /// <summary>
    /// The sheet decides when onComplete runs.
    /// </summary>
    public void ShareToFB(string url, string title, string des, Action? onComplete) => Sheet.ShareLink(GetURL(url), title, des, onComplete);

    public void ShareToMoreApp(string url, string des, Action? onComplete)
    {
        Sheet.ShareText($"{url}\n{des}");
        // Runs as soon as the text is handed over, because ShareText reports nothing back; it does
        // not mean that anything was sent.
        onComplete?.Invoke();
    }

    /// <summary>
    /// Throws UriFormatException for text that is not an absolute address, such as one without a
    /// scheme.
    /// </summary>
    public Uri GetURL(string url) => new(url);
    public string EscapeURL(string str) => Uri.EscapeDataString(str);
    public string UnEscapeURL(string str) => Uri.UnescapeDataString(str);
}
