using System.Net;
using System.Net.Sockets;

namespace Vellaro.Tools;

public enum ExchangeState
{
    Running,
    /// With a whole reply, whatever its status.
    Finished,
    ConnectionTimedOut,
    TimedOut,
    /// Without an answer.
    ConnectionFailed,
    /// In the middle of one.
    ReplyFailed,
    Aborted,
}

/// A request on its way over the network, and what came back. It ends on a thread of its own: whoever waits looks at its state.
public sealed class HttpExchange
{
    public const long LargestReply = 64 << 20;

    /// Anybody's picture may be asked for.
    public const long LargestPicture = 8 << 20;
    private const int LargestNumberOfRedirections = 5;
    private static readonly HttpRequestOptionsKey<HttpExchange> Key = new("exchange");
    internal static HttpClient Client { get; private set; } = NewClient(new SocketsHttpHandler
    {
        ConnectCallback = Connect,
        Proxy = OuterProxy.Instance,
        MaxAutomaticRedirections = LargestNumberOfRedirections,
        PooledConnectionLifetime = TimeSpan.FromMinutes(5),
    });

    private readonly CancellationTokenSource _abort = new();
    private volatile bool _isConnecting;
    private volatile ExchangeState _state;

    private HttpExchange()
    {
    }

    /// Carries all requests; tests put networks of their own in its place.
    public static HttpMessageHandler Network { set => Client = NewClient(value); }

    public ExchangeState State => _state;
    public int Status { get; private set; }
    public byte[] Body { get; private set; } = [];
    public string Text => System.Text.Encoding.UTF8.GetString(Body);
    public List<KeyValuePair<string, string[]>> Headers { get; } = [];
    public string Error { get; private set; } = "";

    public static HttpExchange Start(HttpRequestMessage request, TimeSpan timeout, long largestReply)
    {
        var exchange = new HttpExchange();
        request.Options.Set(Key, exchange);
        _ = exchange.Run(request, timeout, largestReply);
        return exchange;
    }

    public void Abort() => _abort.Cancel();

    private async Task Run(HttpRequestMessage request, TimeSpan timeout, long largestReply)
    {
        using var limit = new CancellationTokenSource(timeout, Time.Provider);
        using var either = CancellationTokenSource.CreateLinkedTokenSource(limit.Token, _abort.Token);
        try
        {
            using var response = await Client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, either.Token).ConfigureAwait(false);
            Status = (int)response.StatusCode;
            Headers.AddRange(response.Headers.Concat(response.Content.Headers).Select(h => KeyValuePair.Create(h.Key, h.Value.ToArray())));
            await response.Content.LoadIntoBufferAsync(largestReply, either.Token).ConfigureAwait(false);
            Body = await response.Content.ReadAsByteArrayAsync(either.Token).ConfigureAwait(false);
            _state = ExchangeState.Finished;
        }
        catch (OperationCanceledException)
        {
            _state = _abort.IsCancellationRequested ? ExchangeState.Aborted
                : _isConnecting ? ExchangeState.ConnectionTimedOut : ExchangeState.TimedOut;
        }
        catch (Exception e)
        {
            Error = e.Message;
            _state = Status == 0 ? ExchangeState.ConnectionFailed : ExchangeState.ReplyFailed;
        }
        finally
        {
            request.Dispose();
        }
    }

    private static HttpClient NewClient(HttpMessageHandler network) => new(network) { Timeout = Timeout.InfiniteTimeSpan };

    private static async ValueTask<Stream> Connect(SocketsHttpConnectionContext context, CancellationToken stop)
    {
        context.InitialRequestMessage.Options.TryGetValue(Key, out var exchange);
        exchange?._isConnecting = true;
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        try
        {
            await socket.ConnectAsync(context.DnsEndPoint, stop).ConfigureAwait(false);
            exchange?._isConnecting = false;
            return new NetworkStream(socket, true);
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }
}
