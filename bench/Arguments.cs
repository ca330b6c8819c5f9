namespace Vellaro.Bench;

/// <summary>The arguments of a bench: some numbers, then options, each with its value.</summary>
internal static class Arguments
{
    /// <summary>The number at this place before the options.</summary>
    public static int Number(this string[] args, int place, int usual = 0) =>
        args.TakeWhile(a => !a.StartsWith("--", StringComparison.Ordinal)).ElementAtOrDefault(place) is { } number ? int.Parse(number) : usual;

    public static string? Option(this string[] args, string name) => Array.IndexOf(args, name) is >= 0 and var at ? args.ElementAtOrDefault(at + 1) : null;

    public static int Option(this string[] args, string name, int usual) => args.Option(name) is { } number ? int.Parse(number) : usual;

    /// <summary>For an option such as `--only 108,211`.</summary>
    public static int[]? Numbers(this string[] args, string name) => args.Option(name)?.Split(',').Select(int.Parse).ToArray();
}
