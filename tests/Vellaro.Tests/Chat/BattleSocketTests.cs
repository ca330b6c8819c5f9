using Vellaro.Tests.Data;
using Vellaro.Tools;
using ZEPHEngine.Lua;

namespace Vellaro.Tests.Chat;

public sealed class BattleSocketTests : IDisposable
{
    private readonly SocketServer _server = new();

    public BattleSocketTests() => TestScripts.Start().Require("Game/Network/BattleWebSocketBehaviour");

    public void Dispose()
    {
        LuaEnvManager.DestroyInstance();
        _server.Dispose();
    }

    [Fact]
    public void The_battles_socket_joins_sends_and_closes_once()
    {
        var heard = new List<string>();
        var socket = new BestWS
        {
            OnConnected = () => heard.Add("connected"),
            OnReceived = heard.Add,
            OnReceivedBytes = bytes => heard.Add($"{bytes.Length} bytes"),
            OnClose = () => heard.Add("closed"),
            OnUnexpectedClose = () => heard.Add("lost"),
        };
        Assert.False(socket.IsReady());
        socket.Connect(_server.Url, "7", "42", 15);
        SocketServer.Until(socket.IsReady);
        socket.JoinTeam();
        socket.SendMsg("""{"a":1}""");
        socket.SendMsg([0, 1, 2]);
        SocketServer.Until(() => heard.Count == 4);
        socket.CloseWebSocket();
        SocketServer.Until(() => heard.Count == 5);
        Assert.Equal(["connected", "1001:7:42:3{}", """1002:7:42:3{"a":1}""", "3 bytes", "closed"], heard);
    }
}
