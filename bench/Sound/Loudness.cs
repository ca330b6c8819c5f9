/*
 * Cuts the sound into tenths of a second when it is created and keeps one weighted power for each,
 * summed over both channels. The whole loudness and the loudest second are later read from sliding
 * means over these tenths, so neither needs the samples again. Means are taken of powers, and
 * decibels come last.
 */
using Vellaro.ContentPacker;

namespace Vellaro.Bench;

/// <summary>Loudness in LUFS: weighted like human hearing, both channels added, pauses left out.</summary>
internal sealed class Loudness
{
    private const int Parts = 10, BlockParts = 4;
    private const double Silence = -70, Pause = -10;

    /// <summary>The weighted power of each tenth of a second.</summary>
    private readonly double[] _powers;

    /// <summary>`samples`: both channels, interleaved.</summary>
    public Loudness(IReadOnlyList<float> samples, int rate)
    {
        var length = rate / Parts;
        _powers = new double[samples.Count / 2 / length];
        for (var channel = 0; channel < 2; channel++)
        {
            var heard = new double[samples.Count / 2];
            for (var i = 0; i < heard.Length; i++)
                heard[i] = samples[i * 2 + channel];
            Hearing.Weigh(heard, rate);
            // The mean square of one tenth. Samples after the last full tenth are left out.
            for (var i = 0; i < _powers.Length; i++)
                _powers[i] += heard.AsSpan(i * length, length).ToArray().Sum(s => s * s) / length;
        }
    }

    public double Whole
    {
        get
        {
            // Pauses go in two passes: first blocks at or below -70, then those 10 or more below
            // the mean of the rest.
            var blocks = Means(BlockParts).Where(p => Decibels(p) > Silence).ToArray();
            if (blocks.Length == 0)
                return Silence;
            var least = Decibels(blocks.Average()) + Pause;
            return Decibels(blocks.Where(p => Decibels(p) > least).Average());
        }
    }

    /// <summary>The loudest second, and when it begins.</summary>
    public (double Level, double At) LoudestSecond => Means(Parts).Select((p, i) => (Decibels(p), i / (double)Parts)).Max();

    /// <summary>
    /// Windows overlap, moving by one tenth: 12 tenths in windows of 10 give 3 means, 9 tenths give
    /// none.
    /// </summary>
    private IEnumerable<double> Means(int parts) =>
        Enumerable.Range(0, Math.Max(0, _powers.Length - parts + 1)).Select(i => _powers.AsSpan(i, parts).ToArray().Average());

    /// <summary>
    /// The small addend keeps the logarithm finite: zero power gives about -120.7.
    /// </summary>
    private static double Decibels(double power) => 10 * Math.Log10(power + 1e-12) - 0.691;
}
