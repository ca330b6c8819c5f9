namespace Vellaro.ContentPacker;

/// <summary>How loud samples sound, in decibels below full scale. The ear hears highs better, and the deepest lows hardly at all.</summary>
internal static class Hearing
{
    /// <summary>How long the ear takes to judge a short sound.</summary>
    private const double Moment = 0.2;

    /// <summary>For short sounds the loudest moment counts, for music the whole.</summary>
    public static double Loudness(double[] left, double[] right, int rate, bool isMusic)
    {
        var heard = new double[left.Length];
        for (var i = 0; i < heard.Length; i++)
            heard[i] = (left[i] + right[i]) / 2;
        Weigh(heard, rate);
        var length = isMusic ? heard.Length : Math.Min(heard.Length, (int)(Moment * rate));
        var (sum, most) = (0.0, 0.0);
        for (var i = 0; i < heard.Length; i++)
        {
            sum += heard[i] * heard[i] - (i < length ? 0 : heard[i - length] * heard[i - length]);
            most = Math.Max(most, sum);
        }
        return 10 * Math.Log10(most / length + 1e-12);
    }

    /// <summary>Weights the samples like human hearing.</summary>
    public static void Weigh(double[] samples, int rate)
    {
        Filter(samples, Head(rate));
        Filter(samples, Lows(rate));
    }

    /// <summary>The head boosts everything above 1.7 kHz by four decibels.</summary>
    private static (double B0, double B1, double B2, double A1, double A2) Head(int rate)
    {
        const double Lift = 1.585, Part = 1.259, Width = 0.707;
        var k = Math.Tan(Math.PI * 1682 / rate);
        var scale = 1 + k / Width + k * k;
        return ((Lift + Part * k / Width + k * k) / scale, 2 * (k * k - Lift) / scale, (Lift - Part * k / Width + k * k) / scale,
            2 * (k * k - 1) / scale, (1 - k / Width + k * k) / scale);
    }

    private static (double B0, double B1, double B2, double A1, double A2) Lows(int rate)
    {
        var k = Math.Tan(Math.PI * 38 / rate);
        var scale = 1 + 2 * k + k * k;
        return (1 / scale, -2 / scale, 1 / scale, 2 * (k * k - 1) / scale, (1 - 2 * k + k * k) / scale);
    }

    private static void Filter(double[] samples, (double B0, double B1, double B2, double A1, double A2) f)
    {
        var (x1, x2, y1, y2) = (0.0, 0.0, 0.0, 0.0);
        for (var i = 0; i < samples.Length; i++)
        {
            var y = f.B0 * samples[i] + f.B1 * x1 + f.B2 * x2 - f.A1 * y1 - f.A2 * y2;
            (x2, x1, y2, y1) = (x1, samples[i], y1, y);
            samples[i] = y;
        }
    }
}
