using System.Text;
using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;

namespace Vellaro.ContentPacker;

/// <summary>Avoids repetitive XML: repeats elements for each row of values, and inserts parts that several files share.</summary>
// `<for color="blue red" number="1 2">` repeats its contents, once for each row of values; `<insert part="gloss" size="3"/>`
// inserts a `<part name="gloss">` from any ".parts.xml" file, with the insert's own contents for `<inner/>`. `$name` or `${name}`
// is one of their values, `$unique` a number that no other insert in the file has, `#{blue-light}` a palette colour, and
// `as="$name"` gives an element a computed name.
internal sealed partial class Expander
{
    private readonly Dictionary<string, (XElement Part, string File)> _parts = [];
    private readonly Dictionary<string, string> _palette = [];

    /// <summary>Lines such as "blue-light #8fd0ff".</summary>
    public void AddPalette(string text)
    {
        foreach (var line in text.Split('\n'))
            if (line.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries) is [var name, var color, ..] && name != "#")
                _palette[name] = color;
    }

    public void AddParts(string file, XElement root)
    {
        foreach (var part in root.Elements())
        {
            var name = (string?)part.Attribute("name") ?? throw new ContentException(file, LineOf(part), "a part needs a name");
            if (!_parts.TryAdd(name, (part, file)))
                throw new ContentException(file, LineOf(part), $"there is a part '{name}' already, in {_parts[name].File}");
        }
    }

    /// <summary>Each file element of a ".files.xml" with its single element, or the root itself for any other file.</summary>
    public IEnumerable<(string? Name, XElement Root)> Expand(string file, XElement root)
    {
        var scope = new Scope(file, [], new Counter());
        if (root.Name != "files")
        {
            yield return (null, (XElement)Expand(root, scope).Single());
            yield break;
        }
        foreach (var made in root.Elements().SelectMany(e => Expand(e, scope)).OfType<XElement>())
        {
            if (made.Name != "file" || (string?)made.Attribute("name") is not { } name || made.Elements().Count() != 1)
                throw new ContentException(file, LineOf(made), "expected <file name=\"...\"> with one element");
            yield return (name, made.Elements().Single());
        }
    }

    private IEnumerable<XNode> Expand(XNode node, Scope scope)
    {
        switch (node)
        {
            case XElement e when e.Name.LocalName == "for":
                return Rows(e, scope).SelectMany(row => e.Nodes().SelectMany(n => Expand(n, row)));
            case XElement e when e.Name.LocalName == "insert":
                var name = Fill((string?)e.Attribute("part") ?? "", scope, e);
                if (!_parts.TryGetValue(name, out var part))
                    throw Wrong(scope, e, $"there is no part '{name}'");
                if (e.HasElements && !part.Part.Descendants("inner").Any())
                    throw Wrong(scope, e, $"the part '{name}' has no <inner/> for what stands here");
                var values = new Dictionary<string, string>(scope.Values) { ["unique"] = $"{++scope.Inserts.Count}" };
                var outer = scope;
                var inner = scope with { Values = values, Line = scope.Line ?? LineOf(e), Inner = () => e.Nodes().SelectMany(n => Expand(n, outer)) };
                foreach (var a in part.Part.Attributes())
                    inner.Values[a.Name.LocalName] = Fill(a.Value, inner, e);
                foreach (var a in e.Attributes())
                    inner.Values[a.Name.LocalName] = Fill(a.Value, scope, e);
                return part.Part.Nodes().SelectMany(n => Expand(n, inner)).ToArray();
            case XElement e when e.Name.LocalName == "inner":
                return (scope.Inner ?? throw Wrong(scope, e, "<inner/> stands in parts only"))().ToArray();
            case XElement e:
                if (e.Name.LocalName == "file")
                    scope = scope with { Inserts = new Counter() };
                var copy = new XElement(e.Attribute("as") is { } other ? Fill(other.Value, scope, e) : e.Name);
                copy.AddAnnotation(new Line(scope.Line ?? LineOf(e)));
                foreach (var a in e.Attributes().Where(a => a.Name.LocalName != "as"))
                    copy.SetAttributeValue(a.Name, Fill(a.Value, scope, e));
                copy.Add(e.Nodes().SelectMany(n => Expand(n, scope)));
                return [copy];
            case XText text:
                return [new XText(Fill(text.Value, scope, text.Parent!))];
            default:
                return [];
        }
    }

    private IEnumerable<Scope> Rows(XElement e, Scope scope)
    {
        var columns = e.Attributes().Select(a => (a.Name.LocalName, Items: Split(Fill(a.Value, scope, e)))).ToArray();
        if (columns.Length == 0 || columns.Any(c => c.Items.Length != columns[0].Items.Length))
            throw Wrong(scope, e, "the lists of a <for> have different lengths: "
                + string.Join(", ", columns.Select(c => $"{c.LocalName} {c.Items.Length}")));
        for (var i = 0; i < columns[0].Items.Length; i++)
        {
            var row = scope with { Values = new(scope.Values) };
            foreach (var (name, items) in columns)
                row.Values[name] = items[i];
            yield return row;
        }
    }

    private static string[] Split(string text) =>
        text.Split(text.Contains(';') ? ';' : ' ', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);

    private string Fill(string text, Scope scope, XElement at)
    {
        if (text.Contains('$'))
            text = Variable().Replace(text, m => scope.Values.TryGetValue(m.Groups["name"].Value, out var value) ? value
                : throw Wrong(scope, at, $"there is no value '{m.Value}' here"));
        if (text.Contains("#{"))
            text = PaletteColor().Replace(text, m => _palette.TryGetValue(m.Groups[1].Value, out var color) ? color
                : throw Wrong(scope, at, $"the palette has no '{m.Groups[1].Value}'"));
        return text;
    }

    private static ContentException Wrong(Scope scope, XElement at, string what) => new(scope.File, scope.Line ?? LineOf(at), what);

    public static int LineOf(XElement e) => e.Annotation<Line>()?.Number ?? ((IXmlLineInfo)e).LineNumber;

    /// <summary>Writes every element on its original source line, so that later messages name that line.</summary>
    public static string Write(XElement root)
    {
        var text = new StringBuilder();
        var line = 1;
        Write(root, text, ref line);
        return text.ToString();
    }

    private static void Write(XElement e, StringBuilder text, ref int line)
    {
        for (var target = LineOf(e); line < target; line++)
            text.Append('\n');
        text.Append('<').Append(e.Name.LocalName);
        foreach (var a in e.Attributes().Where(a => !a.IsNamespaceDeclaration))
            text.Append(' ').Append(a.Name.LocalName).Append("=\"").Append(Escape(a.Value)).Append('"');
        if (!e.Nodes().Any())
        {
            text.Append("/>");
            return;
        }
        text.Append('>');
        foreach (var node in e.Nodes())
            if (node is XElement child)
                Write(child, text, ref line);
            else if (node is XText t && !string.IsNullOrWhiteSpace(t.Value))
            {
                text.Append(Escape(t.Value));
                line += t.Value.Count(c => c == '\n');
            }
        text.Append("</").Append(e.Name.LocalName).Append('>');
    }

    private static string Escape(string text) =>
        text.Replace("&", "&amp;").Replace("<", "&lt;").Replace("\"", "&quot;").Replace("\n", "&#10;");

    [GeneratedRegex(@"\$(?<name>[a-zA-Z][a-zA-Z0-9]*)|\$\{(?<name>[^}]*)\}")]
    private static partial Regex Variable();

    [GeneratedRegex(@"#\{([^}]*)\}")]
    private static partial Regex PaletteColor();

    private sealed record Line(int Number);

    /// <summary>Elements from a part count as being on the line of the insert; `Inner` is that insert's contents.</summary>
    private sealed record Scope(string File, Dictionary<string, string> Values, Counter Inserts, int? Line = null, Func<IEnumerable<XNode>>? Inner = null);

    private sealed class Counter
    {
        public int Count;
    }
}
