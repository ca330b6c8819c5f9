namespace Vellaro.Tools;

/// <summary>Records nothing, and logs what it would have recorded.</summary>
public class TestStatistics : IStatistics
{
    private const string _tag = "TestStatistics";
    private string _deviceId = "";

    public string DeviceId
    {
        get => _deviceId != "" ? _deviceId : _deviceId = TansyTools.DeviceId;
        set => _deviceId = value;
    }

    public bool IsInited()
    {
        Say("IsInited");
        return false;
    }

    public void StartAnalytics() => Say("StartAnalytics");
    public void EnableAutoTrack() => Say("EnableAutoTrack");
    public void SendLogEvent(bool isSend) => Say($"SendLogEvent,isSend={isSend}");
    public void Create(string uid, string nickName) => Say($"Create,uid={uid},nickName={nickName}");

    public void Login(string uid, string nickName, bool isNew, long createTime) => Say($"Login,uid={uid},nickName={nickName},isNew={isNew}");

    public void SetUserProperty(string key, int value) => Say($"SetUserProperty,key={key},value={value}");
    public void SetUserProperty(string key, List<string> value) => Say($"SetUserProperty,key={key},value={value.Count}");
    public void SetUserProperty(string key, List<int> value) => Say($"SetUserProperty,key={key},value.Count={value.Count}");
    public void LogEvent(string evtName) => Say($"LogEvent,evtName={evtName}");
    public void LogEvent(string evtName, Dictionary<string, object>? parme) => Say($"LogEvent,evtName={evtName},parme.Count={parme?.Count ?? 0}");

    public void LogEvent(string evtName, Dictionary<string, object> parme, Dictionary<string, List<object>> listValue) =>
        Say($"LogEvent,evtName={evtName},parme.Count={parme.Count},listValue.Count={listValue.Count}");

    public void LogNewGuide(string evtDoc) => Say($"LogNewGuide,evtDoc={evtDoc}");

    public void LogAdEvent(string eName, string scene, string placement, string guid, string adType) =>
        Say($"LogAdEvent,eName={eName},scene={scene},placement={placement},guid={guid},adType={adType}");

    public void LogAdEventByGuid(string eName, string scene, string placement, Guid guid, string adType) =>
        LogAdEvent(eName, scene, placement, guid.ToString(), adType);

    public void LogShopEvent(string evtName, string item) => Say($"LogShopEvent,evtName={evtName},item={item}");

    public void LogLotteryTicketEvent(int luckeyId, int redeem, int idx, int claim, int id, int count) =>
        Say($"LogLotteryTicketEvent,luckeyId={luckeyId},redeem={redeem},idx={idx},claim={claim},id={id},count={count}");

    private static void Say(string what) => VLDebug.Log($"{_tag} {what}");
}
