using LoginRecord = Vellaro.Match3.LuaDatas.SLoginResult;

namespace Vellaro.Match3.Services;

/// <summary>The client of the hall servers, and the player's data received from them.
/// Call Init first, once the Lua environment runs, and SetHeaders once the login token is known.</summary>
public partial class HttpService : Singleton<HttpService>
{
    private const string _hallMessage = "Game/Network/Messages/HallMessage";

    private string _uid = "";
    private IHttpUtil? _httpUtil;

    /// <summary>The scripts' own login table: they see whatever is written here.</summary>
    public LoginRecord? LoginResult { get; set; }

    public string Uid
    {
        get => _uid;
        set
        {
            _uid = value ?? "";
            if (_uid.Length == 0)
                return;
            Preferences.SetString("jp_uid", _uid);
            PlayerAgents.Tell(agent => agent.SetUserId(_uid));
        }
    }

    /// <summary>Creates the queue that all requests use.</summary>
    public static Func<IHttpUtil> NewHttpUtil { get; set; } = () => new BestHttpUtil();

    /// <summary>Start-up uses the same queue before the scripts run, so it is created on first use.</summary>
    public IHttpUtil HttpUtil => _httpUtil ??= NewHttpUtil();

    public void Init()
    {
        VLDebug.LogFormat("HttpLuaService Init HttpUtil:{0}", HttpUtil.GetHashCode());
        SetLuaHallMsgHandler();
        _cachedCallbackDict.Clear();
        InitData();
    }

    public void SetHeaders(string token, string version, string resVersion) =>
        HttpHelper.SetHeaders(_httpUtil, token, version, resVersion);

    public void Dispose()
    {
        StopPlayTime();
        _hallMsgHandler?.Dispose();
        _luaModelMgr?.Dispose();
        ResetSingleton();
    }

    /// <summary>Stores the bundle of replies received at login.</summary>
    public void HandleLoginSync(string msg) => LuaLoginSyncData = Json.Read<LoginSyncData>(msg);
}

public enum HTTPResultCode
{
    SUCCESS = 200,
    DEVICE_EXIST = 4118,
}
