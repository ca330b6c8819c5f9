using System.Text.RegularExpressions;

namespace Vellaro.ContentPacker;

/// <summary>Written music: "C4 E4+G4*2 - A4!" plays C, a chord for two beats, a rest and an accented A; "?" is soft, "|" is
/// ignored.</summary>
internal static partial class Notes
{
    public static IEnumerable<(double At, double Length, double Hertz, double Loudness)> Read(string text)
    {
        var beat = 0.0;
        foreach (var word in text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries))
        {
            if (word == "|")
                continue;
            var parts = word.TrimEnd('!', '?').Split('*');
            var length = parts.Length > 1 ? Curve.Number(parts[1]) : 1;
            var loud = word.EndsWith('!') ? 1.35 : word.EndsWith('?') ? 0.6 : 1;
            if (parts[0] != "-")
                foreach (var note in parts[0].Split('+'))
                    yield return (beat, length, Hertz(note), loud);
            beat += length;
        }
    }

    public static double Beats(string text) =>
        text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries).Where(w => w != "|")
            .Sum(w => w.TrimEnd('!', '?').Split('*') is [_, var n] ? Curve.Number(n) : 1);

    /// <summary>"A4" is 440; "C#5", "Bb3"; plain numbers are hertz.</summary>
    public static double Hertz(string text)
    {
        if (Name().Match(text) is not { Success: true } match)
            return Curve.Number(text.Replace("hz", ""));
        var semitone = "C D EF G A B".IndexOf(match.Groups[1].Value[0]) + match.Groups[2].Value switch { "#" => 1, "b" => -1, _ => 0 };
        return 440 * Math.Pow(2, (semitone - 9) / 12.0 + int.Parse(match.Groups[3].Value) - 4);
    }

    [GeneratedRegex("^([A-G])([#b]?)(-?[0-9])$")]
    private static partial Regex Name();
}
