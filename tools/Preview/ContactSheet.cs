using SkiaSharp;

namespace Vellaro.Preview;

internal static class ContactSheet
{
    private const int Width = 1500;
    private const int Gap = 12;

    public static byte[] Draw(IReadOnlyList<Sprite> sprites, float zoom)
    {
        var places = new List<(Sprite, int X, int Y)>();
        var (x, y, row) = (Gap, Gap, 0);
        foreach (var sprite in sprites)
        {
            var (w, h) = ((int)(sprite.Pixels.Width * zoom), (int)(sprite.Pixels.Height * zoom));
            if (x + w + Gap > Width && x > Gap)
                (x, y, row) = (Gap, y + row + Gap, 0);
            places.Add((sprite, x, y));
            x += w + Gap;
            row = Math.Max(row, h);
        }
        using var surface = SKSurface.Create(new SKImageInfo(Width, y + row + Gap, SKColorType.Rgba8888, SKAlphaType.Premul));
        surface.Canvas.Clear(new SKColor(0xff3a2670));
        var pages = new Dictionary<string, SKImage>();
        foreach (var (sprite, left, top) in places)
        {
            if (!pages.TryGetValue(sprite.Texture.Name, out var page))
                pages[sprite.Texture.Name] = page = SKImage.FromEncodedData(sprite.Texture.ToPng());
            var p = sprite.Pixels;
            surface.Canvas.DrawImage(page, SKRect.Create(p.X, p.Y, p.Width, p.Height), SKRect.Create(left, top, p.Width * zoom, p.Height * zoom),
                new SKSamplingOptions(SKCubicResampler.Mitchell));
        }
        using var image = surface.Snapshot();
        return image.Encode(SKEncodedImageFormat.Png, 100).ToArray();
    }
}
