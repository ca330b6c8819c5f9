namespace Orrin;

/// The last thing that the mixed sound passes through. It turns down what would be louder than a speaker can play, and
/// comes back slowly, so that twenty explosions at once sound like a big one and not like a torn speaker.
public sealed class Limiter
{
    /// Leaves a little room for what the speaker draws between two samples.
    private const float Ceiling = 0.92f;

    private const float SecondsToRecover = 0.25f;
    private float _gain = 1f;

    /// True while sounds pass through unchanged.
    public bool IsResting => Volatile.Read(ref _gain) >= 1f;

    /// Both channels by turns, at `SoundFile.Rate`.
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
