namespace Vellaro.Tools;

// Progress through the start-up and the tutorials, and how long the player stays.
public partial class VLStatisticsManager
{
    private const int SecondsBetweenStores = 5;
    private const string _gameDuration = "VLGameDuration", _lastDurationUploaded = "VLLastDurationUploaded";

    // The names of the steps in the reports.
    private readonly Dictionary<string, string> _clientEventDict = new()
    {
        ["1001"] = "进入游戏",
        ["1002"] = "多语言初始化完毕",
        ["1003"] = "Logo初始化完毕",
        ["1004"] = "字体和初始化图加载完毕",
        ["1005"] = "配置文件读取完毕",
        ["1006"] = "服务器地址获取完毕",
        ["1007"] = "强制更新弹窗",
        ["1008"] = "去GP更新游戏",
        ["1009"] = "验证是否恢复数据",
        ["1010"] = "不存在数据",
        ["1011"] = "存在数据",
        ["1012"] = "恢复数据弹窗",
        ["1013"] = "恢复数据",
        ["1014"] = "不恢复数据",
        ["1015"] = "读取主页资源完毕",
        ["1016"] = "用户注册/登录",
        ["1017"] = "获取用户头像",
        ["1018"] = "获取用户信息",
        ["1019"] = "获取商店信息",
        ["1020"] = "获取活动信息",
        ["1021"] = "获取赛季信息",
        ["1022"] = "检测是否需要新手引导",
        ["1023"] = "开启新手引导",
        ["1024"] = "全部信息加载完毕，读取主场景",
        ["1025"] = "主场景加载完毕",
        ["1026"] = "卸载loading场景",
    };

    private readonly Dictionary<string, string> _tutorialEventDict = new()
    {
        ["2001"] = "新手引导开始",
        ["2998"] = "点击跳过",
        ["2999"] = "新手引导完毕",
    };

    private static readonly (double Seconds, string Name)[] _stays =
    [
        (60, "Duration_1_Min"),
        (300, "Duration_1_5_Min"),
        (600, "Duration_5_10_Min"),
        (1200, "Duration_10_20_Min"),
        (1800, "Duration_20_30_Min"),
        (double.PositiveInfinity, "Duration_30_More_Min"),
    ];

    private DateTime _frontStartTime, _guidStartTime, _gameStartTime;

    private static DateTime Now => Time.UtcNow.LocalDateTime;

    public void LogFront(string eventTargetId)
    {
        var passed = Since(ref _frontStartTime);
        LogEvent(Plovers, "client.event", About(_clientEventDict, eventTargetId, passed));
        ThinkingDataManager.Instance.LogEvent("client_start", new() { ["client_event_id"] = eventTargetId, ["duration"] = passed });
    }

    public void LogFrontDuration(string eventTargetId, bool isSuccess, float duration)
    {
        Dictionary<string, object> about = new()
        {
            ["eventTargetId"] = eventTargetId, ["EventDesc"] = eventTargetId, ["IsSuccess"] = isSuccess, ["Duration"] = duration,
        };
        LogEvent(Plovers, "client.event", about);
        ThinkingDataManager.Instance.LogEvent("http_interval", about);
    }

    public void LogTutorial(string eventTargetId)
    {
        LogEvent(Plovers, "new_guide", About(_tutorialEventDict, eventTargetId, Since(ref _guidStartTime)));
        ThinkingDataManager.Instance.LogEvent("new_guide", new() { ["guide_event_id"] = eventTargetId });
    }

    public void LogGameTime(DateTime startLevelTime, string prefix) => LogGameTime(startLevelTime, Now, prefix);

    public void LogGameTime(DateTime startLevelTime, DateTime endLevelTime, string prefix) =>
        LogGameTime((endLevelTime - startLevelTime).TotalSeconds, prefix);

    public void LogGameTime(double duration, string prefix)
    {
        if (!(duration > 0))
            return;
        var name = Array.Find(_stays, stay => duration <= stay.Seconds).Name;
        LogEvent(MobileAnalytics, string.IsNullOrEmpty(prefix) ? name : $"{prefix}_{name}", null);
    }

    public void LogShop(string shopType, string productId, string price, string goodsId, string goodsName, string result) =>
        LogEvent(Plovers, "shop_function", new()
        {
            ["EventDesc"] = "shop_desc", ["shop_type"] = shopType, ["shop_productid"] = productId, ["shop_price"] = price,
            ["shop_buyid"] = goodsId, ["shop_buyname"] = goodsName, ["shop_result"] = result,
        });

    protected override void OnDestroyed()
    {
        App.PauseChanged -= TellPause;
        App.Quitting -= EndRun;
        EndRun();
    }

    /// <summary>An interrupted run is reported by the next one.</summary>
    private void StartCountingRun()
    {
        if (Preferences.GetInt(_lastDurationUploaded, 1) == 0)
            LogGameTime(Preferences.GetFloat(_gameDuration), "");
        StoreRun(0, 0);
        TansyTools.Instance.TLoopExec(Object, SecondsBetweenStores, () => Preferences.SetOften(_gameDuration, RunSeconds), true);
        App.PauseChanged += TellPause;
        App.Quitting += EndRun;
    }

    private float RunSeconds => (float)(Now - _gameStartTime).TotalSeconds;

    private void EndRun()
    {
        if (Preferences.GetInt(_lastDurationUploaded, 1) == 1)
            return;
        LogGameTime(RunSeconds, "");
        StoreRun(1, 0);
        LogEvent(Plovers, StatisticsEventType.role_logout, null);
        EventLog.Save();
    }

    private void TellPause(bool isPaused) =>
        LogEvent(Plovers, isPaused ? StatisticsEventType.pause : StatisticsEventType.resume, null);

    private static void StoreRun(int isReported, float seconds)
    {
        Preferences.SetInt(_lastDurationUploaded, isReported);
        Preferences.SetFloat(_gameDuration, seconds);
        Preferences.Save();
    }

    private static double Since(ref DateTime start)
    {
        if (start == default)
            start = Now;
        return (Now - start).TotalMilliseconds;
    }

    private static Dictionary<string, object> About(Dictionary<string, string> known, string step, double passed)
    {
        Dictionary<string, object> about = new() { ["eventTargetId"] = step };
        if (known.TryGetValue(step, out var words))
            about["EventDesc"] = words;
        about["Time"] = passed;
        return about;
    }
}
