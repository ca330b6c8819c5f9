using Vellaro.Tools;

namespace Vellaro.Tests;

/// The game's content as the build packed it.
internal static class TestContent
{
    public static string Root { get; } = FindRoot();

    public static void Open() => Assets.Open(ContentFolder.Find());

    /// Also selects the English texts.
    public static void OpenTexts()
    {
        Open();
        VLLocalizationSettings.CurrentLanguage = "en";
        VLLocalizationSettings.Initialize(null);
    }

    private static string FindRoot()
    {
        var at = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(at, "Vellaro.slnx")))
            at = Path.GetDirectoryName(at)!;
        return at;
    }
}
