using System.Text;

namespace Vellaro.Server.Hall;

/// Texts that players write and others read.
internal static class Words
{
    /// Removes control characters, disables markup and limits the length.
    public static string Clean(string text, int longest)
    {
        var clean = new StringBuilder();
        foreach (var rune in text.EnumerateRunes().Where(rune => !Rune.IsControl(rune)).Take(longest))
            clean.Append(rune.Value switch { '<' => "‹", '>' => "›", _ => rune.ToString() });
        return clean.ToString().Trim();
    }

    public static string Name(string text, int longest)
    {
        if (text.EnumerateRunes().Count() > longest)
            throw new Refusal(Refusal.BadRequest, $"A name has up to {longest} letters");
        return Clean(text, longest) is { Length: > 0 } name ? name : throw new Refusal(Refusal.BadRequest, "A name has at least one letter");
    }
}
