namespace Vellaro.Tools;

/// An event by which a market learns where a player came from.
public sealed record AttributionEvent(string Token)
{
    public double Revenue { get; init; }
    public string Currency { get; init; } = "";
    public Dictionary<string, string> Parameters { get; init; } = [];
}

public interface IAttributionKit
{
    /// The last address that brought the player here.
    string DeepLink { get; }
    void Send(AttributionEvent told);
}

/// Nobody pays for players of a desktop: the events stay in the log, and only with the player's consent.
public sealed class LoggedAttribution : IAttributionKit
{
    public string DeepLink => App.Address;

    public void Send(AttributionEvent told)
    {
        if (Preferences.GetInt(Defines.PlayerPrefsKey.PrivacyPolicy) == 1)
            VLDebug.Log($"Attribution {told.Token}: {Json.Write(told.Parameters)}");
    }
}
