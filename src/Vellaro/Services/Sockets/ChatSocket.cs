namespace Vellaro.Tools;

/// <summary>A socket to the chat server. The base class only remembers the address.</summary>
public class ChatSocket
{
    protected string? _url;
    protected int _port;
    protected bool _isOpend;
    protected CancellationTokenSource? _cancelTokenSource;
    protected byte _byte1 = (byte)'1';
    protected byte[] _bytes1 = [(byte)'1'];

    public Action? OnConnected, OnClose, OnHeartbeatFailed, OnReceivedHeartbeat;
    public Action<byte[]>? OnReceivedBytes;
    public Action<string>? OnReceived;

    public virtual void Connect(string url, int port) => (_url, _port) = (url, port);
    public virtual void Connect(string url) => _url = url;

    // Each kind of socket implements these.
    public virtual void SendMsg(byte[] bytes) { }
    public virtual void SendMsg(string content) { }
    public virtual void Reconnect() { }
    public virtual void Reconnect(string url) => _url = url;
    public virtual void Disconnect() { }
    public virtual void Release() { }
    public virtual void Close() { }
    public virtual void StartHeartbeat() { }

    public virtual void StopHeartbeat()
    {
        if (_cancelTokenSource == null)
            return;
        _cancelTokenSource.Cancel();
        _cancelTokenSource = null;
        VLDebug.Log("ChatSocket StopHeartbeat");
    }
}
