using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Vellaro.ContentPacker;

/// The texts of all areas, written key by key with all languages side by side, become one table per language. English has
/// every key, and is used where another language lacks one.
internal sealed partial class TextTable
{
    private const string Own = "en";
    private static readonly JsonSerializerOptions Readable = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    private readonly SortedDictionary<string, SortedDictionary<string, string>> _languages = new(StringComparer.Ordinal);
    private readonly Dictionary<string, string> _files = [];

    public static bool Holds(string file) => file.StartsWith("Texts/") && file.EndsWith(".json");

    public void Add(string file, string text, Problems problems)
    {
        foreach (var (key, languages) in JsonSerializer.Deserialize<Dictionary<string, Dictionary<string, string>>>(text)!)
        {
            void Complain(string what) => problems.Add(file, text.AsSpan(0, text.IndexOf($"\"{key}\"", StringComparison.Ordinal)).Count('\n') + 1, what);
            if (!_files.TryAdd(key, file))
                Complain($"'{key}' stands in {_files[key]} too");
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

    public bool Has(string key) => _files.ContainsKey(key);
    public bool HasBelow(string start) => _files.Keys.Any(k => k.StartsWith(start, StringComparison.Ordinal));

    /// A file for each language, named after its code.
    public IEnumerable<(string Name, byte[] Bytes)> Files() =>
        _languages.Select(l => ($"Texts/{l.Key}.json", Encoding.UTF8.GetBytes(JsonSerializer.Serialize(l.Value, Readable))));

    private static IEnumerable<string> PlacesOf(string text) => Place().Matches(text).Select(m => m.Value).Order(StringComparer.Ordinal);

    [GeneratedRegex(@"\{\d+\}")]
    private static partial Regex Place();
}
