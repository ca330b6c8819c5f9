namespace Vellaro.Tools;

/// <summary>A team's chat client over a web socket. Game/Network/BattleWebSocketBehaviour implements the empty operations.</summary>
public class BestWS : BaseWebSocket
{
    private WebSocketClient? _webSocket;

    public override State WSState() => _webSocket?.State switch
    {
        WebSocketStates.Connecting => State.Connecting,
        WebSocketStates.Open => State.Open,
        WebSocketStates.Closing => State.CloseSent,
        WebSocketStates.Closed => State.Closed,
        _ => State.None,
    };

    public override void Init()
    {
    }

    public override bool IsReady() => _webSocket != null && WSState() == State.Open;

    public override void Connect(string url, string tId, string uId, short gId)
    {
    }

    public override void SendOriginalMsg(string content)
    {
    }

    public override void SendMsg(string content)
    {
    }

    public override bool SendMsg(byte[] bytes) => true;

    public override void CloseWebSocket()
    {
        StopHeartbeat();
        StopTimeout();
        ClearEvents();
        _webSocket?.Close();
        _webSocket = null;
        OnClose?.Invoke();
    }

    /// <summary>Opens the prepared address.</summary>
    protected void Open()
    {
        ClearEvents();
        _webSocket?.Close();
        _webSocket = new WebSocketClient(_wsuri);
        _webSocket.OnOpen += OnWebSocketOpen;
        _webSocket.OnMessage += OnMessageReceived;
        _webSocket.OnBinary += OnMessageReceived;
        _webSocket.OnClosed += OnWebSocketClosed;
        _webSocket.OnError += OnError;
        _webSocket.Open();
    }

    public override void ClearEvents()
    {
        if (_webSocket == null)
            return;
        _webSocket.OnOpen -= OnWebSocketOpen;
        _webSocket.OnMessage -= OnMessageReceived;
        _webSocket.OnBinary -= OnMessageReceived;
        _webSocket.OnClosed -= OnWebSocketClosed;
        _webSocket.OnError -= OnError;
    }

    private void OnWebSocketOpen(WebSocketClient sender)
    {
    }

    private void OnMessageReceived(WebSocketClient sender, string msg)
    {
    }

    private void OnMessageReceived(WebSocketClient sender, byte[] data)
    {
    }

    private void OnWebSocketClosed(WebSocketClient sender, ushort code, string message)
    {
    }

    private void OnError(WebSocketClient sender, string reason)
    {
    }
}
