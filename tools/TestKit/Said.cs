using System.Text.Json;
using System.Text.RegularExpressions;
using Vellaro.Server.Content;

namespace Vellaro.TestKit;

/// <summary>What the game says in English, and the numbers that a player reads in it.</summary>
internal static partial class Said
{
    private static readonly Dictionary<string, int> Words = new()
    {
        ["one"] = 1, ["two"] = 2, ["three"] = 3, ["four"] = 4, ["five"] = 5, ["six"] = 6, ["seven"] = 7, ["eight"] = 8, ["nine"] = 9, ["ten"] = 10,
        ["fifteen"] = 15, ["sixteen"] = 16, ["thirty-two"] = 32, ["double"] = 2, ["twice"] = 2, ["triple"] = 3,
    };

    private static readonly Lazy<Dictionary<string, string>> Texts = new(() =>
        JsonSerializer.Deserialize<Dictionary<string, string>>(new PackedFiles(ContentFolder.Find()).Find("Texts/googleStringTable/en.json"))!);

    public static string Text(string key) => Texts.Value.GetValueOrDefault(key) ?? throw new InvalidOperationException($"no text is called {key}");

    /// <summary>In the order of the sentence, whether written as figures or as words. What scripts fill in doesn't count.</summary>
    public static int[] Numbers(string key) =>
        [.. Number().Matches(Text(key).ToLowerInvariant()).Select(match => match.Value).Select(word => Words.TryGetValue(word, out var number) ? number : int.Parse(word))];

    [GeneratedRegex(@"(?<!\{)\b\d+|\b(thirty-two|one|two|three|four|five|six|seven|eight|nine|ten|fifteen|sixteen|double|twice|triple)\b")]
    private static partial Regex Number();
}
