namespace Vellaro.Tools;

/// <summary>The single access point to the product analytics, for scripts and native code.</summary>
public class ThinkingDataManager : OrrinSingleton<ThinkingDataManager>
{
    private IStatistics? _statistics;

    /// <summary>For scripts.</summary>
    public bool isInHeart { get; set; }

    public IStatistics Statistics => _statistics ??= new TDStatistics();

    public string DeviceId { get => Statistics.DeviceId; set => Statistics.DeviceId = value; }

    public bool IsInited() => Statistics.IsInited();
    public void StartAnalytics() => Statistics.StartAnalytics();
    public void SendLogEvent(bool isSend) => Statistics.SendLogEvent(isSend);
    public void EnableAutoTrack() => Statistics.EnableAutoTrack();
    public void Create(string uid, string nickName) => Statistics.Create(uid, nickName);
    public void Login(string uid, string nickName, bool isNew, long createTime) => Statistics.Login(uid, nickName, isNew, createTime);
    public void SetUserProperty(string key, int value) => Statistics.SetUserProperty(key, value);
    public void SetUserProperty(string key, List<string> value) => Statistics.SetUserProperty(key, value);
    public void SetUserProperty(string key, List<int> value) => Statistics.SetUserProperty(key, value);
    public void LogEvent(string evtName) => Statistics.LogEvent(evtName);
    public void LogEvent(string evtName, Dictionary<string, object>? parme) => Statistics.LogEvent(evtName, parme);

    public void LogEvent(string evtName, Dictionary<string, object> parme, Dictionary<string, List<object>> listValue) =>
        Statistics.LogEvent(evtName, parme, listValue);

    public void LogNewGuide(string evtDoc) => Statistics.LogNewGuide(evtDoc);

    public void LogAdEvent(string eName, string scene, string placement, string guid, string adType) =>
        Statistics.LogAdEvent(eName, scene, placement, guid, adType);

    public void LogAdEventByGuid(string eName, string scene, string placement, Guid guid, string adType) =>
        Statistics.LogAdEventByGuid(eName, scene, placement, guid, adType);

    public void LogShopEvent(string evtName, string item) => Statistics.LogShopEvent(evtName, item);

    public void LogLotteryTicketEvent(int luckeyId, int redeem, int idx, int claim, int id, int count) =>
        Statistics.LogLotteryTicketEvent(luckeyId, redeem, idx, claim, id, count);

    /// <summary>For scripts to fill.</summary>
    public void InitReport() { }

    /// <summary>`args` alternates between names and values.</summary>
    public void ReportEvent(string eventName, string[] args)
    {
        if (args.Length % 2 != 0)
            VLDebug.Log("<color=#FF0000>TD Log Params Error -- 需要key，value对应的方式添加打点的参数</color>");
        else if (args.Length == 0)
            LogEvent(eventName);
        else
            LogEvent(eventName, args.Chunk(2).ToDictionary(pair => pair[0], pair => (object)pair[1]));
    }
}
