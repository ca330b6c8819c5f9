using SkiaSharp;

namespace Orrin;

/// <summary>A typeface with a regular and a bold style. Templates refer to it by name.</summary>
public sealed class Font
{
    private static readonly Dictionary<string, Font> ByName = [];

    public static readonly Font Default = Create("OpenSans", "OpenSans-SemiBold.ttf", "OpenSans-ExtraBold.ttf");
    public static readonly Font Narrow = Create("OpenSans Condensed",
        "OpenSans_Condensed-SemiBold.ttf", "OpenSans_Condensed-ExtraBold.ttf");

    private Font(string name, FontFace regular, FontFace bold) => (Name, Regular, Bold) = (name, regular, bold);

    public string Name { get; }
    internal FontFace Regular { get; }
    internal FontFace Bold { get; }

    /// <summary>Opens the default font in the background, before the first text needs it.</summary>
    internal static void WarmUp() => Task.Run(() =>
    {
        foreach (var face in new[] { Default.Bold, Default.Regular })
        {
            using var font = new SKFont(face.Typeface, 20f);
            using var path = font.GetGlyphPath(font.GetGlyph('A'));
            using var bitmap = new SKBitmap(new SKImageInfo(32, 32, SKColorType.Alpha8));
            using var canvas = new SKCanvas(bitmap);
            using var paint = new SKPaint { IsAntialias = true };
            canvas.DrawPath(path, paint);
        }
    });

    public static Font Parse(string name) =>
        ByName.TryGetValue(name, out var font) ? font : throw new FormatException($"no font '{name}'");

    /// <summary>Loads font files; a file name without a folder is looked up next to the program.</summary>
    public static Font Create(string name, string regularFile, string boldFile) =>
        ByName[name] = new Font(name, new FontFace(regularFile), new FontFace(boldFile));
}

/// <summary>One style of a typeface, opened when it is first needed.</summary>
internal sealed class FontFace
{
    private static int _lastId;
    private readonly Dictionary<int, Character> _characters = [];
    private readonly Lazy<SKTypeface?> _typeface;
    private SKFont? _measure;

    public FontFace(string file) : this(() => Open(file)) { }

    public FontFace(Func<SKTypeface?> open) => _typeface = new Lazy<SKTypeface?>(() => Guarded(open));

    public int Id { get; } = ++_lastId;
    public SKTypeface? Typeface => _typeface.Value;

    /// <summary>A glyph's number, and its width as a fraction of the font size; both are 0 for characters missing from the font.</summary>
    public readonly record struct Character(ushort Glyph, float Advance);

    public Character Find(int rune)
    {
        if (_characters.TryGetValue(rune, out var found))
            return found;
        if (_measure == null && Typeface is { } typeface)
            _measure = new SKFont(typeface, 1000f) { LinearMetrics = true, Hinting = SKFontHinting.None };
        if (_measure?.GetGlyph(rune) is { } glyph and not 0)
        {
            Span<float> widths = stackalloc float[1];
            _measure.GetGlyphWidths([glyph], widths, [], null);
            found = new Character(glyph, widths[0] / 1000f);
        }
        return _characters[rune] = found;
    }

    private static SKTypeface? Open(string file)
    {
        var path = Path.IsPathRooted(file) ? file : Path.Combine(AppContext.BaseDirectory, "Fonts", file);
        return File.Exists(path) ? SKTypeface.FromFile(path) : throw new FileNotFoundException($"no font file {path}");
    }

    private static SKTypeface? Guarded(Func<SKTypeface?> open)
    {
        try
        {
            return open();
        }
        catch (Exception e)
        {
            Log.Error($"A font is missing: {e.Message}");
            return null;
        }
    }
}
