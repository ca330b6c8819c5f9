using System.Text.Json.Nodes;
using Vellaro.Match3.Controllers;

namespace Vellaro.Match3.Views;

public enum UpdateTipType
{
    None,
    NetError,
    UpdateApp,
    UpdateAppCN,
    CatalogError,
    NotWifi,
    ResourceUpdateError,
    CatalogFileError,
}

/// <summary>Texts used until the game's own are loaded.</summary>
internal static class StartTexts
{
    public static JsonNode? Current => Scenes.FindObject<MainLoadingController>()?.CurLocalizationJToken;

    /// <summary>Empty when there is no such text.</summary>
    public static string Find(JsonNode? texts, string key) => (texts as JsonObject)?[key]?.ToString() ?? "";
}
