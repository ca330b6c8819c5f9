namespace Vellaro.Tools;

/// <summary>What to request, and how. It stays the same however often the request is sent.</summary>
public sealed record HttpOrder(string Url, string ParamJson, long Seq, HttpMethods Method, HttpRetryType RetryType,
    HttpRequestType RequestType, HttpResultType ResultType, string Prefix)
{
    /// <summary>Returned with the result: the request's number, or the script function waiting for it.</summary>
    public string Cmd { get; init; } = Seq.ToString();

    /// <summary>The module that contains this function.</summary>
    public string CallbackScript { get; init; } = "";

    public bool HasQuery => Method is HttpMethods.GET or HttpMethods.GET_HEAD;
}

/// <summary>Receives a result; null after a failure without a text of its own.</summary>
public delegate void HttpFinish<in T>(string cmd, string callbackScript, T? result, long seq);

/// <summary>Callbacks for the end of a request.</summary>
public sealed class CSHttpCallback
{
    public Action<string>? OnSuccess1;
    public Action<Texture, string>? OnSuccess2;
    public Action<byte[]>? OnSuccess3;
    public Action<int, string>? OnFailure;
}

/// <summary>The form of a failure that didn't come from the server.</summary>
public sealed class LuaHttpMsg
{
    public int code;
    public string error_msg = "";
    public long seq;
    public string url = "";
    public double duration;
}
