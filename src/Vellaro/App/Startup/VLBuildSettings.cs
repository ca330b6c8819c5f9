using System.Text.Json.Nodes;

namespace Vellaro.Extensions;

/// <summary>What the program was built with.</summary>
public static class VLBuildSettings
{
    public const string Maplet = "Maplet";

    public static string RuntimeBuildChannel { get; set; } = "";

    /// <summary>Null when the configuration isn't a JSON object.</summary>
    public static JsonObject? appInfo;

    public static void SetBuildSettings(JsonNode? app)
    {
        appInfo = app as JsonObject;
        try
        {
            if (appInfo?.ContainsKey("build_channel") == true)
                RuntimeBuildChannel = Text("build_channel");
        }
        catch (Exception e)
        {
            VLDebug.LogWarning(e);
        }
    }

    /// <summary>Every value is read as text; a missing one is empty.</summary>
    public static string Text(string key) => appInfo?[key]?.ToString() ?? "";

    /// <summary>Where the game asks for its servers; empty for the one that it starts itself. `JoinedServer` is another computer's, such as
    /// "192.168.0.5:20160".</summary>
    public static string EntryUrl => JoinedServer == "" ? Text("entry_url") : $"http://{JoinedServer}/entry";
    public static string JoinedServer { get; set; } = "";

    /// <summary>Where to get a newer program: the entry service's site, unless another page is set.</summary>
    public static string StorePage => Text("store_page") is not "" and var page ? page
        : Uri.TryCreate(EntryUrl, UriKind.Absolute, out var entry) ? entry.GetLeftPart(UriPartial.Authority) : "";

    public static bool IsMaplet() => RuntimeBuildChannel == Maplet;
}
