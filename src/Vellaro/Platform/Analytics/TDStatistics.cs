using Vellaro.Extensions;

namespace Vellaro.Tools;

/// <summary>Reports players and events to the product analytics, only with the player's consent.</summary>
public class TDStatistics : IStatistics
{
    private const AutoTrack Automatic = AutoTrack.AppStart | AutoTrack.AppEnd | AutoTrack.AppInstall;
    private const string PlaceholderDeviceId = "1e4a1b03d1b6cd8a174a826f76e009f4", Elsewhere = "EU";

    // All other countries report to Europe.
    private static readonly Dictionary<string, string> Regions = new() { ["IN"] = "IN", ["RU"] = "RU", ["UA"] = "RU", ["CN"] = "SG" };

    private string? _createdUid;
    private bool _isLocated;

    public static IProductAnalytics Kit { get; set; } = new NotedAnalytics();

    public string UID = "", NickName = "", GUID = "";
    public bool IsThinkingAnalyticsInited;

    public string DeviceId { get; set; } = "";

    private static string Country => HttpService.Instance.LoginResult?.city is { Length: > 0 } city ? city : Defines.HttpVal.CountryCode;

    public static string RegionOf(string country) => Regions.GetValueOrDefault(country, Elsewhere);

    public bool IsInited() => IsThinkingAnalyticsInited;

    public void StartAnalytics()
    {
        DeviceId = TansyTools.Instance.GetDeviceId(false);
        if (DeviceId is "" or PlaceholderDeviceId)
            DeviceId = Kit.DistinctId;
        VLSDKManager.Attribution.SetParameter("ta_distinct_id", DeviceId);
        Kit.Identify(DeviceId);
        SendLogEvent(true);
        IsThinkingAnalyticsInited = true;
    }

    public void SendLogEvent(bool isSend)
    {
        Kit.IsTracking = isSend;
        EnableAutoTrack();
    }

    public void EnableAutoTrack() => Kit.EnableAutoTrack(Automatic);

    public void Create(string uid, string nickName)
    {
        _createdUid = uid;
        BeginPlay(uid, nickName);
        LogEvent("role_create");
    }

    public void Login(string uid, string nickName, bool isNew, long createTime)
    {
        NickName = nickName;
        if (!isNew || _createdUid == null)
            BeginPlay(uid, nickName);
        _createdUid = null;
        VLSDKManager.Attribution.SetParameter("ta_account_id", UID);
        Tell("role_login", null);
        var link = (VLSDKManager.Instance.SDK as EnSDK)?.GetAdjustDeeplinkData("type", '&') ?? "";
        ThinkingDataManager.Instance.LogEvent("app_start", new() { ["from_deeplink"] = link != "", ["deeplink_type"] = link });
    }

    public void SetUserProperty(string key, int value) => TellOfUser(new() { [key] = value });
    public void SetUserProperty(string key, List<string> value) => TellOfUser(new() { [key] = value });
    public void SetUserProperty(string key, List<int> value) => TellOfUser(new() { [key] = value });

    public void LogEvent(string evtName) => LogEvent(evtName, null);

    public void LogEvent(string evtName, Dictionary<string, object>? parme)
    {
        if (Defines.HttpVal.CountryCode == "" || !IsThinkingAnalyticsInited)
            return;
        Locate();
        Tell(evtName, parme);
    }

    public void LogEvent(string evtName, Dictionary<string, object> parme, Dictionary<string, List<object>> listValue)
    {
        foreach (var (key, value) in listValue)
            parme.Add(key, value);
        LogEvent(evtName, parme);
    }

    public void LogNewGuide(string evtDoc) => Tell("new_guide", new() { ["eventTargetId"] = evtDoc });

    public void LogAdEvent(string eName, string scene, string placement, string guid, string adType) => Tell(eName, new()
    {
        ["eventTargetId"] = scene, ["eventAdId"] = guid, ["ad_type"] = adType, ["ad_placement_name"] = placement,
    });

    public void LogAdEventByGuid(string eName, string scene, string placement, Guid guid, string adType) =>
        LogAdEvent(eName, scene, placement, guid.ToString(), adType);

    public void LogShopEvent(string evtName, string item) =>
        Tell("shop_function", new() { ["shop_type"] = evtName, ["shop_content_list"] = item.Split(',') });

    public void LogLotteryTicketEvent(int luckeyId, int redeem, int idx, int claim, int id, int count) => Tell("luck_way_scratch", new()
    {
        ["luck_way_id"] = luckeyId,
        ["luck_way_ticket_id"] = redeem,
        ["luck_way_reward_level"] = idx,
        ["luck_way_ticket_num_before"] = claim,
        ["luck_way_reward_info"] = new Dictionary<string, object> { ["item_id"] = id, ["item_cnt"] = count },
    });

    private static void Tell(string name, Dictionary<string, object>? about)
    {
        if (Consent.IsGiven)
            Kit.Track(name, about);
    }

    private static void TellOfUser(Dictionary<string, object> about)
    {
        if (Consent.IsGiven)
            Kit.SetUser(about);
    }

    private void BeginPlay(string uid, string nickName)
    {
        (UID, GUID) = (uid, Guid.NewGuid().ToString());
        Kit.SetDynamicSuperProperties(new DynamicProp(this));
        TellOfUser(new() { ["account_id"] = uid, ["role_id"] = nickName });
        Kit.Login(uid);
    }

    /// <summary>The country isn't known yet when the program starts, but it is by the first event that counts.</summary>
    private void Locate()
    {
        if (_isLocated)
            return;
        _isLocated = true;
        var (country, region) = (Country, RegionOf(Country));
        Kit.Start(BuildTokens.Of("analytics", 32), VLBuildSettings.appInfo?["report_addresses"]?[region]?.ToString() ?? "");
        Kit.SetSuperProperties(new() { ["ta_local_region"] = country, ["ta_cluster_region"] = region });
        VLSDKManager.Attribution.SetParameter("ta_local_region", country);
        VLSDKManager.Attribution.SetParameter("ta_cluster_region", region);
    }

    /// <summary>An event that scripts build piece by piece.</summary>
    public class CustomLog
    {
        public string evtName = "";
        public Dictionary<string, object> param = [];

        public CustomLog StartLog(string eName)
        {
            evtName = eName;
            return this;
        }

        public CustomLog AddLog(string key, object value)
        {
            param.Add(key, value);
            return this;
        }

        public CustomLog AddLuaTableList(string key, List<object> value) => AddLog(key, value);
        public CustomLog AddLuaTable(string key, Dictionary<string, object> value) => AddLog(key, value);
        public void EndLog() => Tell(evtName, param);
    }
}
