namespace Vellaro.Tools;

/// <summary>The scripts' own queue. Each reply is passed unchanged to a function of a script module: `function M.cmd(text, seq)`.</summary>
public class HttpLuaUtil : BaseHttpUtil
{
    private const string Prefix = "luahttp";
    private readonly Dictionary<string, LuaTable> _httpHandlerDict = [];

    public long RequestJson(string url, string cmd, string jsonParam, string callbackScript, HttpRetryType retryType, HttpRequestType requestType) =>
        RequestHttp(url, cmd, jsonParam, callbackScript, HttpMethods.POST, retryType, requestType);

    public long RequestConfig(string url, string cmd, string callbackScript, HttpRetryType retryType, HttpRequestType requestType) =>
        RequestHttp(url, cmd, "", callbackScript, HttpMethods.GET, retryType, requestType);

    /// <summary>The function gets the reply's headers.</summary>
    public long RequestCountryCode(string url, string cmd, string callbackScript, HttpRetryType retryType, HttpRequestType requestType) =>
        RequestHttp(url, cmd, "", callbackScript, HttpMethods.HEAD, retryType, requestType);

    public long AddHttpTask(string url, string cmd, string jsonParam, string callbackScript, int method, int retryType, int requestType) =>
        RequestHttp(url, cmd, jsonParam, callbackScript, (HttpMethods)method, (HttpRetryType)retryType, (HttpRequestType)requestType);

    public long RequestHttp(string url, string cmd, string? jsonParam, string callbackScript, HttpMethods method, HttpRetryType retryType,
        HttpRequestType requestType)
    {
        var order = new HttpOrder(url, jsonParam ?? "", HttpHelper.GetSeq(), method, retryType, requestType, HttpResultType.Json, Prefix)
        {
            Cmd = cmd,
            CallbackScript = callbackScript,
        };
        ProccessTask(new BestHttpTask(order, HeaderDict, OnHttpFinish) { OnFinish1 = OnRequestFinish });
        return order.Seq;
    }

    public void DisposeHttpHandler(string script)
    {
        if (_httpHandlerDict.Remove(script, out var handler))
            handler.Dispose();
    }

    public void DisposeHttpHandlers()
    {
        foreach (var script in _httpHandlerDict.Keys.ToArray())
            DisposeHttpHandler(script);
    }

    public override void Destroy()
    {
        base.Destroy();
        DisposeHttpHandlers();
    }

    // Left for scripts that want typed requests here.
    protected override IHttpTask? RequestTask(HttpOrder order, HttpFinish<string> onFinish) => null;
    protected override IHttpTask? RequestTask(HttpOrder order, HttpFinish<Texture> onFinish) => null;
    protected override IHttpTask? RequestTask(HttpOrder order, HttpFinish<byte[]> onFinish) => null;

    private static void OnRequestFinish(string cmd, string callbackScript, string? resultJson, long seq)
    {
        if (string.IsNullOrEmpty(cmd))
            VLDebug.LogError($"Lua[{cmd}] -> The 'Lua cmd' is empty");
        else if (string.IsNullOrEmpty(resultJson))
            VLDebug.LogError($"Lua[{cmd}] -> The server response data is empty");
        else if (!string.IsNullOrEmpty(callbackScript))
            ScriptModules.Tell(callbackScript, module => module.CallStaticAction(cmd, resultJson, seq));
    }
}
