namespace Vellaro.Tools;

public enum HttpMethods
{
    GET = 1,
    POST,
    HEAD,
    /// A GET whose answer comes together with its headers.
    GET_HEAD,
}

/// What becomes of a request that the network failed.
public enum HttpRetryType
{
    /// Sent again without end; the player is told after every third try.
    TipRetry = 1,
    /// Given up at the third try.
    SilentLimitRetry,
    /// Sent again without end, in silence.
    SilentRetry,
    /// Given up at once.
    NoExtraRetry,
}

public enum HttpRequestType
{
    /// One at a time, in the order of asking.
    Single = 1,
    /// At once.
    Multiple,
}

public enum HttpResultType { Json = 1, Texture, Bytes, Text }

public enum HttpRequestState { Start = 1, Proccessing, Finished }

/// One request of a queue.
public interface IHttpTask
{
    void Execute();
    void ClearCallbacks();
    void Abort();
    void Stop();
    void Finish();
    long Seq { get; set; }
    HttpRequestState RequestState { get; set; }
    HttpRequestType RequestType { get; set; }
}

/// A queue of requests. Posts go out one after the other, downloads at once; every callback comes on the main thread.
/// A failure carries the server's code or a negative one, and a text.
public interface IHttpUtil
{
    /// Name, value, name, value: sent with every request from now on.
    void SetHeaders(params string[] kvs);
    void RemoveHeaders(params string[]? keys);

    /// The success is the text of the reply's "data". `displayJson` is not sent.
    IHttpTask? RequestText(string url, string rawContent, string? displayJson, Action<string>? onSuccess, Action<int, string>? onFailure,
        HttpMethods method, HttpRetryType retryType);
    IHttpTask? Post(string url, string rawContent, string? displayJson, Action<string>? onSuccess, Action<int, string>? onFailure,
        HttpRetryType retryType);

    IHttpTask? GetTexture(string url, string rawContent, Action<Texture, string>? onSuccess, Action<int, string>? onFailure,
        HttpRetryType retryType);
    IHttpTask? DownText(string url, Action<string>? onSuccess, Action<int, string>? onFailure, HttpRetryType retryType);
    IHttpTask? DownBytes(string url, Action<byte[]>? onSuccess, Action<int, string>? onFailure, HttpRetryType retryType);
}
