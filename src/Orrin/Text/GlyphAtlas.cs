using System.Numerics;
using SkiaSharp;

namespace Orrin;

internal enum GlyphLayer
{
    Shadow,
    Outline,
    Fill,
}

/// <summary>Identifies one picture of a glyph, including its size in pixels, its subpixel offset and the width of its rim.</summary>
internal readonly record struct GlyphKey(int Face, ushort Glyph, ushort Pixels, byte Phase, GlyphLayer Layer, byte Rim);

/// <summary>A glyph's area on a page as left, bottom, right and top, and its bounds in pixels from its origin on the baseline.</summary>
internal readonly record struct GlyphImage(Texture? Page, Vector4 Part, Vector2 Min, Vector2 Max);

/// <summary>Pictures of glyphs, drawn when they are first needed. Pages are added as they fill up.</summary>
internal static class GlyphAtlas
{
    /// <summary>The number of subpixel positions for each glyph, so that small texts are evenly spaced and sharp.</summary>
    public const int Phases = 4;
    private const int PageSize = 1024;
    private const int MostPages = 6;

    private static readonly Dictionary<GlyphKey, GlyphImage> Images = [];
    private static readonly List<Page> Pages = [];
    private static readonly List<Page> OldPages = [];

    /// <summary>Incremented when all pictures are thrown away.</summary>
    public static int Version { get; private set; }

    public static GlyphImage Get(FontFace face, in GlyphKey key)
    {
        if (!Images.TryGetValue(key, out var image))
            Images[key] = image = Draw(face, key);
        return image;
    }

    public static void Clear()
    {
        Images.Clear();
        foreach (var page in OldPages)
            page.Texture.Dispose();
        OldPages.Clear();
        // Texts in the current frame are still drawn from these.
        OldPages.AddRange(Pages);
        Pages.Clear();
        Version++;
    }

    private static GlyphImage Draw(FontFace face, in GlyphKey key)
    {
        if (face.Typeface is not { } typeface)
            return default;
        using var font = new SKFont(typeface, key.Pixels)
        {
            Subpixel = true, Edging = SKFontEdging.Antialias, Hinting = SKFontHinting.Slight, LinearMetrics = true,
        };
        using var path = font.GetGlyphPath(key.Glyph);
        if (path == null || path.IsEmpty)
            return default;
        using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White };
        var rim = key.Rim / 4f;
        if (key.Layer == GlyphLayer.Outline)
            (paint.Style, paint.StrokeWidth, paint.StrokeJoin) = (SKPaintStyle.StrokeAndFill, rim * 2f, SKStrokeJoin.Round);
        else if (key.Layer == GlyphLayer.Shadow && rim > 0f)
            paint.MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, rim / 2f);
        var bounds = path.Bounds;
        var shift = key.Phase / (float)Phases;
        var reach = key.Layer == GlyphLayer.Fill ? 0f : rim * 1.5f;
        var left = (int)MathF.Floor(bounds.Left + shift - reach) - 1;
        var top = (int)MathF.Floor(bounds.Top - reach) - 1;
        var width = (int)MathF.Ceiling(bounds.Right + shift + reach) + 1 - left;
        var height = (int)MathF.Ceiling(bounds.Bottom + reach) + 1 - top;
        if (width > PageSize || height > PageSize)
            return default;
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Alpha8, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear();
            canvas.Translate(shift - left, -top);
            canvas.DrawPath(path, paint);
        }
        var (page, x, y) = Place(width, height);
        page.Put(bitmap, x, y);
        const float unit = 1f / PageSize;
        return new GlyphImage(page.Texture, new Vector4(x, y + height, x + width, y) * unit,
            new Vector2(left, -top - height), new Vector2(left + width, -top));
    }

    private static (Page Page, int X, int Y) Place(int width, int height)
    {
        foreach (var page in Pages)
            if (page.TryPlace(width, height, out var x, out var y))
                return (page, x, y);
        if (Pages.Count == MostPages)
            Clear();
        var added = new Page();
        Pages.Add(added);
        added.TryPlace(width, height, out var left, out var top);
        return (added, left, top);
    }

    /// <summary>Filled in rows, each with glyphs of similar height.</summary>
    private sealed class Page
    {
        private readonly List<(int Y, int Height, int X)> _rows = [];
        private readonly PixelBuffer _pixels = new(PageSize, PageSize, isGrey: true);
        private int _bottom;

        public Page() => Texture = new Texture(_pixels, "glyphs");

        public Texture Texture { get; }

        public bool TryPlace(int width, int height, out int x, out int y)
        {
            for (var i = 0; i < _rows.Count; i++)
            {
                var row = _rows[i];
                if (height > row.Height || height < row.Height * 0.6f || row.X + width > PageSize)
                    continue;
                (x, y) = (row.X, row.Y);
                _rows[i] = row with { X = row.X + width };
                return true;
            }
            (x, y) = (0, _bottom);
            var room = (height + 3) / 4 * 4;
            if (_bottom + room > PageSize)
                return false;
            _rows.Add((_bottom, room, width));
            _bottom += room;
            return true;
        }

        /// <summary>Reads the bitmap's properties only once, as each is a call into the drawing library.</summary>
        public void Put(SKBitmap bitmap, int x, int y)
        {
            var (width, height, stride) = (bitmap.Width, bitmap.Height, bitmap.RowBytes);
            var from = bitmap.GetPixelSpan();
            for (var row = 0; row < height; row++)
            {
                var line = from.Slice(row * stride, width);
                var to = _pixels.Bytes.AsSpan(((y + row) * PageSize + x) * 2, width * 2);
                for (var column = 0; column < line.Length; column++)
                    to[column * 2] = to[column * 2 + 1] = line[column];
            }
            _pixels.Touch(x, y, width, height);
        }
    }
}
