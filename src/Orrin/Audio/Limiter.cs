namespace Orrin;

/// <summary>The last stage of the mix. It turns down whatever is louder than a speaker can play, then recovers slowly, so that twenty
/// explosions at once sound like one big one, without distortion.</summary>
public sealed class Limiter
{
    /// <summary>Leaves some room for peaks between two samples.</summary>
    private const float Ceiling = 0.92f;

    private const float SecondsToRecover = 0.25f;
    private float _gain = 1f;

    /// <summary>True while sounds pass through unchanged.</summary>
    public bool IsResting => Volatile.Read(ref _gain) >= 1f;

    /// <summary>The samples of both channels, interleaved, at `SoundFile.Rate`.</summary>
    public void Process(Span<float> samples)
    {
        const float Recovery = 1f / (SecondsToRecover * SoundFile.Rate);
        var gain = _gain;
        for (var i = 0; i + 1 < samples.Length; i += 2)
        {
            var peak = MathF.Max(MathF.Abs(samples[i]), MathF.Abs(samples[i + 1]));
            gain = MathF.Min(1f, gain + Recovery);
            if (peak * gain > Ceiling)
                gain = Ceiling / peak;
            samples[i] *= gain;
            samples[i + 1] *= gain;
        }
        Volatile.Write(ref _gain, gain);
    }
}
