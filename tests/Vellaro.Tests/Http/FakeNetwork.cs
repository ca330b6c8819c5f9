using System.Net;
using System.Text;

namespace Vellaro.Tests.Http;

/// <summary>Answers requests as the test wants, on the test's own thread.</summary>
internal sealed class FakeNetwork : HttpMessageHandler
{
    private readonly long _start = Time.Provider.GetTimestamp();

    public sealed record Sent(double At, string Url, string Body, string Token, string Seq, string Range)
    {
        /// <summary>For answers that come later, or never.</summary>
        public TaskCompletionSource<HttpResponseMessage> Reply { get; } = new();
    }

    /// <summary>Replaced with each request, as some come from other threads.</summary>
    public List<Sent> All { get; private set; } = [];
    public Func<Sent, Task<HttpResponseMessage>> Answer { get; set; } = _ => Ok("");

    public static Task<HttpResponseMessage> Ok(string text, HttpStatusCode status = HttpStatusCode.OK) =>
        Task.FromResult(new HttpResponseMessage(status) { Content = new ByteArrayContent(Encoding.UTF8.GetBytes(text)) });

    public static Task<HttpResponseMessage> Refused => Task.FromException<HttpResponseMessage>(new HttpRequestException("refused"));

    protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
    {
        string Header(string name) => request.Headers.TryGetValues(name, out var values) ? string.Join(",", values) : "";
        var body = request.Content == null ? "" : new StreamReader(request.Content.ReadAsStream(stop)).ReadToEnd();
        var sent = new Sent(Time.Provider.GetElapsedTime(_start).TotalSeconds, $"{request.RequestUri}", body, Header("Authorization"), Header("x-request-seq"), Header("Range"));
        All = [.. All, sent];
        return Answer(sent);
    }
}
