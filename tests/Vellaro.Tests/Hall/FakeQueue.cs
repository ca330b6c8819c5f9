using Vellaro.Tools;

namespace Vellaro.Tests.Hall;

/// <summary>A queue that sends nothing: tests see the requests and answer them.</summary>
public sealed class FakeQueue : IHttpUtil
{
    public sealed record Sent(string Url, string Body, Action<string>? Succeed, Action<int, string>? Fail, HttpRetryType Retry) : IHttpTask
    {
        public long Seq { get; set; }
        public HttpRequestState RequestState { get; set; }
        public HttpRequestType RequestType { get; set; }
        public void Execute() { }
        public void ClearCallbacks() { }
        public void Abort() { }
        public void Stop() { }
        public void Finish() { }
    }

    public List<Sent> All { get; } = [];
    public Sent Last => All[^1];

    public void SetHeaders(params string[] kvs) { }
    public void RemoveHeaders(params string[]? keys) { }

    public IHttpTask RequestText(string url, string rawContent, string? displayJson, Action<string>? onSuccess,
        Action<int, string>? onFailure, HttpMethods method, HttpRetryType retryType) => Add(url, rawContent, onSuccess, onFailure, retryType);

    public IHttpTask Post(string url, string rawContent, string? displayJson, Action<string>? onSuccess, Action<int, string>? onFailure,
        HttpRetryType retryType) => Add(url, rawContent, onSuccess, onFailure, retryType);

    public IHttpTask DownText(string url, Action<string>? onSuccess, Action<int, string>? onFailure, HttpRetryType retryType) =>
        Add(url, "", onSuccess, onFailure, retryType);

    public IHttpTask GetTexture(string url, string rawContent, Action<Texture, string>? onSuccess, Action<int, string>? onFailure,
        HttpRetryType retryType) => Add(url, rawContent, null, onFailure, retryType);

    public IHttpTask DownBytes(string url, Action<byte[]>? onSuccess, Action<int, string>? onFailure, HttpRetryType retryType) =>
        Add(url, "", null, onFailure, retryType);

    private Sent Add(string url, string body, Action<string>? succeed, Action<int, string>? fail, HttpRetryType retry)
    {
        All.Add(new(url, body, succeed, fail, retry));
        return Last;
    }
}
