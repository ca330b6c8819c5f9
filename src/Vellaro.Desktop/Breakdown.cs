using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;
using System.Text.Json;

namespace Vellaro.Desktop;

/// <summary>Shown when the program cannot even load its first scene. Built in code, and its words are part of the program, as no content
/// can be relied on.</summary>
internal static class Breakdown
{
    /// <summary>Stays until the player closes the window. Without a window, the console says it.</summary>
    public static void Show(Exception e, Func<GameWindow?> open)
    {
        var why = Explain(e);
        Console.Error.WriteLine($"{Say("start.failed")}: {why}");
        using var window = Try(open);
        // What is missing may be what draws texts.
        if (window == null || !FontFallback.CanShow(new Rune('A')))
            return;
        new SceneObject("camera").AddComponent<Camera>().Background = new Color(0.17f, 0.11f, 0.33f);
        var canvas = new SceneObject("canvas", ui: true).AddComponent<Canvas>();
        var rect = new SceneObject("text", canvas.Transform, ui: true).Rect!;
        rect.SizeDelta = new Vector2(900f, 900f);
        var text = rect.Object.AddComponent<Label>();
        (text.FontSize, text.IsRich, text.Text) = (48f, false, $"{Say("start.failed")}\n\n{why}");
        Host.Run(window);
    }

    /// <summary>What the player can do something about.</summary>
    internal static string Explain(Exception e) => e switch
    {
        TypeInitializationException { InnerException: { } cause } => Explain(cause),
        DllNotFoundException when RuntimeInformation.ProcessArchitecture == Architecture.Arm64 && !OperatingSystem.IsMacOS() => Say("start.failed.processor"),
        DllNotFoundException => Say("start.failed.library", NameOfLibrary(e.Message)),
        _ when SafeFile.IsDiskFull(e) => Say("tip.error.code_507"),
        NoFolderException => Say("start.failed.folder", e.Message),
        _ => $"{Say("start.failed.doc")}\n\n{e.Message}",
    };

    /// <summary>The runtime names it in the middle of a long message.</summary>
    private static string NameOfLibrary(string message) => message.Split('\'') is [_, var name, ..] ? name : message;

    private static GameWindow? Try(Func<GameWindow?> open)
    {
        try
        {
            return open();
        }
        catch (Exception)
        {
            // The console has the first reason, which is probably the same.
            return null;
        }
    }

    private static string Say(string key, string value = "")
    {
        using var texts = typeof(Breakdown).Assembly.GetManifestResourceStream("start.json")!;
        var languages = JsonDocument.Parse(texts).RootElement.GetProperty(key).EnumerateObject().ToArray();
        var spoken = App.Language.Split('-')[0];
        return languages.OrderByDescending(text => text.Name.Split('-')[0] == spoken).ThenByDescending(text => text.Name == "en").First().Value.GetString()!
            .Replace("{0}", value);
    }
}
