using System.Xml.Linq;

namespace Vellaro.ContentPacker;

/// <summary>One tone or burst of noise with its own envelope, glide and filter.</summary>
// `wave`: sine, triangle, square, saw, noise. `pitch`: a note ("A4") or hertz; inside `<notes>` a ratio, or "150hz".
// `attack`, `hold` and `decay` in seconds; `fm="ratio depth seconds"` adds the ring of a bell or a string;
// `low` and `high` cut the highs and the lows; `vibrato="hertz part"`; `pan` from -1 to 1.
internal sealed class Voice
{
    private readonly string _wave;
    private readonly string _pitch;
    private readonly Curve? _low;
    private readonly Curve? _high;
    private readonly double _attack, _hold, _decay, _volume, _pan, _at, _detune;
    private readonly double[] _fm;
    private readonly double[] _vibrato;

    public Voice(XElement e)
    {
        string Text(string name, string otherwise) => (string?)e.Attribute(name) ?? otherwise;
        double Value(string name, double otherwise) => (string?)e.Attribute(name) is { } text ? Curve.Number(text) : otherwise;
        double[] Values(string name) => [.. Text(name, "").Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Curve.Number)];

        _wave = Text("wave", e.Name.LocalName == "noise" ? "noise" : "sine");
        _pitch = Text("pitch", "1");
        _low = e.Attribute("low") is { } low ? Curve.Parse(low.Value) : null;
        _high = e.Attribute("high") is { } high ? Curve.Parse(high.Value) : null;
        (_attack, _hold, _decay) = (Value("attack", 0.003), Value("hold", 0), Value("decay", 0.2));
        (_volume, _pan, _at, _detune) = (Value("volume", 1), Value("pan", 0), Value("at", 0), Value("detune", 0));
        (_fm, _vibrato) = (Values("fm"), Values("vibrato"));
        if (_wave is not ("sine" or "triangle" or "square" or "saw" or "noise"))
            throw new FormatException($"there is no wave '{_wave}'");
    }

    /// <summary>`note` in hertz turns the pitch into a ratio; `length` stretches the hold.</summary>
    public void Play(Mix mix, double at, double? note = null, double length = 0, double loudness = 1)
    {
        var pitch = Curve.Parse(_pitch, note is { } hertz ? p => p.EndsWith("hz") ? Notes.Hertz(p) : hertz * Curve.Number(p) : Notes.Hertz);
        // High notes of struck instruments are softer and shorter; otherwise they would be shrill.
        var height = note is > 900 and var high ? 900 / high : 1;
        var decay = _decay * Math.Sqrt(height);
        loudness *= Math.Pow(height, 0.7);
        var hold = Math.Max(_hold, length);
        var start = (int)((at + _at) * Mix.Rate);
        var count = (int)((_attack + hold + decay * 7) * Mix.Rate);
        var noise = new Random(start * 31 + count);
        var (lowState, lowState2, highState, phase, ring) = (0.0, 0.0, 0.0, 0.0, 0.0);
        var (left, right) = (Math.Min(1, 1 - _pan), Math.Min(1, 1 + _pan));
        var frequency = pitch.At(0) * (1 + _detune / 1000);
        var (lowPart, highPart) = (0.0, 0.0);
        for (var i = 0; i < count; i++)
        {
            var t = (double)i / Mix.Rate;
            if (i % 16 == 0)
            {
                if (!pitch.IsFlat || _vibrato.Length == 2)
                    frequency = pitch.At(t) * (1 + _detune / 1000)
                        * (_vibrato.Length == 2 ? 1 + _vibrato[1] * Math.Sin(Math.Tau * _vibrato[0] * t) : 1);
                if (_low != null)
                    lowPart = 1 - Math.Exp(-Math.Tau * Math.Min(_low.At(t), Mix.Rate * 0.45) / Mix.Rate);
                if (_high != null)
                    highPart = 1 - Math.Exp(-Math.Tau * _high.At(t) / Mix.Rate);
            }
            phase += frequency / Mix.Rate;
            phase -= Math.Floor(phase);
            var bend = 0.0;
            if (_fm.Length > 0)
            {
                ring += frequency * _fm[0] / Mix.Rate;
                bend = _fm[1] / Math.Tau * Math.Exp(-t / (_fm.Length > 2 ? _fm[2] : decay)) * Math.Sin(Math.Tau * ring);
            }
            var sample = _wave == "noise" ? noise.NextDouble() * 2 - 1 : Wave(phase + bend, frequency / Mix.Rate);
            if (_low != null)
            {
                lowState += (sample - lowState) * lowPart;
                lowState2 += (lowState - lowState2) * lowPart;
                sample = lowState2;
            }
            if (_high != null)
            {
                highState += (sample - highState) * highPart;
                sample -= highState;
            }
            var swell = t < _attack ? Smooth(t / _attack) : t < _attack + hold ? 1 : Math.Exp(-(t - _attack - hold) / decay);
            sample *= swell * _volume * loudness;
            mix.Add(start + i, sample * left, sample * right);
        }
    }

    private static double Smooth(double t) => t * t * (3 - 2 * t);

    private double Wave(double phase, double step)
    {
        phase -= Math.Floor(phase);
        return _wave switch
        {
            "sine" => Math.Sin(Math.Tau * phase),
            "triangle" => 4 * Math.Abs(phase - 0.5) - 1,
            "square" => (phase < 0.5 ? 0.7 : -0.7) + 0.7 * (Edge(phase, step) - Edge((phase + 0.5) % 1, step)),
            _ => 2 * phase - 1 - Edge(phase, step),
        };
    }

    /// <summary>Smooths a jump in the wave, so that it does not hiss.</summary>
    private static double Edge(double phase, double step)
    {
        if (phase < step)
            return (phase / step) * 2 - phase * phase / (step * step) - 1;
        if (phase > 1 - step)
            return Math.Pow((phase - 1) / step + 1, 2);
        return 0;
    }
}
