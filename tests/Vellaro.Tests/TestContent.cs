using Vellaro.Tools;

namespace Vellaro.Tests;

/// The game's content as the build packed it.
internal static class TestContent
{
    public static void Open() => Assets.Open(ContentFolder.Find());

    /// Also selects the English texts.
    public static void OpenTexts()
    {
        Open();
        VLLocalizationSettings.CurrentLanguage = "en";
        VLLocalizationSettings.Initialize(null);
    }
}
