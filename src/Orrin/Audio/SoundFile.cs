using System.Buffers.Binary;

namespace Orrin;

/// A packed sound: a header, then 20 ms Opus packets, each prefixed with its length. All sounds share one sample rate.
public sealed class SoundFile
{
    public const int Rate = 48000;

    /// Samples per packet and channel.
    public const int PacketSamples = Rate / 50;

    /// How many packets a decoder needs before its output is right when it starts in the middle of a sound.
    public const int WarmUpPackets = 4;

    private const int HeadSize = 13;
    private readonly byte[] _file;
    private readonly List<Range> _packets;

    private SoundFile(byte[] file, List<Range> packets) => (_file, _packets) = (file, packets);

    public int Channels => _file[4];

    /// Samples before the actual sound, which are not played.
    public int Lead => BinaryPrimitives.ReadInt32LittleEndian(_file.AsSpan(5));

    /// Per channel.
    public int Samples => BinaryPrimitives.ReadInt32LittleEndian(_file.AsSpan(9));

    public float Seconds => Samples / (float)Rate;

    internal int PacketCount => _packets.Count;
    internal ReadOnlySpan<byte> Packet(int index) => _file.AsSpan(_packets[index]);

    /// Null for other formats and truncated files.
    public static SoundFile? Parse(byte[] file)
    {
        if (file.Length < HeadSize || !file.AsSpan(0, 4).SequenceEqual("OSND"u8) || file[4] is not (1 or 2))
            return null;
        var packets = new List<Range>();
        for (var at = HeadSize; at < file.Length;)
        {
            var start = at + 2;
            var end = start <= file.Length ? start + BinaryPrimitives.ReadUInt16LittleEndian(file.AsSpan(at)) : int.MaxValue;
            if (end > file.Length)
                return null;
            packets.Add(start..end);
            at = end;
        }
        var sound = new SoundFile(file, packets);
        return sound.Lead >= 0 && sound.Samples > 0 && (long)sound.Lead + sound.Samples <= (long)packets.Count * PacketSamples
            ? sound : null;
    }

    public static byte[] Write(int channels, int lead, int samples, IEnumerable<byte[]> packets)
    {
        var bytes = new MemoryStream();
        var writer = new BinaryWriter(bytes);
        writer.Write("OSND"u8);
        writer.Write((byte)channels);
        writer.Write(lead);
        writer.Write(samples);
        foreach (var packet in packets)
        {
            writer.Write((ushort)packet.Length);
            writer.Write(packet);
        }
        return bytes.ToArray();
    }
}
