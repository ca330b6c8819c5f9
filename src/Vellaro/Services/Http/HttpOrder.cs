namespace Vellaro.Tools;

/// What is asked, and how. It stays the same however often the request is sent.
public sealed record HttpOrder(string Url, string ParamJson, long Seq, HttpMethods Method, HttpRetryType RetryType,
    HttpRequestType RequestType, HttpResultType ResultType, string Prefix)
{
    /// Handed back with the result: the request's number, or the script function that waits for it.
    public string Cmd { get; init; } = Seq.ToString();

    /// The module of that function.
    public string CallbackScript { get; init; } = "";

    public bool HasQuery => Method is HttpMethods.GET or HttpMethods.GET_HEAD;
}

/// Takes a result: none after a failure that has no text of its own.
public delegate void HttpFinish<in T>(string cmd, string callbackScript, T? result, long seq);

/// Whom to tell of a request's end.
public sealed class CSHttpCallback
{
    public Action<string>? OnSuccess1;
    public Action<Texture, string>? OnSuccess2;
    public Action<byte[]>? OnSuccess3;
    public Action<int, string>? OnFailure;
}

/// How a failure reads that never was a server's reply.
public sealed class LuaHttpMsg
{
    public int code;
    public string error_msg = "";
    public long seq;
    public string url = "";
    public double duration;
}
