namespace Vellaro.Tools;

/// Where the game's events go. The desktop writes them to its log.
public interface IStatistics
{
    string DeviceId { get; set; }
    bool IsInited();
    void StartAnalytics();
    void Create(string uid, string nickName);
    void Login(string uid, string nickName, bool isNew, long createTime);
    void SetUserProperty(string key, object value);
    void LogEvent(string evtName, Dictionary<string, object>? parme);
}

/// Events of the game with their properties. Before the start they are dropped.
public class ThinkingDataManager : OrrinSingleton<ThinkingDataManager>
{
    private IStatistics? _statistics;

    public bool isInHeart { get; set; }
    public IStatistics Statistics => _statistics ??= new LoggedStatistics();

    public string DeviceId { get => Statistics.DeviceId; set => Statistics.DeviceId = value; }

    public bool IsInited() => Statistics.IsInited();

    public void LogEvent(string evtName, Dictionary<string, object>? parme = null)
    {
        if (IsInited())
            Statistics.LogEvent(evtName, parme);
    }

    /// What is shown stands in `item`, with commas between.
    public void LogShopEvent(string evtName, string item) =>
        LogEvent("shop_function", new() { ["shop_type"] = evtName, ["shop_content_list"] = item.Split(',') });

    public void LogAdEvent(string eName, string scene, string placement, string guid, string adType) => LogEvent(eName, new()
    {
        ["eventTargetId"] = scene,
        ["eventAdId"] = guid,
        ["ad_type"] = adType,
        ["ad_placement_name"] = placement,
    });

    /// For scripts to fill.
    public void InitReport() { }

    /// Names and values take turns in `args`.
    public void ReportEvent(string eventName, string[] args)
    {
        if (args.Length % 2 != 0)
            VLDebug.Log("<color=#FF0000>TD Log Params Error -- 需要key，value对应的方式添加打点的参数</color>");
        else if (Statistics.IsInited())
            Statistics.LogEvent(eventName, args.Chunk(2).ToDictionary(pair => pair[0], pair => (object)pair[1]));
    }

    public void StartAnalytics() => Statistics.StartAnalytics();
    public void Create(string uid, string nickName) => Statistics.Create(uid, nickName);
    public void Login(string uid, string nickName, bool isNew, long createTime) => Statistics.Login(uid, nickName, isNew, createTime);
    public void SetUserProperty(string key, object value) => Statistics.SetUserProperty(key, value);

    private sealed class LoggedStatistics : IStatistics
    {
        private bool _isStarted;

        public string DeviceId { get; set; } = "";

        public bool IsInited() => _isStarted;
        public void StartAnalytics() => _isStarted = true;
        public void Create(string uid, string nickName) => LogEvent("create", new() { ["uid"] = uid });
        public void Login(string uid, string nickName, bool isNew, long createTime) => LogEvent("login", new() { ["uid"] = uid, ["new"] = isNew });
        public void SetUserProperty(string key, object value) => VLDebug.Log($"Event user: {key}={Json.Write(value)}");

        public void LogEvent(string evtName, Dictionary<string, object>? parme)
        {
            if (_isStarted)
                VLDebug.Log($"Event {evtName}: {Json.Write(parme)}");
        }
    }
}
