using System.Globalization;
using Vellaro.Extensions;

namespace Vellaro.Tools;

/// <summary>Reports to the attribution service. The mobile analytics get the same events.</summary>
public class AdjustAgent : IStatisticsAgent
{
    private const string DateNow = "DateNow", DateForm = "yyyy-MM-dd";
    private const double MicrosPerUnit = 1_000_000;

    /// <summary>By full days since the first start.</summary>
    private static readonly Dictionary<int, StatisticsEventType> Retention = new()
    {
        [1] = StatisticsEventType.retention_1,
        [6] = StatisticsEventType.retention_7,
        [13] = StatisticsEventType.retention_14,
        [29] = StatisticsEventType.retention_30,
    };

    public static bool IsInitialized { get; private set; }

    public StatisticsType SType { get; set; }

    /// <summary>Null for events that don't belong to this channel.</summary>
    public static string? NameOf(StatisticsEventType type) => type switch
    {
        StatisticsEventType.zogame_doublecoin_showup => "zogame_triplecoin_showup",
        StatisticsEventType.zogame_doublecoin_click => "zogame_triplecoin_click",
        StatisticsEventType.zogame_doublecoin_finish => "zogame_triplecoin_finish",
        StatisticsEventType.zo_ios_3021_once => "zo_ios_10001_once",
        StatisticsEventType.zo_ios_3027_once => "zo_ios_10006_once",
        <= StatisticsEventType.zogame_playtime_morethan60m or StatisticsEventType.zogame_crown_morethan200
            or >= StatisticsEventType.zogame_entershop and <= StatisticsEventType.iaa_revenue => type.ToString(),
        _ => null,
    };

    /// <summary>Once per run, as soon as there is a scene.</summary>
    internal static void AdjustInitOnRuntime()
    {
        if (IsInitialized)
            return;
        IsInitialized = true;
        VLSDKManager.Attribution.Start(BuildTokens.Of("attribution", 12));
    }

    public void Init()
    {
        SType = StatisticsType.Adjust;
        var today = Time.UtcNow.LocalDateTime.Date;
        if (Preferences.GetString(DateNow) == "")
            Preferences.SetString(DateNow, today.ToString(DateForm, CultureInfo.InvariantCulture));
        _ = DateTime.TryParseExact(Preferences.GetString(DateNow), DateForm, CultureInfo.InvariantCulture, DateTimeStyles.None, out var first);
        if (Consent.IsGiven && Retention.TryGetValue((today - first).Days, out var retained))
            LogEvent(retained, null);
    }

    // For scripts to fill.
    public void LogEvent(StatisticsType sType, StatisticsEventType eType, Dictionary<string, object>? paramDict) { }
    public void LogEvent(string eventName) { }
    public void LogEvent(string eventName, Dictionary<string, object>? paramDict) { }

    public void LogEvent(StatisticsEventType eType, Dictionary<string, object>? paramDict)
    {
        if (NameOf(eType) is not { } name)
            return;
        var isRepeated = name.Contains("_once") && LocalDataManager.Instance.GetAdjustEventState(name);
        var happened = new AttributionEvent(BuildTokens.Of(name)) { Name = name };
        if (paramDict is { Count: > 0 })
            happened = Describe(happened, eType, paramDict);
        if (name.Contains("ios") || isRepeated)
            return;
        VLSDKManager.Attribution.Send(happened);
        if (eType == StatisticsEventType.iap_success)
            return;
        var mirrored = new Dictionary<string, object>(paramDict ?? []);
        mirrored.TryAdd("currency", "USD");
        mirrored.TryAdd("value", 1);
        SignalBus.OnLogCustom?.Invoke(StatisticsType.Firebase, name, mirrored);
    }

    public void BattleEndEvent(Dictionary<string, object> param, ref AttributionEvent paramDict)
    {
        foreach (var (key, value) in param)
            if (key != "" && value != null)
                paramDict.Parameters[key] = Convert.ToString(value, CultureInfo.InvariantCulture)!;
    }

    private AttributionEvent Describe(AttributionEvent happened, StatisticsEventType eType, Dictionary<string, object> about)
    {
        if (about.TryGetValue("money", out var money))
            happened = happened with { Revenue = Convert.ToInt64(money) / MicrosPerUnit, Currency = Text("currency") ?? "" };
        Pass("price", "price");
        if (eType == StatisticsEventType.battle_end)
            BattleEndEvent(about, ref happened);
        if (Text("orderId") == null)
            VLDebug.LogWarning("Order Id is null");
        Pass("orderId", "trans_id");
        if (eType != StatisticsEventType.iaa_revenue)
            return happened;
        if (about.ContainsKey("USD"))
            happened.Parameters["sdk"] = VLBuildSettings.Text("ad_market");
        foreach (var key in new[] { "USD", "ad_network", "ad_type" })
            Pass(key, key);
        return happened;

        // A video's revenue comes as a number.
        string? Text(string key) => Convert.ToString(about.GetValueOrDefault(key), CultureInfo.InvariantCulture) is { Length: > 0 } text ? text : null;

        void Pass(string key, string name)
        {
            if (Text(key) is { } value)
                happened.Parameters[name] = value;
        }
    }
}
