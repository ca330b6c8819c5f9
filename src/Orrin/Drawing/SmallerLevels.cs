using System.Runtime.InteropServices;

namespace Orrin;

/// <summary>A picture followed by copies at half the size, a quarter and so on, for drawing it small. Created in the background,
/// where the picture is decoded, as some devices are slow at it.</summary>
internal static class SmallerLevels
{
    private const uint EveryOther = 0x00ff00ff;
    private const uint Half = 0x00020002;

    public static int Count(int width, int height) => 1 + (int)Math.Log2(Math.Max(width, height));

    /// <summary>The size of all levels in bytes.</summary>
    public static int Size(int width, int height)
    {
        var size = 0;
        for (var level = Count(width, height); level > 0; level--)
        {
            size += width * height * 4;
            (width, height) = (Math.Max(1, width / 2), Math.Max(1, height / 2));
        }
        return size;
    }

    /// <summary>Expects the first level to be filled, and computes each of the others from the one before.</summary>
    public static void Fill(Span<byte> levels, int width, int height)
    {
        var from = MemoryMarshal.Cast<byte, uint>(levels);
        for (var level = Count(width, height); level > 1; level--)
        {
            var (smallWidth, smallHeight) = (Math.Max(1, width / 2), Math.Max(1, height / 2));
            var to = from[(width * height)..];
            var (right, down) = (width > 1 ? 1 : 0, height > 1 ? width : 0);
            for (var y = 0; y < smallHeight; y++)
                for (var x = 0; x < smallWidth; x++)
                {
                    var at = y * 2 * down + x * 2 * right;
                    to[y * smallWidth + x] = Mean(from[at], from[at + right], from[at + down], from[at + down + right]);
                }
            from = to;
            (width, height) = (smallWidth, smallHeight);
        }
    }

    /// <summary>Averages four pixels, two of their four bytes at a time.</summary>
    private static uint Mean(uint a, uint b, uint c, uint d)
    {
        var even = (a & EveryOther) + (b & EveryOther) + (c & EveryOther) + (d & EveryOther) + Half;
        var odd = (a >> 8 & EveryOther) + (b >> 8 & EveryOther) + (c >> 8 & EveryOther) + (d >> 8 & EveryOther) + Half;
        return even >> 2 & EveryOther | (odd >> 2 & EveryOther) << 8;
    }
}
