using Vellaro.Match3.Datas;
using LoginRecord = Vellaro.Match3.LuaDatas.SLoginResult;

namespace Vellaro.Match3.Services;

/// The client of the hall servers, and what the game knows of its player from them.
/// Init comes first, once the Lua environment runs; SetHeaders once the login token is known.
public partial class HttpService : Singleton<HttpService>
{
    private const string _hallMessage = "Game/Network/Messages/HallMessage";

    private string _uid = "";
    private IHttpUtil? _httpUtil;

    /// The scripts' own login table: what is written here, they see.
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

    /// Makes the queue that all requests take.
    public static Func<IHttpUtil> NewHttpUtil { get; set; } = () => new BestHttpUtil();

    /// Start-up uses the same queue before the scripts run, so the first to ask makes it.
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

    /// Takes the bundle of replies that came with the login.
    public void HandleLoginSync(string msg) => LuaLoginSyncData = Json.Read<LoginSyncData>(msg);
}

public enum HTTPResultCode
{
    SUCCESS = 200,
    DEVICE_EXIST = 4118,
}
