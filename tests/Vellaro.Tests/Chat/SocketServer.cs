using System.Net;
using System.Net.Sockets;
using System.Net.WebSockets;
using System.Text;

namespace Vellaro.Tests.Chat;

/// Echoes every message, or sends what `answer` makes of it; null sends nothing.
internal sealed class SocketServer : IDisposable
{
    private readonly HttpListener _listener = new();
    private readonly Func<string, string?>? _answer;

    public SocketServer(Func<string, string?>? answer = null)
    {
        _answer = answer;
        var port = FreePort();
        Url = $"ws://127.0.0.1:{port}/";
        _listener.Prefixes.Add($"http://127.0.0.1:{port}/");
        _listener.Start();
        _ = Serve();
    }

    public string Url { get; }
    public int Connections { get; private set; }

    public void Dispose()
    {
        try
        {
            _listener.Close();
        }
        catch (ObjectDisposedException)
        {
            // A client that has just left took its connection with it.
        }
    }

    private async Task Serve()
    {
        while (_listener.IsListening)
        {
            HttpListenerContext context;
            try
            {
                context = await _listener.GetContextAsync();
            }
            catch (Exception e) when (e is HttpListenerException or ObjectDisposedException)
            {
                return;
            }
            Connections++;
            _ = Echo((await context.AcceptWebSocketAsync(null)).WebSocket);
        }
    }

    private async Task Echo(WebSocket socket)
    {
        var buffer = new byte[8192];
        while (true)
        {
            var part = await socket.ReceiveAsync(buffer, default);
            if (part.MessageType == WebSocketMessageType.Close)
            {
                await socket.CloseAsync(WebSocketCloseStatus.NormalClosure, "", default);
                return;
            }
            if (_answer == null)
                await socket.SendAsync(buffer.AsMemory(0, part.Count), part.MessageType, part.EndOfMessage, default);
            else if (_answer(Encoding.UTF8.GetString(buffer, 0, part.Count)) is { } text)
                await socket.SendAsync(Encoding.UTF8.GetBytes(text), WebSocketMessageType.Text, true, default);
        }
    }

    private static int FreePort()
    {
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }

    /// Steps the game while waiting.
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
