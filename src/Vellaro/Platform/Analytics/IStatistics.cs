namespace Vellaro.Tools;

/// <summary>A client of the product analytics: named events with their properties.</summary>
public interface IStatistics
{
    string DeviceId { get; set; }
    void SendLogEvent(bool isSend);
    void Create(string uid, string nickName);

    /// <summary>`createTime` in milliseconds.</summary>
    void Login(string uid, string nickName, bool isNew, long createTime);

    void EnableAutoTrack();
    void SetUserProperty(string key, int value);
    void SetUserProperty(string key, List<string> value);
    void SetUserProperty(string key, List<int> value);
    void StartAnalytics();
    bool IsInited();
    void LogEvent(string evtName);
    void LogEvent(string evtName, Dictionary<string, object>? parme);
    void LogEvent(string evtName, Dictionary<string, object> parme, Dictionary<string, List<object>> listValue);
    void LogNewGuide(string evtDoc);
    void LogAdEvent(string eName, string scene, string placement, string guid, string adType);
    void LogAdEventByGuid(string eName, string scene, string placement, Guid guid, string adType);

    /// <summary>`item` lists what is shown, separated by commas.</summary>
    void LogShopEvent(string evtName, string item);

    void LogLotteryTicketEvent(int luckeyId, int redeem, int idx, int claim, int id, int count);
}
