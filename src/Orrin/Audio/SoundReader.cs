using Concentus;

namespace Orrin;

/// <summary>Unpacks a sound piece by piece, from any position; a looping one never ends.</summary>
public sealed class SoundReader
{
    private readonly SoundFile _file;
    private readonly bool _loops;
    private readonly IOpusDecoder _decoder;
    private readonly short[] _packet;
    private int _next;
    private int _at;
    private int _until;
    private int _left;

    static SoundReader() => OpusCodecFactory.AttemptToUseNativeLibrary = false;

    public SoundReader(SoundFile file, bool loops = false, float from = 0f)
    {
        (_file, _loops) = (file, loops);
        _decoder = OpusCodecFactory.CreateDecoder(SoundFile.Rate, file.Channels);
        _packet = new short[SoundFile.PacketSamples * file.Channels];
        Seek(Math.Clamp((int)(from * SoundFile.Rate), 0, file.Samples));
    }

    /// <summary>Reads samples, interleaved by channel. Only at the end of the sound does it read less than the span can hold.</summary>
    public int Read(Span<short> into)
    {
        var read = 0;
        while (read < into.Length)
        {
            if (_left == 0)
            {
                if (!_loops)
                    break;
                Seek(0);
            }
            if (_at == _until)
                Unpack();
            var count = Math.Min(Math.Min(_until - _at, _left), into.Length - read);
            _packet.AsSpan(_at, count).CopyTo(into[read..]);
            (_at, _left, read) = (_at + count, _left - count, read + count);
        }
        return read;
    }

    public static short[] ReadAll(SoundFile file)
    {
        var samples = new short[file.Samples * file.Channels];
        new SoundReader(file).Read(samples);
        return samples;
    }

    private void Seek(int sample)
    {
        var at = _file.Lead + sample;
        _decoder.ResetState();
        _next = Math.Max(0, at / SoundFile.PacketSamples - SoundFile.WarmUpPackets);
        _left = (_file.Samples - sample) * _file.Channels;
        _at = _until = 0;
        for (var skip = at - _next * SoundFile.PacketSamples; _at == _until && _next < _file.PacketCount; skip -= SoundFile.PacketSamples)
        {
            Unpack();
            _at = Math.Min(skip * _file.Channels, _until);
        }
    }

    private void Unpack()
    {
        var samples = _decoder.Decode(_file.Packet(_next++), _packet, SoundFile.PacketSamples);
        (_at, _until) = (0, samples * _file.Channels);
    }
}
