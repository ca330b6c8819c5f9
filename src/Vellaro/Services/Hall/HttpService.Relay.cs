namespace Vellaro.Match3.Services;

/// <summary>An exchange carried out by the scripts: who gets the answer, and who converts the scripts' data into it.</summary>
public class HttpServiceCallback
{
    public Delegate? OnSuccess, OnFailure;
    public HttpMessageHandle? Handler;
}

public delegate void HttpMessageHandle(HttpServiceCallback callback, int code, string errorMsg);

// Login and settlement are sent through the scripts' hall messages.
public partial class HttpService
{
    private readonly Dictionary<string, HttpServiceCallback> _cachedCallbackDict = [];
    private LuaTable? _hallMsgHandler, _luaModelMgr;

    /// <summary>The hall messages' answer to an exchange.</summary>
    public void HandleHttpMsg(string callbackName, int code, string errorMsg)
    {
        if (_cachedCallbackDict.TryGetValue(callbackName, out var callback))
            callback.Handler?.Invoke(callback, code, errorMsg);
        else
            VLDebug.LogError("No Cached Callback Handlers");
    }

    /// <summary>A new exchange replaces one that is waiting under the same key.</summary>
    private void AddCallback(Delegate? onSuccess, Delegate? onFailure, HttpMessageHandle handler, string callbackKey) =>
        _cachedCallbackDict[callbackKey] = new() { OnSuccess = onSuccess, OnFailure = onFailure, Handler = handler };

    private void RemoveFromCallbackDict(string key, HttpServiceCallback callback)
    {
        if (_cachedCallbackDict.GetValueOrDefault(key) == callback)
            _cachedCallbackDict.Remove(key);
    }

    private void SetLuaHallMsgHandler()
    {
        if (_hallMsgHandler != null || LuaEnvManager.GetInstance() is not { } lua)
            return;
        _hallMsgHandler = lua.RequireAndGetLocalTable(_hallMessage);
        using var models = lua.RequireAndGetLocalTable(Defines.Lua.ModelManager);
        _luaModelMgr = models?.CallStaticFunc<LuaTable>(Defines.Lua.GetInstance);
    }

    private void CallLua(string functionName) => _hallMsgHandler?.CallStaticAction(functionName);

    private void CallLua<T1, T2, T3, T4, T5>(string functionName, T1 t1, T2 t2, T3 t3, T4 t4, T5 t5) =>
        _hallMsgHandler?.CallStaticAction(functionName, t1, t2, t3, t4, t5);

    private void CallLuaWithParams(string functionName, object?[] param) =>
        _hallMsgHandler?.CallStaticActionWithObjects(functionName, param);

    private T? LoadLuaData<T>(string funcName) => _luaModelMgr == null ? default : _luaModelMgr.CallFunc<T>(funcName);
}
