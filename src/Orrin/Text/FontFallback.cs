using System.Text;
using SkiaSharp;

namespace Orrin;

/// Finds characters that a font lacks: in fonts from the game's content, then in the system's Chinese, Japanese and Korean ones.
public static class FontFallback
{
    private static readonly List<FontFace> Added = [];
    private static readonly FontFace SystemRegular = new(() => FindInSystem(false));
    private static readonly FontFace SystemBold = new(() => FindInSystem(true));

    /// Parts of the names of fonts with Chinese, Japanese and Korean characters, best first.
    private static readonly string[] KnownNames =
    [
        "NotoSansCJK", "SourceHanSans", "NotoSansSC", "msyh", "PingFang", "wqy-", "DroidSansFallback", "CJK", "NotoSansJP",
        "NotoSansKR", "malgun", "msgothic",
    ];

    /// Selects the regional forms of Chinese characters if a font file has several: a language code such as "ja".
    public static string Language { get; set; } = "zh";

    public static void Add(TextAsset font) => Added.Add(new FontFace(() => SKTypeface.FromData(SKData.CreateCopy(font.Bytes))));
    public static void Clear() => Added.Clear();

    /// False for characters that no font has, and for scripts that are written from right to left: texts run only one way.
    public static bool CanShow(Rune rune) => !Rune.IsControl(rune) && rune.Value is not (>= 0x590 and <= 0x8FF or >= 0xFB1D and <= 0xFDFF or >= 0xFE70 and <= 0xFEFF)
        && (Font.Default.Regular.Find(rune.Value).Glyph != 0 || Find(rune.Value, false) != null);

    internal static FontFace? Find(int rune, bool bold)
    {
        foreach (var face in Added)
            if (face.Find(rune).Glyph != 0)
                return face;
        var system = bold ? SystemBold : SystemRegular;
        return system.Find(rune).Glyph != 0 ? system : null;
    }

    private static SKTypeface? FindInSystem(bool bold)
    {
        var everywhere = new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true };
        var files = Folders().Where(Directory.Exists)
            .SelectMany(f => Directory.EnumerateFiles(f, "*.*", everywhere))
            .Where(f => Path.GetExtension(f).ToLowerInvariant() is ".ttf" or ".otf" or ".ttc")
            .Select(f => (File: f, Rank: Array.FindIndex(KnownNames, n => HasInName(f, n))))
            .Where(f => f.Rank >= 0)
            .OrderBy(f => f.Rank).ThenBy(f => IsBold(f.File) == bold ? 0 : 1).ThenBy(f => f.File, StringComparer.Ordinal);
        foreach (var (file, _) in files)
            if (SKTypeface.FromFile(file, file.Contains("CJK") && file.EndsWith(".ttc") ? IndexInCollection() : 0) is { } face)
            {
                using var font = new SKFont(face);
                if (font.ContainsGlyph('中'))
                    return face;
            }
        if (SKFontManager.Default.MatchCharacter('中') is { } match)
            return match;
        Log.Warning("No font with Chinese, Japanese and Korean characters on this system (Debian: fonts-noto-cjk)");
        return null;
    }

    private static bool IsBold(string file) => HasInName(file, "bold");
    private static bool HasInName(string file, string part) => Path.GetFileName(file).Contains(part, StringComparison.OrdinalIgnoreCase);

    private static int IndexInCollection() => Language switch
    {
        ['j', 'a', ..] => 0,
        ['k', 'o', ..] => 1,
        "zh-TW" or "zh-Hant" => 3,
        "zh-HK" => 4,
        _ => 2,
    };

    private static IEnumerable<string> Folders()
    {
        var home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        return OperatingSystem.IsWindows() ? [Environment.GetFolderPath(Environment.SpecialFolder.Fonts)]
            : OperatingSystem.IsMacOS() ? ["/System/Library/Fonts", "/Library/Fonts", Path.Combine(home, "Library/Fonts")]
            : ["/usr/share/fonts", "/usr/local/share/fonts", Path.Combine(home, ".local/share/fonts"), Path.Combine(home, ".fonts")];
    }
}
