using System.Globalization;

namespace Vellaro.ContentPacker;

/// <summary>A value over time, written "880" or "880:0 440:0.1". It glides by ratio in between, as the ear hears pitch and
/// loudness.</summary>
internal sealed class Curve
{
    private readonly (double Time, double Value)[] _points;

    private Curve((double, double)[] points) => _points = points;

    public static Curve Parse(string text, Func<string, double>? read = null)
    {
        read ??= Number;
        return new Curve([.. text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(p => p.Split(':'))
            .Select(p => (p.Length > 1 ? Number(p[1]) : 0.0, read(p[0])))]);
    }

    public static double Number(string text) => double.Parse(text, NumberStyles.Float, CultureInfo.InvariantCulture);

    public double At(double time)
    {
        if (time <= _points[0].Time)
            return _points[0].Value;
        for (var i = 1; i < _points.Length; i++)
            if (time < _points[i].Time)
            {
                var ((t0, v0), (t1, v1)) = (_points[i - 1], _points[i]);
                var part = (time - t0) / (t1 - t0);
                return v0 > 0 && v1 > 0 ? v0 * Math.Pow(v1 / v0, part) : v0 + (v1 - v0) * part;
            }
        return _points[^1].Value;
    }

    public bool IsFlat => _points.Length == 1;
}
