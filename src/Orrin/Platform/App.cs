using System.Diagnostics;
using System.Reflection;

namespace Orrin;

/// <summary>The program as a whole: its lifecycle, and what it needs from the system around it.</summary>
public static class App
{
    private static bool _isFocused = true;
    private static bool _isPaused;

    /// <summary>Raised once, before the program ends.</summary>
    public static event Action? Quitting;
    public static event Action<bool>? FocusChanged;

    /// <summary>Raised when the window is minimised or restored.</summary>
    public static event Action<bool>? PauseChanged;
    public static event Action? LowMemory;

    /// <summary>Raised when the player follows a link into the running program.</summary>
    public static event Action<string>? AddressOpened;

    /// <summary>The last step is over: what is left can still save, but creates nothing new.</summary>
    public static bool IsQuitting { get; private set; }
    internal static bool IsAskedToQuit { get; private set; }
    public static bool IsFocused { get => _isFocused; internal set => Change(ref _isFocused, value, FocusChanged); }
    public static bool IsPaused { get => _isPaused; internal set => Change(ref _isPaused, value, PauseChanged); }

    /// <summary>The maximum number of frames per second. The logic always runs at 60 steps.</summary>
    public static int TargetFrameRate { get; set; } = Time.StepsPerSecond;

    /// <summary>The link that opened the program or was followed last; empty if there is none.</summary>
    public static string Address { get; private set; } = "";

    /// <summary>Such as "1.0.3".</summary>
    public static string Version { get; } = Assembly.GetEntryAssembly()?.GetName().Version?.ToString(3) ?? "1.0.0";

    /// <summary>The system's language, such as "en-US"; empty if the system does not say. Tests set this.</summary>
    public static string Language { get; set; } = SystemLanguage.Read();

    /// <summary>Two letters, such as "US"; empty if the system does not say.</summary>
    public static string Region => Language.Split('-') is [_, .., { Length: 2 } region] ? region : "";

    /// <summary>Whether data costs the player money. A desktop cannot tell; tests set this.</summary>
    public static bool IsOnCarrierNetwork { get; set; }

    public static string DeviceName => Environment.MachineName;
    public static int CoreCount => Environment.ProcessorCount;
    public static int MemoryMegabytes => (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    /// <summary>The text that is shared with other programs. Without a window it stays within this one.</summary>
    public static string Clipboard
    {
        get => GameWindow.Current?.Clipboard ?? _clipboard;
        set
        {
            _clipboard = value;
            if (GameWindow.Current is { } window)
                window.Clipboard = value;
        }
    }

    private static string _clipboard = "";

    /// <summary>Ends the program after the current step.</summary>
    public static void Quit() => IsAskedToQuit = true;

    /// <summary>Opens a page for the player; returns whether that worked. By default in the system's browser, if there is a
    /// window.</summary>
    [Lua.HiddenFromScripts]
    public static Func<Uri, bool> Browser { get; set; } = OpenInBrowser;

    /// <summary>Only opens web addresses; returns false for anything else.</summary>
    public static bool OpenAddress(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("http" or "https"))
        {
            Log.Warning($"Not opened, as it is no web address: {address}");
            return false;
        }
        return Browser(uri);
    }

    [Lua.HiddenFromScripts]
    public static void OpenedWith(string address)
    {
        Address = address;
        Guard.Run(AddressOpened, address);
    }

    /// <summary>Shows the player the folder that contains one of their files; returns whether that worked.</summary>
    public static bool ShowFolderOf(string file) =>
        File.Exists(file) && Path.GetDirectoryName(Path.GetFullPath(file)) is { } folder && Browser(new Uri(folder));

    /// <summary>Announces that memory is running low, so that caches can shrink.</summary>
    public static void TellLowMemory() => Guard.Run(LowMemory);

    private static bool OpenInBrowser(Uri page)
    {
        if (!Graphics.IsOn)
            return false;
        try
        {
            Process.Start(new ProcessStartInfo(page.AbsoluteUri) { UseShellExecute = true })?.Dispose();
            return true;
        }
        catch (Exception e)
        {
            Log.Warning($"No browser opened {page.AbsoluteUri}: {e.Message}");
            return false;
        }
    }

    internal static void TellQuitting()
    {
        IsQuitting = true;
        Guard.Run(Quitting);
        Quitting = null;
    }

    private static void Change(ref bool field, bool value, Action<bool>? changed)
    {
        if (field == value)
            return;
        field = value;
        Guard.Run(changed, value);
    }
}
