using System.Buffers.Binary;

namespace Vellaro.Tests.WebImages;

/// <summary>Writes GIF files from digits: 0 is the background and transparent, 1 red, 2 green, 3 blue.</summary>
internal sealed class GifFile
{
    /// <summary>Made by another program, with real compression.</summary>
    public static readonly byte[] FromElsewhere = Convert.FromBase64String(
        "R0lGODlhGAAUAPIAAGUJWOEYIaoZT2AJnx0H60wMw5oeogAAACH5BAAAAAAALAAAAAAYABQAAAOJGLrc3kKEOJV8TMZtu4dbKDqXBYinYIzltAEwtW6rYQT3LMBn"
        + "HNrAWW3F68F0wWCoWNwlnzVegWngQW2DAYEJKGSTBUMhnM2OpwXCwHsEht9e77q7Lg/AY9vYDDOz73phgWdpAARjh2prb2JiaYhph4gEkpCEl5SZiZqcnZSRmqCeo6Sl"
        + "paKmBAkAOw==");

    private readonly List<byte> _bytes = [.. "GIF89a"u8];

    public GifFile(int width, int height)
    {
        Add(width, height);
        _bytes.AddRange([0x81, 0, 0, 0, 0, 0, 255, 0, 0, 0, 255, 0, 0, 0, 255]);
    }

    public byte[] Whole => [.. _bytes, 0x3B];

    /// <summary>Cut off in the middle of the last picture.</summary>
    public byte[] Cut => [.. _bytes[..^4]];

    /// <summary>The pixels as digits, row by row. `dispose`: what happens to the picture when the next one comes.</summary>
    public GifFile Picture(int x, int y, int width, int height, string pixels, int dispose = 1, int hundredths = 10, bool isInterlaced = false)
    {
        _bytes.AddRange([0x21, 0xF9, 4, (byte)(dispose << 2 | 1)]);
        Add(hundredths);
        _bytes.AddRange([0, 0, 0x2C]);
        Add(x, y, width, height);
        // Codes have eight bits as long as the table is cleared before it grows.
        _bytes.AddRange([(byte)(isInterlaced ? 0x40 : 0), 7]);
        foreach (var some in pixels.Chunk(100))
        {
            _bytes.AddRange([(byte)(some.Length + 1), 0x80]);
            _bytes.AddRange(some.Select(digit => (byte)(digit - '0')));
        }
        _bytes.AddRange([1, 0x81, 0]);
        return this;
    }

    private void Add(params int[] numbers)
    {
        var two = new byte[2];
        foreach (var number in numbers)
        {
            BinaryPrimitives.WriteUInt16LittleEndian(two, (ushort)number);
            _bytes.AddRange(two);
        }
    }
}
