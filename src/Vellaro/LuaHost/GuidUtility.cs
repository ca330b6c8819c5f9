namespace ZEPHEngine.Utility;

public static class GuidUtility
{
    /// The all-zero identifier when the text isn't a valid one.
    public static Guid Parse(string? input, string format = "N") => Guid.TryParseExact(input, format, out var guid) ? guid : Guid.Empty;

    /// 32 lower-case digits.
    public static string CreateNew() => Guid.NewGuid().ToString("N");
}
