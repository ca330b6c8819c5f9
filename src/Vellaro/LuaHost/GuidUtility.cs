namespace ZEPHEngine.Utility;

public static class GuidUtility
{
    /// <summary>The all-zero identifier when the text isn't a valid one.</summary>
    public static Guid Parse(string? input, string format = "N") => Guid.TryParseExact(input, format, out var guid) ? guid : Guid.Empty;

    /// <summary>32 lower-case digits.</summary>
    public static string CreateNew() => Guid.NewGuid().ToString("N");
}
