using System.Text;

namespace Orrin.Lua;

/// <summary>Scripts use the same few names again and again: each is converted to a native string once, until another takes its
/// slot.</summary>
internal static class ShortTexts
{
    private const int Places = 4096, Longest = 48;
    private static readonly string?[] Known = new string?[Places];

    /// <summary>Takes UTF-8.</summary>
    public static string Of(ReadOnlySpan<byte> bytes)
    {
        if (bytes.Length > Longest)
            return Encoding.UTF8.GetString(bytes);
        var hash = 0u;
        foreach (var b in bytes)
            hash = (hash ^ b) * 16777619;
        ref var place = ref Known[(hash ^ hash >> 15) % Places];
        return place is { } known && Ascii.Equals(bytes, known) ? known : place = Encoding.UTF8.GetString(bytes);
    }
}
