using System.Buffers.Binary;

namespace Orrin;

/// <summary>A packed sound: a header, then 20 ms Opus packets, each prefixed with its length. All sounds share one sample rate.</summary>
public sealed class SoundFile
{
    public const int Rate = 48000;

    /// <summary>Samples per packet and channel.</summary>
    public const int PacketSamples = Rate / 50;

    /// <summary>How many packets a decoder needs before its output is right when it starts in the middle of a sound.</summary>
    public const int WarmUpPackets = 4;

    private const int HeadSize = 13;
    private readonly byte[] _file;
    private readonly List<Range> _packets;

    private SoundFile(byte[] file, List<Range> packets) => (_file, _packets) = (file, packets);

    public int Channels => _file[4];

    /// <summary>Samples before the actual sound, which are not played.</summary>
    public int Lead => BinaryPrimitives.ReadInt32LittleEndian(_file.AsSpan(5));

    /// <summary>Per channel.</summary>
    public int Samples => BinaryPrimitives.ReadInt32LittleEndian(_file.AsSpan(9));

    public float Seconds => Samples / (float)Rate;

    internal int PacketCount => _packets.Count;
    internal ReadOnlySpan<byte> Packet(int index) => _file.AsSpan(_packets[index]);

    /// <summary>Null for other formats and truncated files.</summary>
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
