using System.Globalization;

namespace Orrin;

/// <summary>The tags in rich texts, for colours, bold words, sizes and links.</summary>
// `<color=#rrggbb>`, `<b>`, `<size=40>` or `<size=120%>`, and `<a href=...>` or `<link=...>`, each closed by its `</...>`. Anything
// else in angle brackets is text.
public static class RichText
{
    private const char Invisible = '\u200b';

    /// <summary>For names and messages written by players: shows the text literally, including any tags.</summary>
    public static string Escape(string text) => text.Replace("<", "<" + Invisible);

    internal enum Kind
    {
        None,
        Color,
        Bold,
        Size,
        Link,
    }

    /// <summary>Reads the tag that begins at a bracket. `Length` is 0 if there is none.</summary>
    internal readonly ref struct Tag
    {
        public readonly Kind Kind;
        public readonly bool Closes;
        public readonly ReadOnlySpan<char> Value;
        public readonly int Length;

        public Tag(ReadOnlySpan<char> text)
        {
            var end = text.IndexOf('>');
            if (end < 2)
                return;
            var body = text[1..end];
            Closes = body[0] == '/';
            if (Closes)
                body = body[1..];
            var equals = body.IndexOf('=');
            var name = equals < 0 ? body : body[..equals];
            Value = equals < 0 ? default : body[(equals + 1)..].Trim('"');
            Kind = name switch
            {
                "color" => Kind.Color,
                "b" => Kind.Bold,
                "size" => Kind.Size,
                "a" or "a href" or "link" => Kind.Link,
                _ => Kind.None,
            };
            if (Kind != Kind.None && (Closes || Kind == Kind.Bold || IsGood(Kind, Value)))
                Length = end + 1;
        }

        private static bool IsGood(Kind kind, ReadOnlySpan<char> value) => kind switch
        {
            Kind.Color => Color.TryParse(value, out _),
            Kind.Size => SizeOf(value, 1f) > 0f,
            _ => value.Length > 0,
        };
    }

    internal static float SizeOf(ReadOnlySpan<char> value, float usual)
    {
        var percent = value.EndsWith("%");
        return float.TryParse(percent ? value[..^1] : value, NumberStyles.Float, CultureInfo.InvariantCulture, out var n)
            ? percent ? usual * n / 100f : n : 0f;
    }
}
