using System.Net.WebSockets;
using System.Threading.Channels;

namespace Vellaro.Server;

/// <summary>A client's web socket: sends in order without blocking the caller, and reads whole messages of a limited size.</summary>
internal sealed class Line(WebSocket socket, int longestMessage)
{
    /// <summary>More than all frames of a battle or all messages of a team, so only clients that don't read get there.</summary>
    private const int MostWaiting = 1 << 20;

    /// <summary>The memory that a message takes besides its bytes.</summary>
    private const int SizeOfMessage = 64;

    /// <summary>Twice what a client sends again after a long battle.</summary>
    private const int MostReceived = 10_000;

    private static readonly TimeSpan LongestSend = TimeSpan.FromSeconds(20), ReceivedIn = TimeSpan.FromSeconds(10);

    private readonly Channel<(WebSocketMessageType Type, byte[] Bytes)> _outgoing = Channel.CreateUnbounded<(WebSocketMessageType, byte[])>();
    private int _waiting;

    /// <summary>A client that falls too far behind is disconnected.</summary>
    public void Send(byte[] bytes, WebSocketMessageType type = WebSocketMessageType.Binary)
    {
        if (Interlocked.Add(ref _waiting, bytes.Length + SizeOfMessage) <= MostWaiting)
            _outgoing.Writer.TryWrite((type, bytes));
        else
            Break();
    }

    /// <summary>Closes once everything sent so far has gone out.</summary>
    public void Close() => _outgoing.Writer.TryComplete();

    /// <summary>Closes at once and drops everything that is still waiting to be sent.</summary>
    public void Break()
    {
        Close();
        socket.Abort();
    }

    /// <summary>Runs until either side closes. A message that is too long or broken ends it too, and so does a flood of messages.</summary>
    public async Task Run(Action<byte[], WebSocketMessageType> onMessage, CancellationToken stop)
    {
        using var end = CancellationTokenSource.CreateLinkedTokenSource(stop);
        var sending = SendAll(end);
        try
        {
            var buffer = new byte[longestMessage];
            var (length, received, since) = (0, 0, Environment.TickCount64);
            while (true)
            {
                var part = await socket.ReceiveAsync(buffer.AsMemory(length), end.Token);
                length += part.Count;
                if (part.MessageType == WebSocketMessageType.Close || !part.EndOfMessage && length == buffer.Length)
                    break;
                if (!part.EndOfMessage)
                    continue;
                if (Environment.TickCount64 - since > ReceivedIn.TotalMilliseconds)
                    (received, since) = (0, Environment.TickCount64);
                if (++received > MostReceived)
                {
                    Break();
                    break;
                }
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
            Close();
            await sending;
        }
    }

    private async Task SendAll(CancellationTokenSource end)
    {
        try
        {
            await foreach (var (type, bytes) in _outgoing.Reader.ReadAllAsync(end.Token))
            {
                var sending = socket.SendAsync(bytes.AsMemory(), type, true, end.Token);
                if (sending.IsCompleted)
                    await sending;
                else
                    await sending.AsTask().WaitAsync(LongestSend);
                Interlocked.Add(ref _waiting, -bytes.Length - SizeOfMessage);
            }
            if (socket.State is WebSocketState.Open or WebSocketState.CloseReceived)
                await socket.CloseOutputAsync(WebSocketCloseStatus.NormalClosure, "", end.Token);
            // Don't wait long for a client that does not answer the close.
            end.CancelAfter(TimeSpan.FromSeconds(2));
        }
        catch (Exception e) when (e is WebSocketException or OperationCanceledException or IOException or TimeoutException)
        {
            await end.CancelAsync();
        }
    }
}
