using System.Numerics;
using System.Text.Json;

namespace Vellaro.Desktop;

/// Shown when the program cannot even load its first scene. Built in code, and its words are part of the program, as no content
/// can be relied on.
internal static class Breakdown
{
    /// Stays until the player closes the window.
    public static void Show(GameWindow? window, string why)
    {
        Log.Error(why);
        if (window == null)
            return;
        new SceneObject("camera").AddComponent<Camera>();
        var canvas = new SceneObject("canvas", ui: true).AddComponent<Canvas>();
        var rect = new SceneObject("text", canvas.Transform, ui: true).Rect!;
        rect.SizeDelta = new Vector2(900f, 900f);
        var text = rect.Object.AddComponent<Label>();
        (text.FontSize, text.IsRich, text.Text) = (48f, false, $"{Say("start.failed")}\n\n{Say("start.failed.doc")}\n\n{why}");
        Host.Run(window);
    }

    private static string Say(string key)
    {
        using var texts = typeof(Breakdown).Assembly.GetManifestResourceStream("start.json")!;
        var languages = JsonDocument.Parse(texts).RootElement.GetProperty(key).EnumerateObject().ToArray();
        var spoken = App.Language.Split('-')[0];
        return languages.OrderByDescending(text => text.Name.Split('-')[0] == spoken).ThenByDescending(text => text.Name == "en").First().Value.GetString()!;
    }
}
