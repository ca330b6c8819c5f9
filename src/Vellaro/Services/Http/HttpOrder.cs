namespace Vellaro.Tools;

/// What to request, and how. It stays the same however often the request is sent.
public sealed record HttpOrder(string Url, string ParamJson, long Seq, HttpMethods Method, HttpRetryType RetryType,
    HttpRequestType RequestType, HttpResultType ResultType, string Prefix)
{
    /// Returned with the result: the request's number, or the script function waiting for it.
    public string Cmd { get; init; } = Seq.ToString();

    /// The module that contains this function.
    public string CallbackScript { get; init; } = "";

    public bool HasQuery => Method is HttpMethods.GET or HttpMethods.GET_HEAD;
}

/// Receives a result; null after a failure without a text of its own.
public delegate void HttpFinish<in T>(string cmd, string callbackScript, T? result, long seq);

/// Callbacks for the end of a request.
public sealed class CSHttpCallback
{
    public Action<string>? OnSuccess1;
    public Action<Texture, string>? OnSuccess2;
    public Action<byte[]>? OnSuccess3;
    public Action<int, string>? OnFailure;
}

/// The form of a failure that didn't come from the server.
public sealed class LuaHttpMsg
{
    public int code;
    public string error_msg = "";
    public long seq;
    public string url = "";
    public double duration;
}
