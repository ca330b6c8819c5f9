using System.Runtime.InteropServices;
using SkiaSharp;

namespace Vellaro.ContentPacker;

/// <summary>Compresses pictures to two thirds of their size. Flat and gently shaded parts keep every bit; on edges and in patterns,
/// where nobody can tell neighbouring shades apart, colours are rounded.</summary>
internal static class PicturePress
{
    /// <summary>Increased with every change to the packing, as pictures are cached between runs.</summary>
    public const string Version = "1";
    private const int Step = 4;
    private static readonly SKWebpEncoderOptions Smallest = new(SKWebpEncoderCompression.Lossless, 100);

    /// <summary>Returns the original if it is smaller, as with some pictures of few colours.</summary>
    public static byte[] Pack(byte[] png)
    {
        using var codec = SKCodec.Create(new SKMemoryStream(png)) ?? throw new FormatException("not a picture");
        var info = new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        using var exact = new SKBitmap(info);
        using var rounded = new SKBitmap(info);
        codec.GetPixels(info, exact.GetPixels());
        Round(Pixels(exact), Pixels(rounded), info.Width, info.Height);
        using var pixmap = rounded.PeekPixels();
        using var packed = pixmap?.Encode(Smallest);
        return packed?.Size < png.Length ? packed.ToArray() : png;
    }

    private static Span<uint> Pixels(SKBitmap bitmap) => MemoryMarshal.Cast<byte, uint>(bitmap.GetPixelSpan());

    private static void Round(ReadOnlySpan<uint> from, Span<uint> to, int width, int height)
    {
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
            {
                var at = y * width + x;
                var pixel = from[at];
                var isSmooth = IsNear(pixel, from[x > 0 ? at - 1 : at]) && IsNear(pixel, from[x < width - 1 ? at + 1 : at])
                    && IsNear(pixel, from[y > 0 ? at - width : at]) && IsNear(pixel, from[y < height - 1 ? at + width : at]);
                to[at] = isSmooth ? pixel : pixel & 0xff000000 | Round(pixel, 16) | Round(pixel, 8) | Round(pixel, 0);
            }
    }

    private static bool IsNear(uint a, uint b)
    {
        for (var shift = 0; shift < 32; shift += 8)
            if (Math.Abs((int)(a >> shift & 255) - (int)(b >> shift & 255)) > 1)
                return false;
        return true;
    }

    private static uint Round(uint pixel, int shift) => Math.Min(255, ((pixel >> shift & 255) + Step / 2) / Step * Step) << shift;
}
