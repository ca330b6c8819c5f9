using SkiaSharp;

namespace Vellaro.ContentPacker;

internal sealed record Picture(string Address, byte[] Png, int Width, int Height, ArtUse Use);

/// <summary>One texture that holds many pictures, and the position of each.</summary>
internal sealed record Page(byte[] File, List<(Picture Picture, int X, int Y)> Pictures);

/// <summary>Lays pictures side by side on pages, tall ones first, with a gap so that neighbours never bleed into each other.</summary>
internal static class PagePacker
{
    public const int MaxSize = 2048;

    /// <summary>Pictures are mostly drawn at half or a quarter of their size: positions are multiples of 4, and each picture's edge
    /// is extended by 4 pixels on every side.</summary>
    private const int Rim = 4;

    /// <summary>Pictures of this size are better off alone: backgrounds, whole-screen lights.</summary>
    private const int AloneFrom = 700;

    public static List<Page> Pack(IEnumerable<Picture> pictures, Func<string, Func<byte[]>, byte[]> cached, int maxSize = MaxSize)
    {
        var pages = new List<Page>();
        var rest = new List<Picture>();
        foreach (var picture in pictures.OrderByDescending(p => p.Height).ThenByDescending(p => p.Width)
            .ThenBy(p => p.Address, StringComparer.Ordinal))
            if (picture.Width >= AloneFrom || picture.Height >= AloneFrom)
                pages.Add(new Page(Press(picture.Png), [(picture, 0, 0)]));
            else
                rest.Add(picture);
        while (rest.Count > 0)
        {
            var area = rest.Sum(p => (long)(p.Width + 2 * Rim) * (p.Height + 2 * Rim));
            var width = Math.Clamp((int)System.Numerics.BitOperations.RoundUpToPowerOf2((uint)Math.Sqrt(area * 1.08)), 64, maxSize);
            width = Math.Max(width, rest.Max(p => p.Width + 3 * Rim));
            var skyline = new int[width];
            var placed = new List<(Picture, int, int)>();
            var left = new List<Picture>();
            foreach (var picture in rest)
                if (Place(skyline, picture, maxSize) is var (x, y))
                    placed.Add((picture, x, y));
                else
                    left.Add(picture);
            var height = (skyline.Max() + 3) / 4 * 4;
            // Memory for an empty margin would be wasted.
            width = (Array.FindLastIndex(skyline, y => y > 0) + 4) / 4 * 4;
            var key = $"page {width}x{height} " + string.Join(' ', placed.Select(p => $"{p.Item2},{p.Item3},{Cache.HashOf(p.Item1.Png)}"));
            pages.Add(new Page(Press(cached(key, () => Draw(width, height, placed))), placed));
            rest = left;
        }
        return pages;

        byte[] Press(byte[] png) => cached($"pressed {PicturePress.Version} {Cache.HashOf(png)}", () => PicturePress.Pack(png));
    }

    /// <summary>The lowest place that is wide enough, then the leftmost.</summary>
    private static (int X, int Y)? Place(int[] skyline, Picture picture, int maxSize)
    {
        var (width, height) = ((picture.Width + 2 * Rim + 3) / 4 * 4, (picture.Height + 2 * Rim + 3) / 4 * 4);
        var (bestX, bestY) = (-1, maxSize);
        for (var x = 0; x + width <= skyline.Length; x += 4)
        {
            var y = 0;
            for (var i = x; i < x + width && y < bestY; i++)
                y = Math.Max(y, skyline[i]);
            if (y < bestY && y + height <= maxSize)
                (bestX, bestY) = (x, y);
        }
        if (bestX < 0)
            return null;
        skyline.AsSpan(bestX, width).Fill(bestY + height);
        return (bestX + Rim, bestY + Rim);
    }

    private static byte[] Draw(int width, int height, List<(Picture Picture, int X, int Y)> placed)
    {
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        foreach (var (picture, x, y) in placed)
        {
            using var bitmap = SKBitmap.Decode(picture.Png);
            using var paint = new SKPaint { Shader = bitmap.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, SKMatrix.CreateTranslation(x, y)) };
            surface.Canvas.DrawRect(x - Rim, y - Rim, picture.Width + 2 * Rim, picture.Height + 2 * Rim, paint);
        }
        using var image = surface.Snapshot();
        return image.Encode(SKEncodedImageFormat.Png, 100).ToArray();
    }
}
