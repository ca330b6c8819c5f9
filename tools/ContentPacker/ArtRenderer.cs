using System.Xml.Linq;
using SkiaSharp;
using Svg.Skia;
using Svg.Skia.TypefaceProviders;

namespace Vellaro.ContentPacker;

/// <summary>How a picture is used, from extra attributes on its svg element.</summary>
internal sealed record ArtUse(float PivotX, float PivotY, float[] Border, float Density)
{
    /// <summary>`pivot="0.5 0"`, `border="24"` or "left bottom right top" for sliced drawing, `density="2"` for more pixels per unit.
    /// `trim="true"` leaves out empty margins; the pivot stays where it is in the whole drawing. `rim="6"`
    /// puts a white edge around it.</summary>
    public static ArtUse Of(XElement svg) =>
        Of((string?)svg.Attribute("pivot"), (string?)svg.Attribute("border"), (string?)svg.Attribute("density"));

    public static ArtUse Of(string? pivot, string? border, string? density)
    {
        var p = Numbers(pivot ?? "0.5 0.5");
        var b = Numbers(border ?? "0");
        return new ArtUse(p[0], p[1], b.Length == 1 ? [b[0], b[0], b[0], b[0]] : b, Numbers(density ?? "1")[0]);
    }

    private static float[] Numbers(string text) =>
        [.. text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(n => (float)Curve.Number(n))];
}

/// <summary>Draws SVG as PNG, one pixel per unit (times the density); the screen is 1080 units wide.</summary>
internal static class ArtRenderer
{
    /// <summary>Increased with every change to the drawing code, as pictures are cached between runs.</summary>
    public const string Version = "4";
    private static readonly string[] OwnAttributes = ["pivot", "border", "density", "trim", "rim"];
    private static readonly XNamespace Svg = "http://www.w3.org/2000/svg";

    /// <summary>The PNG, followed by the left and upper margins that `trim="true"` cut off.</summary>
    public static byte[] Draw(XElement root, float density)
    {
        using var svg = new SKSvg();
        svg.Settings.TypefaceProviders?.Insert(0, new GameFont());
        var picture = svg.FromSvg(ToStandard(root).ToString()) ?? throw new FormatException("the picture is empty");
        var bounds = picture.CullRect;
        var (width, height) = ((int)MathF.Ceiling(bounds.Width * density), (int)MathF.Ceiling(bounds.Height * density));
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Scale(density);
        surface.Canvas.Translate(-bounds.Left, -bounds.Top);
        surface.Canvas.DrawPicture(picture);
        if ((float?)root.Attribute("rim") is { } rim)
            AddRim(surface, rim * density);
        var part = (bool?)root.Attribute("trim") == true ? Filled(surface) : SKRectI.Create(width, height);
        using var image = surface.Snapshot(part);
        var png = image.Encode(SKEncodedImageFormat.Png, 100).ToArray();
        return [.. png, .. BitConverter.GetBytes(part.Left), .. BitConverter.GetBytes(part.Top)];
    }

    /// <summary>Adds a white edge around the drawing, as on a sticker. Soft shadows do not count as drawing.</summary>
    private static void AddRim(SKSurface surface, float width)
    {
        using var drawn = surface.Snapshot();
        using var solid = SKColorFilter.CreateColorMatrix([0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 8, -5.5f]);
        using var hard = SKImageFilter.CreateColorFilter(solid);
        using var wide = SKImageFilter.CreateDilate(width, width, hard);
        using var paint = new SKPaint { ImageFilter = wide };
        surface.Canvas.ResetMatrix();
        surface.Canvas.Clear();
        surface.Canvas.DrawImage(drawn, 0, 0, SKSamplingOptions.Default, paint);
        surface.Canvas.DrawImage(drawn, 0, 0, SKSamplingOptions.Default);
    }

    private static SKRectI Filled(SKSurface surface)
    {
        using var pixels = surface.PeekPixels();
        var (width, height) = (pixels.Width, pixels.Height);
        var all = pixels.GetPixelSpan<uint>();
        var (left, top, right, bottom) = (width, height, 0, 0);
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
                if (all[y * width + x] != 0)
                    (left, top, right, bottom) = (Math.Min(left, x), Math.Min(top, y), Math.Max(right, x + 1), Math.Max(bottom, y + 1));
        return right > left ? new SKRectI(left, top, right, bottom) : SKRectI.Create(1, 1);
    }

    /// <summary>Sources leave out the namespace.</summary>
    private static XElement ToStandard(XElement e) => new(Svg + e.Name.LocalName,
        e.Attributes().Where(a => !a.IsNamespaceDeclaration && !OwnAttributes.Contains(a.Name.LocalName)),
        e.Nodes().Select(n => n is XElement child ? ToStandard(child) : n));
}

/// <summary>Text in pictures uses the game's own typeface, whatever fonts the machine has.</summary>
internal sealed class GameFont : ITypefaceProvider
{
    private static readonly Lazy<SKTypeface?> Plain = new(() => Open("SemiBold"));
    private static readonly Lazy<SKTypeface?> Bold = new(() => Open("ExtraBold"));

    public SKTypeface? FromFamilyName(string fontFamily, SKFontStyleWeight weight, SKFontStyleWidth width, SKFontStyleSlant slant) =>
        (weight > SKFontStyleWeight.SemiBold ? Bold : Plain).Value;

    private static SKTypeface? Open(string cut) =>
        SKTypeface.FromFile(Path.Combine(AppContext.BaseDirectory, "Fonts", $"OpenSans-{cut}.ttf"));
}
