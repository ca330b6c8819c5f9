using System.Text;

namespace Orrin.Lua;

/// Scripts give the same few names again and again: each becomes a native text once, as long as no other needs its place.
internal static class ShortTexts
{
    private const int Places = 4096, Longest = 48;
    private static readonly string?[] Known = new string?[Places];

    /// Of UTF-8.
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
