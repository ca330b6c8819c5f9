using System.Runtime.InteropServices;

namespace Orrin;

/// <summary>Asks the system for its language. The runtime can't tell, as it is built without cultures.</summary>
internal static class SystemLanguage
{
    private const string CoreFoundation = "/System/Library/Frameworks/CoreFoundation.framework/CoreFoundation";
    private const int LongestName = 85, Utf8 = 0x08000100;

    /// <summary>The first of these that is set decides about texts.</summary>
    private static readonly string[] Variables = ["LC_ALL", "LC_MESSAGES", "LANG"];

    /// <summary>Such as "de-AT"; empty if the system does not say.</summary>
    public static string Read() => OperatingSystem.IsWindows() ? OfWindows()
        : OperatingSystem.IsMacOS() ? OfMac()
        : Of(Environment.GetEnvironmentVariable);

    /// <summary>From a locale such as "de_AT.UTF-8@euro". "C" is no language.</summary>
    internal static string Of(Func<string, string?> variable) =>
        Variables.Select(variable).FirstOrDefault(value => value is { Length: > 0 })?.Split('.', '@')[0] is { Length: >= 2 } locale and not "POSIX"
            ? locale.Replace('_', '-') : "";

    private static string OfWindows()
    {
        var name = new char[LongestName];
        return new string(name, 0, Math.Max(0, LCIDToLocaleName(GetUserDefaultUILanguage(), name, name.Length, 0) - 1));
    }

    private static string OfMac()
    {
        var languages = CFLocaleCopyPreferredLanguages();
        var name = new byte[LongestName];
        return CFArrayGetCount(languages) > 0 && CFStringGetCString(CFArrayGetValueAtIndex(languages, 0), name, name.Length, Utf8) != 0
            ? System.Text.Encoding.UTF8.GetString(name).TrimEnd('\0') : "";
    }

    [DllImport("kernel32.dll")]
    private static extern ushort GetUserDefaultUILanguage();

    [DllImport("kernel32.dll", CharSet = CharSet.Unicode)]
    private static extern int LCIDToLocaleName(uint language, [Out] char[] name, int length, uint options);

    [DllImport(CoreFoundation)]
    private static extern nint CFLocaleCopyPreferredLanguages();

    [DllImport(CoreFoundation)]
    private static extern nint CFArrayGetCount(nint array);

    [DllImport(CoreFoundation)]
    private static extern nint CFArrayGetValueAtIndex(nint array, nint index);

    [DllImport(CoreFoundation)]
    private static extern byte CFStringGetCString(nint text, [Out] byte[] buffer, nint size, uint encoding);
}
