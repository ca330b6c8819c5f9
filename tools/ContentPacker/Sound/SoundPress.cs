using Concentus;
using Concentus.Enums;

namespace Vellaro.ContentPacker;

/// <summary>Compresses samples to a tenth of their size or less.</summary>
internal static class SoundPress
{
    private const int BitsPerSecond = 48000, BitsPerSecondStereo = 80000;

    static SoundPress() => OpusCodecFactory.AttemptToUseNativeLibrary = false;

    /// <summary>A loop is packed with its end before its beginning, and its beginning after its end, so that no seam is heard.</summary>
    public static byte[] Pack(short[] samples, int channels, bool loops)
    {
        var encoder = OpusCodecFactory.CreateEncoder(SoundFile.Rate, channels, OpusApplication.OPUS_APPLICATION_AUDIO);
        encoder.Bitrate = channels == 1 ? BitsPerSecond : BitsPerSecondStereo;
        encoder.UseVBR = true;
        var before = loops ? SoundFile.WarmUpPackets * SoundFile.PacketSamples : 0;
        var lead = before + encoder.Lookahead;
        var length = samples.Length / channels;
        var packets = new List<byte[]>();
        var (frame, packed) = (new short[SoundFile.PacketSamples * channels], new byte[1500]);
        for (var at = -before; at + before < lead + length; at += SoundFile.PacketSamples)
        {
            for (var i = 0; i < frame.Length; i++)
            {
                var from = at * channels + i;
                frame[i] = loops ? samples[(from % samples.Length + samples.Length) % samples.Length]
                    : from < samples.Length ? samples[from] : (short)0;
            }
            packets.Add(packed[..encoder.Encode(frame, SoundFile.PacketSamples, packed, packed.Length)]);
        }
        return SoundFile.Write(channels, lead, length, packets);
    }
}
