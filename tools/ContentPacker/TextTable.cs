using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Vellaro.ContentPacker;

/// <summary>The texts of all areas, written key by key with all languages side by side, become one table per language. English has
/// every key. A text may be in English alone if no player meets it; otherwise it is in every finished language. A language is
/// finished once it has its own name.</summary>
internal sealed partial class TextTable
{
    private const string Own = "en", Name = "language.name";
    private static readonly JsonSerializerOptions Readable = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    private readonly SortedDictionary<string, SortedDictionary<string, string>> _languages = new(StringComparer.Ordinal);
    private readonly Dictionary<string, (string File, string Text)> _sources = [];

    public static bool Holds(string file) => file.StartsWith("Texts/") && file.EndsWith(".json");

    public void Add(string file, string text, Problems problems)
    {
        foreach (var (key, languages) in JsonSerializer.Deserialize<Dictionary<string, Dictionary<string, string>>>(text)!)
        {
            void Complain(string what) => problems.Add(file, LineOf(key, text), what);
            if (!_sources.TryAdd(key, (file, text)))
                Complain($"'{key}' stands in {_sources[key].File} too");
            if (!languages.TryGetValue(Own, out var own))
            {
                Complain($"'{key}' has no English text");
                continue;
            }
            foreach (var (language, words) in languages)
            {
                if (!PlacesOf(words).SequenceEqual(PlacesOf(own)))
                    Complain($"'{key}' fills other places in {language} than in English");
                if (LooseMark().IsMatch(words))
                    Complain($"'{key}' may begin a line with a mark in {language}: the blank before it must not break");
                if (!_languages.TryGetValue(language, out var table))
                    _languages[language] = table = new SortedDictionary<string, string>(StringComparer.Ordinal);
                table[key] = words;
            }
        }
    }

    /// <summary>What players see has to exist in every finished language, and nobody should translate what they never see.</summary>
    public void Check(Func<string, bool> isShown, Func<string, bool> isOffered, Problems problems)
    {
        var finished = _languages.Where(l => IsFinished(l.Value)).ToArray();
        foreach (var (key, (file, text)) in _sources.Where(s => s.Key != Name))
        {
            var missing = finished.Where(l => !l.Value.ContainsKey(key)).Select(l => l.Key).ToArray();
            if (missing.Length > 0 && (isShown(key) || finished.Any(l => l.Key != Own && l.Value.ContainsKey(key))))
                problems.Add(file, LineOf(key, text), $"'{key}' has no text in {string.Join(", ", missing)}");
            else if (!isShown(key) && !isOffered(key))
                problems.Add(file, LineOf(key, text), $"nothing shows '{key}'");
        }
    }

    public bool Has(string key) => _sources.ContainsKey(key);
    public bool HasBelow(string start) => _sources.Keys.Any(k => k.StartsWith(start, StringComparison.Ordinal));

    /// <summary>A file for each language, named after its code. Players only get finished ones.</summary>
    public IEnumerable<(string Name, byte[] Bytes)> Files(bool isRelease) => _languages.Where(l => !isRelease || l.Key == Own || IsFinished(l.Value))
        .Select(l => ($"Texts/{l.Key}.json", Encoding.UTF8.GetBytes(JsonSerializer.Serialize(l.Value, Readable))));

    private static bool IsFinished(SortedDictionary<string, string> texts) => texts.ContainsKey(Name);

    private static int LineOf(string key, string text) => text.AsSpan(0, text.IndexOf($"\"{key}\"", StringComparison.Ordinal)).Count('\n') + 1;

    private static IEnumerable<string> PlacesOf(string text) => Place().Matches(text).Select(m => m.Value).Order(StringComparer.Ordinal);

    [GeneratedRegex(@"\{\d+\}")]
    private static partial Regex Place();

    [GeneratedRegex(" [!?:;»]|« ")]
    private static partial Regex LooseMark();
}
