using System.Net;
using System.Net.Http.Headers;
using Vellaro.Tools;

namespace Vellaro.Tests.Http;

public sealed class DownloadTests : IDisposable
{
    private static readonly byte[] Whole = [.. Enumerable.Range(0, 200_000).Select(i => (byte)(i * 31 >> 3))];

    private readonly TestFolder _folder = new();
    private readonly FakeNetwork _network = new();

    public DownloadTests()
    {
        HttpExchange.Network = _network;
        SynchronizationContext.SetSynchronizationContext(null);
    }

    public void Dispose() => _folder.Dispose();

    /// <summary>How much is already there, what the server does, and whether the file is complete afterwards.</summary>
    [Theory]
    [InlineData(0, "part", true)]
    [InlineData(150_000, "part", true)]
    [InlineData(150_000, "whole", true)]
    [InlineData(200_000, "nothing more", true)]
    [InlineData(150_000, "other part", false)]
    [InlineData(150_000, "refusal", false)]
    [InlineData(150_000, "cut", false)]
    public void A_file_is_finished_when_it_is_whole(int held, string server, bool isWhole)
    {
        File.WriteAllBytes(_folder["file.temp"], Whole[..held]);
        _network.Answer = _ => Task.FromResult(Reply(held, server));
        var log = new List<string>();
        new Downloader("http://127.0.0.1:1/file", "file", log.Add, null).Start(10);
        Step(() => log.Count > 0);
        Assert.Equal(isWhole ? 1 : 0, log.Count);
        Assert.Equal(isWhole, File.Exists(_folder["file"]));
        var kept = File.ReadAllBytes(_folder[isWhole ? "file" : "file.temp"]);
        Assert.Equal(isWhole ? Whole : Whole[..kept.Length], kept);
        Assert.True(kept.Length >= held);
    }

    private static void Step(Func<bool> isDone)
    {
        for (var i = 0; i < 200 && !isDone(); i++)
        {
            GameLoop.Step();
            Task.Delay(TimeSpan.FromMilliseconds(1), TimeProvider.System).Wait();
        }
    }

    private static HttpResponseMessage Reply(int held, string server)
    {
        var (status, body) = server switch
        {
            "part" => (HttpStatusCode.PartialContent, Whole[held..]),
            "cut" => (HttpStatusCode.PartialContent, Whole[held..190_000]),
            "other part" => (HttpStatusCode.PartialContent, Whole[..1000]),
            "whole" => (HttpStatusCode.OK, Whole),
            "nothing more" => (HttpStatusCode.RequestedRangeNotSatisfiable, []),
            _ => (HttpStatusCode.NotFound, Whole[..10]),
        };
        var reply = new HttpResponseMessage(status) { Content = new StreamContent(new MemoryStream(body)) };
        reply.Content.Headers.ContentLength = server == "cut" ? Whole.Length - held : body.Length;
        reply.Content.Headers.ContentRange = status switch
        {
            HttpStatusCode.PartialContent => new ContentRangeHeaderValue(server == "other part" ? 0 : held, Whole.Length - 1, Whole.Length),
            HttpStatusCode.RequestedRangeNotSatisfiable => new ContentRangeHeaderValue(Whole.Length),
            _ => null,
        };
        return reply;
    }
}
