using System.Net;
using System.Net.Sockets;
using System.Net.WebSockets;
using System.Security.Cryptography;
using System.Text;

namespace Vellaro.Tests.Chat;

/// <summary>Echoes every message, or sends what `answer` makes of it; null sends nothing.</summary>
internal sealed class SocketServer : IDisposable
{
    /// <summary>The system chooses the port. Looking for a free one first would leave it to any other program for a moment.</summary>
    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    private readonly CancellationTokenSource _end = new();
    private readonly Func<string, string?>? _answer;

    public SocketServer(Func<string, string?>? answer = null)
    {
        _answer = answer;
        _listener.Start();
        Url = $"ws://{_listener.LocalEndpoint}/";
        _ = Serve();
    }

    public string Url { get; }
    public int Connections { get; private set; }

    public void Dispose()
    {
        _end.Cancel();
        _listener.Dispose();
    }

    private async Task Serve()
    {
        while (true)
        {
            var client = await _listener.AcceptTcpClientAsync(_end.Token);
            Connections++;
            _ = Echo(client);
        }
    }

    private async Task Echo(TcpClient client)
    {
        using var socket = await Greet(client.GetStream());
        var buffer = new byte[8192];
        while (true)
        {
            var part = await socket.ReceiveAsync(buffer, _end.Token);
            if (part.MessageType == WebSocketMessageType.Close)
            {
                await socket.CloseAsync(WebSocketCloseStatus.NormalClosure, "", _end.Token);
                return;
            }
            if (_answer == null)
                await socket.SendAsync(buffer.AsMemory(0, part.Count), part.MessageType, part.EndOfMessage, _end.Token);
            else if (_answer(Encoding.UTF8.GetString(buffer, 0, part.Count)) is { } text)
                await socket.SendAsync(Encoding.UTF8.GetBytes(text), WebSocketMessageType.Text, true, _end.Token);
        }
    }

    /// <summary>Turns a request into a web socket, as every server does.</summary>
    private static async Task<WebSocket> Greet(NetworkStream stream)
    {
        const string header = "Sec-WebSocket-Key: ", sign = "258EAFA5-E914-47DA-95CA-C5AB0DC85B11";
        var key = "";
        using (var request = new StreamReader(stream, leaveOpen: true))
            while (await request.ReadLineAsync() is { Length: > 0 } line)
                if (line.StartsWith(header, StringComparison.OrdinalIgnoreCase))
                    key = line[header.Length..];
        var proof = Convert.ToBase64String(SHA1.HashData(Encoding.ASCII.GetBytes(key + sign)));
        await stream.WriteAsync(Encoding.ASCII.GetBytes(
            $"HTTP/1.1 101 Switching Protocols\r\nUpgrade: websocket\r\nConnection: Upgrade\r\nSec-WebSocket-Accept: {proof}\r\n\r\n"));
        return WebSocket.CreateFromStream(stream, new WebSocketCreationOptions { IsServer = true });
    }

    /// <summary>Steps the game while waiting.</summary>
    public static void Until(Func<bool> isDone)
    {
        for (var i = 0; i < 3000 && !isDone(); i++)
        {
            GameLoop.Step();
            Task.Delay(TimeSpan.FromMilliseconds(10), TimeProvider.System).Wait();
        }
        Assert.True(isDone());
    }
}
