using System.Globalization;
using System.Xml;
using System.Xml.Linq;

namespace Orrin;

/// <summary>The clips of an object, parsed from text.</summary>
// `<clips><clip name="Idle" seconds="2" loop="true"><track of="body" y="0:0 1:6 2:0"/></clip></clips>`: each attribute of a track
// names a property and lists `time:value` pairs, or `time:value:Ease` to approach a value with an ease other than in-out-sine.
public sealed class ClipSet
{
    public static readonly ClipSet Empty = new("", []);
    private static readonly Ease Usual = Ease.InOutSine;
    private Dictionary<string, Clip> _byName = [];

    public ClipSet(string name, IEnumerable<Clip> clips)
    {
        Name = name;
        Clips = [.. clips];
        foreach (var clip in Clips)
            _byName.TryAdd(clip.Name, clip);
    }

    public string Name { get; }
    public IReadOnlyList<Clip> Clips { get; private set; }
    public Clip? Find(string name) => _byName.GetValueOrDefault(name);

    /// <summary>For clips that are edited while the program runs.</summary>
    internal void Replace(ClipSet other) => (Clips, _byName) = (other.Clips, other._byName);

    public static ClipSet Parse(string text, string name)
    {
        var root = XDocument.Parse(text, LoadOptions.SetLineInfo).Root!;
        return new ClipSet(name, root.Elements().Select(e => ReadClip(e, name)));
    }

    private static Clip ReadClip(XElement e, string file)
    {
        var tracks = e.Elements("track").SelectMany(t => ReadTracks(t, file)).ToArray();
        var events = e.Elements("event")
            .Select(v => new ClipEvent((string?)v.Attribute("call") ?? "", (string?)v.Attribute("text") ?? "", Number(v, "at", file, 0f)));
        var last = tracks.Length == 0 ? 0f : tracks.Max(t => t.Keys[^1].Time);
        return new Clip((string?)e.Attribute("name") ?? throw Wrong(e, file, "a clip needs a name"), Number(e, "seconds", file, last),
            (bool?)e.Attribute("loop") ?? false, (string?)e.Attribute("next") ?? "", tracks, events);
    }

    private static IEnumerable<ClipTrack> ReadTracks(XElement e, string file)
    {
        var of = (string?)e.Attribute("of") ?? "";
        foreach (var attribute in e.Attributes())
        {
            if (attribute.Name == "of")
                continue;
            if (!Enum.TryParse<ClipProperty>(attribute.Name.LocalName, true, out var property))
                throw Wrong(e, file, $"no property '{attribute.Name}' to animate");
            var keys = attribute.Value.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(k => ReadKey(k, e, file)).ToArray();
            if (keys.Length == 0)
                throw Wrong(e, file, $"'{attribute.Name}' has no keys");
            yield return new ClipTrack(of, property, keys);
        }
    }

    private static ClipKey ReadKey(string text, XElement e, string file)
    {
        var parts = text.Split(':');
        var ease = Usual;
        if (parts.Length is 2 or 3 && TryNumber(parts[0], out var time) && TryNumber(parts[1], out var value)
            && (parts.Length == 2 || Enum.TryParse(parts[2], out ease)))
            return new ClipKey(time, value, ease);
        throw Wrong(e, file, $"'{text}' is not time:value or time:value:Ease");
    }

    private static float Number(XElement e, string attribute, string file, float otherwise) =>
        (string?)e.Attribute(attribute) is not { } text ? otherwise
        : TryNumber(text, out var n) ? n : throw Wrong(e, file, $"{attribute}='{text}' is no number");

    private static bool TryNumber(string text, out float n) => float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out n);

    private static FormatException Wrong(IXmlLineInfo at, string file, string what) => new($"{file}({at.LineNumber}): {what}");
}
