namespace Vellaro.Bench;

/// <summary>The measurable properties of a packed sound.</summary>
internal sealed class PackedSound
{
    /// <summary>Samples in five milliseconds.</summary>
    private const int Moment = Recording.Rate / 200;

    /// <summary>Shares of the loudest moment: a sound begins when it exceeds the first, and still rings at its end above the
    /// second.</summary>
    private const double Onset = 0.25, Ringing = 0.0316;

    /// <summary>In seconds. Shorter sounds answer a press and must not swell.</summary>
    private const double LatestOnset = 0.015, ShortestSwell = 0.5;

    /// <summary>In a swell, the loudness grows by no more than this factor from one moment to the next.</summary>
    private const double Jump = 4;

    private readonly short[] _samples;
    private readonly int _channels;
    private readonly double[] _moments;

    public PackedSound(AudioClip clip)
    {
        var file = SoundFile.Parse(clip.Read()) ?? throw new FormatException($"{clip.Name} is not a sound");
        (Clip, Seconds, _samples, _channels) = (clip, file.Seconds, SoundReader.ReadAll(file), file.Channels);
        var length = Moment * _channels;
        _moments = [.. _samples.Chunk(length).Where(c => c.Length == length).Select(c => Math.Sqrt(c.Average(s => (double)s * s)))];
    }

    public AudioClip Clip { get; }
    public string Name => Clip.Name;
    public float Seconds { get; }
    public bool IsMusic => Name.StartsWith("AL_BGM", StringComparison.Ordinal) || Name.StartsWith("Music_", StringComparison.Ordinal);
    public int Peak => _samples.Max(s => Math.Abs((int)s));
    public bool IsCut => !IsMusic && _moments[^4..].Max() > Ringing * _moments.Max();

    public bool IsLate
    {
        get
        {
            var least = Onset * _moments.Max();
            var onset = Array.FindIndex(_moments, m => m > least);
            var isSwell = Seconds >= ShortestSwell && _moments[onset] < Jump * _moments[Math.Max(0, onset - 1)];
            return onset * Moment > LatestOnset * Recording.Rate && !isSwell;
        }
    }

    /// <summary>Both channels, interleaved, as loud as the speaker plays them.</summary>
    public List<float> AsPlayed()
    {
        var played = new List<float>(_samples.Length / _channels * 2);
        for (var i = 0; i < _samples.Length; i += _channels)
            played.AddRange([_samples[i] / 32768f * SpeakerDevice.Gain, _samples[i + _channels - 1] / 32768f * SpeakerDevice.Gain]);
        return played;
    }
}
