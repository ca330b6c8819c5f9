using System.Buffers.Binary;

namespace Orrin;

/// The length of a sound file in the RIFF form, read from its head.
public static class WaveInfo
{
    /// 0 for anything else.
    public static float Seconds(ReadOnlySpan<byte> file)
    {
        if (file.Length < 12 || !file[..4].SequenceEqual("RIFF"u8))
            return 0f;
        var bytesPerSecond = 0;
        for (var at = 12; at + 8 <= file.Length;)
        {
            var size = BinaryPrimitives.ReadInt32LittleEndian(file[(at + 4)..]);
            if (file.Slice(at, 4).SequenceEqual("fmt "u8))
                bytesPerSecond = BinaryPrimitives.ReadInt32LittleEndian(file[(at + 16)..]);
            if (file.Slice(at, 4).SequenceEqual("data"u8))
                return bytesPerSecond <= 0 ? 0f : Math.Min(size, file.Length - at - 8) / (float)bytesPerSecond;
            if (size < 0)
                return 0f;
            at += 8 + size + size % 2;
        }
        return 0f;
    }
}
