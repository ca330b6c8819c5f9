using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Vellaro.ContentPacker;

/// The texts of all areas, written key by key with all languages side by side, become one table per language. English has
/// every key, and is used where another language lacks one. A language is finished once it has its own name.
internal sealed partial class TextTable
{
    private const string Own = "en", Name = "language.name";
    private static readonly JsonSerializerOptions Readable = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    private readonly SortedDictionary<string, SortedDictionary<string, string>> _languages = new(StringComparer.Ordinal);
    private readonly Dictionary<string, (string File, int Line)> _places = [];

    public static bool Holds(string file) => file.StartsWith("Texts/") && file.EndsWith(".json");

    public void Add(string file, string text, Problems problems)
    {
        foreach (var (key, languages) in JsonSerializer.Deserialize<Dictionary<string, Dictionary<string, string>>>(text)!)
        {
            var line = text.AsSpan(0, text.IndexOf($"\"{key}\"", StringComparison.Ordinal)).Count('\n') + 1;
            void Complain(string what) => problems.Add(file, line, what);
            if (!_places.TryAdd(key, (file, line)))
                Complain($"'{key}' stands in {_places[key].File} too");
            if (!languages.TryGetValue(Own, out var own))
            {
                Complain($"'{key}' has no English text");
                continue;
            }
            foreach (var (language, words) in languages)
            {
                if (!PlacesOf(words).SequenceEqual(PlacesOf(own)))
                    Complain($"'{key}' fills other places in {language} than in English");
                if (!_languages.TryGetValue(language, out var table))
                    _languages[language] = table = new SortedDictionary<string, string>(StringComparer.Ordinal);
                table[key] = words;
            }
        }
    }

    public bool Has(string key) => _places.ContainsKey(key);
    public bool HasBelow(string start) => _places.Keys.Any(k => k.StartsWith(start, StringComparison.Ordinal));

    /// What players see has to exist in every finished language, and nobody should translate what they never see.
    public void Check(Func<string, bool> isShown, Func<string, bool> isOffered, Problems problems)
    {
        var finished = _languages.Where(l => IsFinished(l.Value)).ToArray();
        foreach (var (key, (file, line)) in _places)
            if (!isShown(key) && !isOffered(key))
                problems.Add(file, line, $"nothing shows '{key}'");
            else if (isShown(key) && finished.Where(l => !l.Value.ContainsKey(key)).Select(l => l.Key).ToArray() is { Length: > 0 } missing)
                problems.Add(file, line, $"'{key}' is missing in {string.Join(", ", missing)}");
    }

    private bool IsFinished(SortedDictionary<string, string> texts) => texts.ContainsKey(Name) || !Has(Name);

    /// A file for each language, named after its code. Players only get finished ones.
    public IEnumerable<(string Name, byte[] Bytes)> Files(bool isRelease) => _languages.Where(l => !isRelease || IsFinished(l.Value))
        .Select(l => ($"Texts/{l.Key}.json", Encoding.UTF8.GetBytes(JsonSerializer.Serialize(l.Value, Readable))));

    private static IEnumerable<string> PlacesOf(string text) => Place().Matches(text).Select(m => m.Value).Order(StringComparer.Ordinal);

    [GeneratedRegex(@"\{\d+\}")]
    private static partial Regex Place();
}
