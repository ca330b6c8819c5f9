namespace Vellaro.Tools;

/// <summary>An event that tells a market where a player came from. The token identifies it to the market.</summary>
public sealed record AttributionEvent(string Token)
{
    public string Name { get; init; } = "";
    public double Revenue { get; init; }
    public string Currency { get; init; } = "";
    public Dictionary<string, string> Parameters { get; init; } = [];
}

/// <summary>What showing one ad has brought in.</summary>
public sealed record AdRevenue(string Source, double Revenue, string Currency, string Network, string Unit, string Placement);

public interface IAttributionKit
{
    /// <summary>The last link that brought the player here.</summary>
    string DeepLink { get; }

    void Start(string appToken) { }
    void Send(AttributionEvent report);
    void Send(AdRevenue revenue) { }

    /// <summary>Added to every later event.</summary>
    void SetParameter(string key, string value) { }
}

/// <summary>Nobody pays for bringing in desktop players, so the events are only recorded here.</summary>
public sealed class NotedAttribution : IAttributionKit
{
    private readonly Dictionary<string, string> _always = [];

    public string DeepLink => App.Address;

    public void Start(string appToken) { }
    public void SetParameter(string key, string value) => _always[key] = value;

    public void Send(AttributionEvent report)
    {
        var about = report.Parameters.ToDictionary(pair => pair.Key, pair => (object)pair.Value);
        if (report.Currency != "")
            (about["revenue"], about["revenue_currency"]) = (report.Revenue, report.Currency);
        EventLog.Write("attribution", report.Name == "" ? report.Token : report.Name, about, _always);
    }

    public void Send(AdRevenue revenue) => EventLog.Write("attribution", "ad_revenue", new Dictionary<string, object>
    {
        ["source"] = revenue.Source, ["revenue"] = revenue.Revenue, ["revenue_currency"] = revenue.Currency,
        ["network"] = revenue.Network, ["unit"] = revenue.Unit, ["placement"] = revenue.Placement,
    }, _always);
}
