using Vellaro.Tests.Data;
using Vellaro.Tools;
using ZEPHEngine.Lua;

namespace Vellaro.Tests.Chat;

public sealed class WSManagerTests : IDisposable
{
    private const string Handler = """
        heard = {}
        local function note(kind)
            return function(_, first) heard[#heard + 1] = kind .. " " .. (type(first) == "string" and first or "") end
        end
        local handler = {}
        for _, kind in ipairs { "onConnected", "onHandleMessage", "onDisconnected", "onError" } do
            handler[kind] = note(kind)
        end
        package.preload["test/handler"] = function() return { GetInstance = function() return handler end } end
        """;

    private readonly SocketServer _server = new();
    private readonly LuaEnvManager _lua = TestScripts.Start();
    private readonly WSManager _sockets = WSManager.CreateInstance();

    public WSManagerTests()
    {
        _lua.Env!.DoString(Handler);
        _sockets.BindScript("test/handler");
    }

    private List<string> Heard => _lua.Env!.Global.Get<List<string>>("heard");

    public void Dispose()
    {
        WSManager.DestroyInstance();
        LuaEnvManager.DestroyInstance();
        _server.Dispose();
    }

    [Fact]
    public void Scripts_only_get_messages_of_the_current_connection()
    {
        Assert.Equal((WebSocketStates.Closed, 1_000_000, false), (_sockets.State, _sockets.GetLatency(), _sockets.SendMessage("x"u8.ToArray())));
        Connect(1);
        _sockets.StartHeartbeat([1]);
        _sockets.SendMessage("first"u8.ToArray());
        SocketServer.Until(() => Heard.Count == 2);
        Connect(3);
        _sockets.SendMessage("second"u8.ToArray());
        SocketServer.Until(() => Heard.Count == 4);
        _sockets.Disconnect(false);
        SocketServer.Until(() => Heard.Count == 5);
        Connect(6);
        _sockets.Disconnect(true);
        GameLoop.Steps(30);
        Assert.Equal(["onConnected ", "onHandleMessage first", "onConnected ", "onHandleMessage second", "onDisconnected ", "onConnected "], Heard);
    }

    [Fact]
    public void A_server_that_does_not_answer_the_heartbeat_is_an_error()
    {
        using var mute = new SocketServer(_ => null);
        _sockets.SetHeartbeat(1, 50);
        _sockets.Connect(mute.Url);
        _sockets.StartHeartbeat([1]);
        SocketServer.Until(() => Heard.Count == 2);
        Assert.StartsWith("onError", Heard[1]);
    }

    private void Connect(int heard)
    {
        _sockets.Connect(_server.Url);
        SocketServer.Until(() => Heard.Count == heard);
    }
}
