using System.Net;
using System.Net.Sockets;
using System.Net.WebSockets;
using Vellaro.Tools;

namespace Vellaro.Tests.Chat;

public sealed class SocketTests : IDisposable
{
    readonly EchoServer _server = new();
    readonly List<string> _heard = [];

    public void Dispose() => _server.Dispose();

    [Fact]
    public void Messages_arrive_in_order_and_the_closing_last()
    {
        var socket = new WebSocketClient(_server.Url);
        socket.OnOpen += _ => _heard.Add("open");
        socket.OnMessage += (_, text) => _heard.Add(text);
        socket.OnBinary += (_, bytes) => _heard.Add($"{bytes.Length} bytes");
        socket.OnClosed += (_, code, _) => _heard.Add($"closed {code}");
        socket.Open();
        for (var i = 0; i < 20; i++)
            socket.Send($"é{i}");
        socket.Send(new byte[70000]);
        socket.Close();
        Until(() => _heard.Contains("closed 1000"));
        Assert.Equal(["open", .. Enumerable.Range(0, 20).Select(i => $"é{i}"), "70000 bytes", "closed 1000"], _heard);
        Assert.Equal(WebSocketStates.Closed, socket.State);
    }

    [Fact]
    public void The_chat_tells_heartbeats_from_messages()
    {
        var chat = new ChatWebSocket();
        chat.OnConnected = () => _heard.Add("connected");
        chat.OnReceivedHeartbeat = () => _heard.Add("heartbeat");
        chat.OnReceived = _heard.Add;
        chat.OnClose = () => _heard.Add("closed");
        chat.Connect(_server.Url);
        Until(() => _heard.Contains("heartbeat"));
        chat.SendMsg("10");
        Until(() => _heard.Contains("10"));
        chat.Close();
        Until(() => _heard.Contains("closed"));
        Assert.Equal(["connected", "heartbeat", "10", "closed"], _heard);

        chat.Connect("ws://127.0.0.1:1");
        Until(() => _heard.Count == 5);
        Assert.Equal("closed", _heard[^1]);
    }

    static void Until(Func<bool> isDone)
    {
        for (var i = 0; i < 500 && !isDone(); i++)
        {
            GameLoop.Step();
            Task.Delay(TimeSpan.FromMilliseconds(10), TimeProvider.System).Wait();
        }
        Assert.True(isDone());
    }

    /// Sends back whatever comes.
    sealed class EchoServer : IDisposable
    {
        readonly HttpListener _listener = new();

        public EchoServer()
        {
            var port = FreePort();
            Url = $"ws://127.0.0.1:{port}/";
            _listener.Prefixes.Add($"http://127.0.0.1:{port}/");
            _listener.Start();
            _ = Serve();
        }

        public string Url { get; }

        public void Dispose() => _listener.Close();

        async Task Serve()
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
                _ = Echo((await context.AcceptWebSocketAsync(null)).WebSocket);
            }
        }

        static async Task Echo(WebSocket socket)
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
                await socket.SendAsync(buffer.AsMemory(0, part.Count), part.MessageType, part.EndOfMessage, default);
            }
        }

        static int FreePort()
        {
            using var probe = new TcpListener(IPAddress.Loopback, 0);
            probe.Start();
            return ((IPEndPoint)probe.LocalEndpoint).Port;
        }
    }
}
