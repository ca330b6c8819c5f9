namespace Vellaro.Tools;

public enum HttpMethods
{
    GET = 1,
    POST,
    HEAD,
    /// A GET that also returns the reply's headers.
    GET_HEAD,
}

/// What happens to a request after a network failure.
public enum HttpRetryType
{
    /// Retried forever; the player is notified after every third attempt.
    TipRetry = 1,
    /// Given up after the third attempt.
    SilentLimitRetry,
    /// Retried forever, silently.
    SilentRetry,
    /// Given up at once.
    NoExtraRetry,
}

public enum HttpRequestType
{
    /// One at a time, in the order requested.
    Single = 1,
    /// Sent immediately.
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

/// A queue of requests. Posts are sent one after another, downloads immediately; all callbacks run on the main thread.
/// A failure has the server's code or a negative one, and a text.
public interface IHttpUtil
{
    /// Alternating names and values, sent with every request from now on.
    void SetHeaders(params string[] kvs);
    void RemoveHeaders(params string[]? keys);

    /// On success, passes the text of the reply's "data". `displayJson` is not sent.
    IHttpTask? RequestText(string url, string rawContent, string? displayJson, Action<string>? onSuccess, Action<int, string>? onFailure,
        HttpMethods method, HttpRetryType retryType);
    IHttpTask? Post(string url, string rawContent, string? displayJson, Action<string>? onSuccess, Action<int, string>? onFailure,
        HttpRetryType retryType);

    IHttpTask? GetTexture(string url, string rawContent, Action<Texture, string>? onSuccess, Action<int, string>? onFailure,
        HttpRetryType retryType);
    IHttpTask? DownText(string url, Action<string>? onSuccess, Action<int, string>? onFailure, HttpRetryType retryType);
    IHttpTask? DownBytes(string url, Action<byte[]>? onSuccess, Action<int, string>? onFailure, HttpRetryType retryType);
}
