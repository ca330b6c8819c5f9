using System.Net.WebSockets;
using System.Threading.Channels;

namespace Vellaro.Server;

/// A client's web socket: sends in order without blocking the caller, and reads whole messages of a limited size.
internal sealed class Line(WebSocket socket, int longestMessage)
{
    private const int MostWaiting = 10_000;

    private readonly Channel<(WebSocketMessageType Type, byte[] Bytes)> _outgoing =
        Channel.CreateBounded<(WebSocketMessageType, byte[])>(new BoundedChannelOptions(MostWaiting) { FullMode = BoundedChannelFullMode.Wait });

    /// A client that falls too far behind is disconnected.
    public void Send(byte[] bytes, WebSocketMessageType type = WebSocketMessageType.Binary)
    {
        if (!_outgoing.Writer.TryWrite((type, bytes)))
            _outgoing.Writer.TryComplete();
    }

    /// Closes once everything sent so far has gone out.
    public void Close() => _outgoing.Writer.TryComplete();

    /// Runs until either side closes. A message that is too long or broken ends it too.
    public async Task Run(Action<byte[], WebSocketMessageType> onMessage, CancellationToken stop)
    {
        using var end = CancellationTokenSource.CreateLinkedTokenSource(stop);
        var sending = SendAll(end);
        try
        {
            var buffer = new byte[longestMessage];
            var length = 0;
            while (true)
            {
                var part = await socket.ReceiveAsync(buffer.AsMemory(length), end.Token);
                length += part.Count;
                if (part.MessageType == WebSocketMessageType.Close || !part.EndOfMessage && length == buffer.Length)
                    break;
                if (!part.EndOfMessage)
                    continue;
                onMessage(buffer[..length], part.MessageType);
                length = 0;
            }
        }
        catch (Exception e) when (e is WebSocketException or OperationCanceledException or IOException)
        {
            // The client has gone.
        }
        finally
        {
            _outgoing.Writer.TryComplete();
            await sending;
        }
    }

    private async Task SendAll(CancellationTokenSource end)
    {
        try
        {
            await foreach (var (type, bytes) in _outgoing.Reader.ReadAllAsync(end.Token))
                await socket.SendAsync(bytes, type, true, end.Token);
            if (socket.State is WebSocketState.Open or WebSocketState.CloseReceived)
                await socket.CloseOutputAsync(WebSocketCloseStatus.NormalClosure, "", end.Token);
            // Don't wait long for a client that does not answer the close.
            end.CancelAfter(TimeSpan.FromSeconds(2));
        }
        catch (Exception e) when (e is WebSocketException or OperationCanceledException or IOException)
        {
            await end.CancelAsync();
        }
    }
}
