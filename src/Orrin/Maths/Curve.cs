using System.Globalization;

namespace Orrin;

/// <summary>A number that depends on another: linear between keys, constant before the first and after the last.
/// As text: "0:0 0.25:2 1:0".</summary>
public sealed class Curve(params (float Time, float Value)[] keys)
{
    public static readonly Curve One = new((0f, 1f));

    /// <summary>Small at both ends and full in between, for a gentle start and finish.</summary>
    public static readonly Curve Hill = new((0f, 0f), (0.2f, 1f), (0.7f, 1f), (1f, 0f));
    public static readonly Curve Fall = new((0f, 1f), (1f, 0f));

    public IReadOnlyList<(float Time, float Value)> Keys => keys;

    public float At(float time)
    {
        if (keys.Length == 0)
            return 0f;
        if (time <= keys[0].Time)
            return keys[0].Value;
        for (var i = 1; i < keys.Length; i++)
            if (time < keys[i].Time)
            {
                var (a, b) = (keys[i - 1], keys[i]);
                return a.Value + (b.Value - a.Value) * (time - a.Time) / (b.Time - a.Time);
            }
        return keys[^1].Value;
    }

    public static Curve Parse(string text) => new([.. text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(key =>
        key.Split(':') is [var time, var value] && Number(time, out var t) && Number(value, out var v)
            ? (t, v) : throw new FormatException($"'{key}' is not time:value"))]);

    private static bool Number(string text, out float n) => float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out n);
}

/// <summary>Colours along a line from 0 to 1. As text: "0:#ffffff 1:#ff000000".</summary>
public sealed class Gradient(params (float Time, Color Color)[] keys)
{
    public IReadOnlyList<(float Time, Color Color)> Keys => keys;

    public Color At(float time)
    {
        if (keys.Length == 0)
            return Color.White;
        if (time <= keys[0].Time)
            return keys[0].Color;
        for (var i = 1; i < keys.Length; i++)
            if (time < keys[i].Time)
                return Color.Lerp(keys[i - 1].Color, keys[i].Color, (time - keys[i - 1].Time) / (keys[i].Time - keys[i - 1].Time));
        return keys[^1].Color;
    }

    public static Gradient Parse(string text) => new([.. text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(key =>
        key.Split(':') is [var time, var color]
            && float.TryParse(time, NumberStyles.Float, CultureInfo.InvariantCulture, out var t)
            ? (t, Color.Parse(color)) : throw new FormatException($"'{key}' is not time:#colour"))]);
}
