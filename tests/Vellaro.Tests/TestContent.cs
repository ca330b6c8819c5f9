using Vellaro.Tools;

namespace Vellaro.Tests;

/// <summary>The game's content as the build packed it.</summary>
internal static class TestContent
{
    public static void Open() => Assets.Open(ContentFolder.Find());

    /// <summary>Also selects the English texts.</summary>
    public static void OpenTexts()
    {
        Open();
        VLLocalizationSettings.CurrentLanguage = "en";
        VLLocalizationSettings.Initialize(null);
    }
}
