using System.Text.Json;
using System.Text.RegularExpressions;
using Vellaro.Match3;
using Vellaro.Tools;

namespace Vellaro.Tests;

public sealed partial class TextTests : IDisposable
{
    private readonly TestFolder _folder = new();

    public void Dispose()
    {
        VLLocalizationSettings.CurrentLanguage = "en";
        VLLocalizationSettings.Initialize(null);
        _folder.Dispose();
    }

    [GeneratedRegex(@"\{\d\}")]
    private static partial Regex Places();

    private static Dictionary<string, string> Read(string file) =>
        JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllText(file))!;

    [Fact]
    public void Every_language_fills_the_same_places_and_english_has_all_keys()
    {
        var folder = Path.Combine(TestContent.Root, "content/Texts/googleStringTable");
        var english = Read(Path.Combine(folder, "en.json"));
        foreach (var file in Directory.GetFiles(folder))
            foreach (var (key, text) in Read(file))
            {
                Assert.True(english.ContainsKey(key), $"{file}: {key} is no key of the English table");
                var (wanted, found) = (Places().Matches(english[key]), Places().Matches(text));
                Assert.True(wanted.Select(m => m.Value).Order().SequenceEqual(found.Select(m => m.Value).Order()), $"{file}: {key}");
            }
        var keys = typeof(Defines.LocalLizedKey).GetFields().Select(f => (string)f.GetValue(null)!)
            .Where(k => k.Contains('.') && !k.Contains('{'));
        Assert.Empty(keys.Except(english.Keys));
    }

    [Fact]
    public void The_chosen_language_speaks_and_english_helps_out()
    {
        TestContent.Open();
        var done = 0;
        VLLocalizationSettings.CurrentLanguage = "de";
        VLLocalizationSettings.Initialize(() => done++);
        Assert.Equal("Du bist dran", TansyTools.Instance.GetLocalizedString("battle.tip.yourturn"));
        Assert.Equal("Invite friends", TansyTools.Instance.GetLocalizedString("settings.friends.invite4"));
        Assert.Equal("", TansyTools.Instance.GetLocalizedString("no.such.key"));
        Assert.Equal("2 Std. 5 Min.", TansyTools.Instance.GetDayTimeLeft(7500));
        Assert.Equal("", TansyTools.Instance.GetDayTimeLeft(60));

        VLLocalizationSettings.CurrentLanguage = "nl";
        VLLocalizationSettings.Initialize(() => done++);
        Assert.Equal("Your turn", TansyTools.Instance.GetLocalizedString("battle.tip.yourturn"));
        Assert.Equal((2, "nl"), (done, Preferences.GetString("VLLanguage")));
    }
}
