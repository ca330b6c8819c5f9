using System.Text.RegularExpressions;
using System.Xml.Linq;

namespace Vellaro.ContentPacker;

/// The text keys that scripts, tables and templates name must exist in the texts.
internal sealed partial class KeyCheck(TextTable texts, Problems problems)
{
    /// In scripts, anything written like a key, in lower case with dots in between, is treated as one.
    public void CheckScript(string file, string code)
    {
        foreach (Match match in LuaCheck.NotCode().Matches(code))
            if (Key().Match(match.Value) is { Success: true } found)
            {
                var isBegun = code.AsSpan(match.Index + match.Length).TrimStart().StartsWith("..");
                Check(file, code.AsSpan(0, match.Index).Count('\n') + 1, found.Groups[1].Value, isBegun);
            }
    }

    public void CheckTemplate(string file, XElement root)
    {
        foreach (var e in root.DescendantsAndSelf())
            if ((string?)e.Attribute("localStringKey") is { Length: > 0 } key)
                Check(file, Expander.LineOf(e), key, false);
    }

    private void Check(string file, int line, string key, bool isBegun)
    {
        if (!texts.Has(key) && !(isBegun && texts.HasBelow(key)))
            problems.Add(file, line, $"no file of Texts has the key '{key}'");
    }

    [GeneratedRegex("""^["']([a-z][\w-]*\.[\w.-]*)(?<!\.(?:png|svg|wav|mp3|json|lua|prefab))["']$""")]
    private static partial Regex Key();
}
