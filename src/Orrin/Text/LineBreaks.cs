namespace Orrin;

/// <summary>Where a line of text may end: after spaces and hyphens, and between characters of scripts without spaces.</summary>
internal static class LineBreaks
{
    private const string NeverFirst = " 、。，！？：；）」』》】ー…”";
    private const string NeverLast = "（「『《【“";
    private const string WordEnds = " -、。，！？：；）」』》】…・を";
    private const string Prefixes = "おご";

    public static bool Between(int before, int here) => !Has(NeverFirst, here) && !Has(NeverLast, before) && !(IsKatakana(before) && IsKatakana(here))
        && (before is ' ' or '-' || IsWide(before) || IsWide(here));

    /// <summary>Whether a word begins here, as far as the characters show. In Japanese, that is mostly where hiragana end.</summary>
    public static bool BetweenWords(int before, int here) =>
        Has(WordEnds, before) || IsHiragana(before) && !IsHiragana(here) && !Has(Prefixes, before);

    private static bool Has(string characters, int rune) => rune < char.MaxValue && characters.Contains((char)rune);

    /// <summary>Loanwords, which are hard to read in two pieces.</summary>
    private static bool IsKatakana(int rune) => rune is >= 0x30a1 and <= 0x30fa or 0x30fc;

    private static bool IsHiragana(int rune) => rune is >= 0x3041 and <= 0x309f;

    private static bool IsWide(int rune) =>
        rune is >= 0x2e80 and < 0xac00 or >= 0xf900 and < 0xfb00 or >= 0xff00 and < 0xffe0 or >= 0x20000;
}
