namespace Vellaro.Tools;

/// <summary>The chat server over a web socket, kept alive by a "1" every ten seconds.</summary>
public class ChatWebSocket : ChatSocket
{
    private static readonly TimeSpan HeartbeatInterval = TimeSpan.FromSeconds(10);

    private WebSocketClient? _webSocket;

    public override void Connect(string url)
    {
        VLDebug.Log("WebSocket Connect:" + url);
        Open(url);
    }

    public override void Reconnect(string url)
    {
        VLDebug.Log("WebSocket ReConnect:" + url);
        Open(url);
    }

    private void Open(string url)
    {
        _url = url;
        Release();
        _webSocket = new WebSocketClient(url);
        _webSocket.OnOpen += OnOpened;
        _webSocket.OnMessage += OnMessage;
        _webSocket.OnBinary += OnBinary;
        _webSocket.OnClosed += OnClosed;
        _webSocket.OnError += OnError;
        _webSocket.Open();
    }

    public override void SendMsg(string content) => _webSocket?.Send(content);

    public override void SendMsg(byte[] bytes)
    {
        if (_webSocket == null)
            VLDebug.LogError("WebSocket Object is null");
        else
            _webSocket.SendBytes(bytes);
    }

    public override void Release()
    {
        _isOpend = false;
        StopHeartbeat();
        Forget()?.Close();
    }

    /// <summary>The close event is still raised.</summary>
    public override void Close()
    {
        StopHeartbeat();
        if (_webSocket == null)
            return;
        _webSocket.Close();
        VLDebug.Log("Close WebSocket");
    }

    public override void StartHeartbeat()
    {
        StopHeartbeat();
        _cancelTokenSource = new();
        _ = Beat(_cancelTokenSource.Token);
    }

    private async Task Beat(CancellationToken stop)
    {
        while (!stop.IsCancellationRequested)
        {
            if (_webSocket?.State == WebSocketStates.Open)
                SendMsg("1");
            await Task.Delay(HeartbeatInterval, Time.Provider, stop).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        }
    }

    /// <summary>Detaches the previous socket, so that nobody listens to it any more.</summary>
    private WebSocketClient? Forget()
    {
        var socket = _webSocket;
        _webSocket = null;
        if (socket == null)
            return null;
        socket.OnOpen -= OnOpened;
        socket.OnMessage -= OnMessage;
        socket.OnBinary -= OnBinary;
        socket.OnClosed -= OnClosed;
        socket.OnError -= OnError;
        return socket;
    }

    private void OnOpened(WebSocketClient sender)
    {
        _isOpend = true;
        StartHeartbeat();
        OnConnected?.Invoke();
        VLDebug.Log("WebSocket OnOpened");
    }

    private void OnMessage(WebSocketClient sender, string text)
    {
        if (text == "1")
            OnReceivedHeartbeat?.Invoke();
        else
            OnReceived?.Invoke(text);
    }

    private void OnBinary(WebSocketClient sender, byte[] bytes)
    {
        if (bytes is [var first, ..] && first == _byte1)
            OnReceivedHeartbeat?.Invoke();
        else
            OnReceivedBytes?.Invoke(bytes);
    }

    private void OnClosed(WebSocketClient sender, ushort code, string message)
    {
        End();
        VLDebug.LogError($"WebSocket OnClosed!  Code:{code}  Msg:{message}");
    }

    private void OnError(WebSocketClient sender, string reason)
    {
        VLDebug.LogError(reason == "" ? "WebSocket OnError!  Unknown Error!" : $"WebSocket OnError!  Reason:{reason}");
        End();
    }

    private void End()
    {
        _isOpend = false;
        StopHeartbeat();
        Forget();
        OnClose?.Invoke();
    }
}
