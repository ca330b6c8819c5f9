/*
 * Writes a 44-byte header and then the samples as 16-bit integers, all little-endian, as
 * BinaryWriter does.
 */
namespace Vellaro.Bench;

/// <summary>Writes stereo sound as a WAV file.</summary>
internal static class WaveFile
{
    private const int HeadSize = 36, FormatSize = 16, Bits = 16, Channels = 2;

    public static void Write(string path, IReadOnlyCollection<float> samples, int rate)
    {
        using var file = new BinaryWriter(File.Create(path));
        // The count covers both channels, so 96000 samples take 192000 bytes.
        var size = samples.Count * Bits / 8;
        file.Write("RIFF"u8);
        // RIFF counts the bytes after this field: 36 of header, then the samples.
        file.Write(HeadSize + size);
        file.Write("WAVEfmt "u8);
        file.Write(FormatSize);
        // Format 1 is plain PCM.
        file.Write((short)1);
        file.Write((short)Channels);
        file.Write(rate);
        file.Write(rate * Channels * Bits / 8);
        file.Write((short)(Channels * Bits / 8));
        file.Write((short)Bits);
        file.Write("data"u8);
        file.Write(size);
        // Clamped first, so that a level above 1 stays at the limit and doesn't wrap around to the
        // other sign.
        foreach (var sample in samples)
            file.Write((short)Math.Clamp(sample * short.MaxValue, short.MinValue, short.MaxValue));
    }
}
