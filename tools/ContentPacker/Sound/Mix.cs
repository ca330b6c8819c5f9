namespace Vellaro.ContentPacker;

/// <summary>The samples of a sound being made. Anything that a loop plays past its end wraps to its beginning, so it never
/// clicks.</summary>
internal sealed class Mix(double seconds, bool loops)
{
    public const int Rate = SoundFile.Rate;
    private readonly double[] _left = new double[(int)(seconds * Rate)];
    private readonly double[] _right = new double[(int)(seconds * Rate)];

    public void Add(int at, double left, double right)
    {
        if (at >= _left.Length)
        {
            if (!loops)
                return;
            at %= _left.Length;
        }
        _left[at] += left;
        _right[at] += right;
    }

    /// <summary>Adds reverb: echoes that cross between the sides and lose their highs.</summary>
    public void AddRoom(double part, double seconds)
    {
        int[] lengths = [.. new[] { 0.0297, 0.0371, 0.0411, 0.0437, 0.0533, 0.0617 }.Select(s => (int)(s * Rate))];
        var lines = lengths.Select(l => new double[l]).ToArray();
        var soft = new double[lengths.Length];
        for (var pass = loops ? 0 : 1; pass < 2; pass++)
            for (var i = 0; i < _left.Length; i++)
            {
                var (left, right, sum) = (0.0, 0.0, 0.0);
                for (var l = 0; l < lines.Length; l++)
                {
                    soft[l] += (lines[l][i % lengths[l]] - soft[l]) * 0.6;
                    sum += soft[l];
                    if (l % 2 == 0)
                        left += soft[l];
                    else
                        right += soft[l];
                }
                var input = (_left[i] + _right[i]) / 2;
                for (var l = 0; l < lines.Length; l++)
                    lines[l][i % lengths[l]] = input + (soft[l] - sum / 3) * Math.Pow(0.001, lengths[l] / (seconds * Rate));
                // A loop starts with the room still full of its end.
                if (pass == 1)
                    (_left[i], _right[i]) = (_left[i] + left * part, _right[i] + right * part);
            }
    }

    /// <summary>Packs the sound at a perceived loudness of `level` decibels, with its peaks rounded off.</summary>
    public byte[] Pack(double level, bool stereo)
    {
        var gain = Math.Pow(10, (level - Hearing.Loudness(_left, _right, Rate, loops)) / 20);
        // Long enough that the end isn't noticed if something still rings.
        var fade = loops ? 0 : Math.Min(_left.Length / 3, Rate / 4);
        var channels = stereo ? 2 : 1;
        var samples = new short[_left.Length * channels];
        for (var i = 0; i < _left.Length; i++)
        {
            var end = i < _left.Length - fade ? 1 : Math.Pow((double)(_left.Length - i) / fade, 2);
            if (stereo)
                samples[i * 2] = Round(_left[i]);
            samples[i * channels + channels - 1] = Round(stereo ? _right[i] : (_left[i] + _right[i]) / 2);

            short Round(double sample) => (short)(Soften(sample * gain) * end * short.MaxValue);
        }
        return SoundPress.Pack(samples, channels, loops);
    }

    /// <summary>Softens peaks that would leave little room for other sounds.</summary>
    private static double Soften(double sample)
    {
        const double Knee = 0.4, Most = 0.8;
        var over = Math.Abs(sample) - Knee;
        return over <= 0 ? sample : Math.Sign(sample) * (Knee + (Most - Knee) * Math.Tanh(over / (Most - Knee)));
    }
}
