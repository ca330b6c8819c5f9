namespace Vellaro.Tools;

public enum HttpMethods
{
    GET = 1,
    POST,
    HEAD,
    /// <summary>A GET that also returns the reply's headers.</summary>
    GET_HEAD,
}

/// <summary>What happens to a request after a network failure.</summary>
public enum HttpRetryType
{
    /// <summary>Retried forever; the player is notified after every third attempt.</summary>
    TipRetry = 1,
    /// <summary>Given up after the third attempt.</summary>
    SilentLimitRetry,
    /// <summary>Retried forever, silently.</summary>
    SilentRetry,
    /// <summary>Given up at once.</summary>
    NoExtraRetry,
}

public enum HttpRequestType
{
    /// <summary>One at a time, in the order requested.</summary>
    Single = 1,
    /// <summary>Sent immediately.</summary>
    Multiple,
}

public enum HttpResultType { Json = 1, Texture, Bytes, Text }

public enum HttpRequestState { Start = 1, Proccessing, Finished }

/// <summary>One request of a queue.</summary>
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

/// <summary>A queue of requests. Posts are sent one after another, downloads immediately; all callbacks run on the main thread.
/// A failure has the server's code or a negative one, and a text.</summary>
public interface IHttpUtil
{
    /// <summary>Alternating names and values, sent with every request from now on.</summary>
    void SetHeaders(params string[] kvs);
    void RemoveHeaders(params string[]? keys);

    /// <summary>On success, passes the text of the reply's "data". `displayJson` is not sent.</summary>
    IHttpTask? RequestText(string url, string rawContent, string? displayJson, Action<string>? onSuccess, Action<int, string>? onFailure,
        HttpMethods method, HttpRetryType retryType);
    IHttpTask? Post(string url, string rawContent, string? displayJson, Action<string>? onSuccess, Action<int, string>? onFailure,
        HttpRetryType retryType);

    IHttpTask? GetTexture(string url, string rawContent, Action<Texture, string>? onSuccess, Action<int, string>? onFailure,
        HttpRetryType retryType);
    IHttpTask? DownText(string url, Action<string>? onSuccess, Action<int, string>? onFailure, HttpRetryType retryType);
    IHttpTask? DownBytes(string url, Action<byte[]>? onSuccess, Action<int, string>? onFailure, HttpRetryType retryType);
}
