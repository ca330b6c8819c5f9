using System.Globalization;

namespace Vellaro.Tools;

/// <summary>Writes numbers as the player's language does. The program runs without the system's own rules for that.</summary>
public static class LocalNumbers
{
    private const string Blank = "\u00a0", NarrowBlank = "\u202f";

    private static readonly NumberFormatInfo Point = With(".", "");
    private static readonly NumberFormatInfo Comma = With(",", Blank);
    private static readonly NumberFormatInfo French = With(",", NarrowBlank);

    /// <summary>Follows the language from the very start of the program, before any texts are loaded.</summary>
    private static NumberFormatInfo Format => VLLocalizationSettings.CurrentLanguage.Split('-')[0] switch
    {
        "de" or "es" or "ru" => Comma,
        "fr" => French,
        _ => Point,
    };

    /// <summary>0.083 with one decimal is "8.3%", or "8,3 %" in German.</summary>
    public static string Percent(double share, int decimals = 0) => share.ToString($"P{decimals}", Format);

    public static string Decimal(double number, int decimals) => number.ToString($"F{decimals}", Format);

    private static NumberFormatInfo With(string mark, string beforePercent) => new()
    {
        NumberDecimalSeparator = mark, PercentDecimalSeparator = mark, PercentSymbol = beforePercent + "%",
        PercentPositivePattern = 1, PercentNegativePattern = 1,
    };
}
