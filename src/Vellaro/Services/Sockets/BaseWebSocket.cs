namespace Vellaro.Tools;

/// <summary>A client of the chat server for one team: its address and messages, a heartbeat, and a check for silence.
/// Scripts create and use these sockets.</summary>
public abstract class BaseWebSocket
{
    public enum State { None, Connecting, Open, CloseSent, CloseReceived, Closed, Aborted }

    private const double HeartbeatSeconds = 3;

    protected Routine? _ctTimeout;
    protected CancellationTokenSource? _cancelTokenSource;
    protected bool _isConnecting;

    // The payload follows the last field without a separator.
    protected string _contentPrefixFormat = "1002:{0}:{1}:3{2}";
    protected string _contentPrefix = "1002:3:0:3{0}";
    protected string _joinPrefixFormat = "1001:{0}:{1}:3{{}}";
    protected string _joinPrefix = "1001:3:0:3{}";
    protected string _timeFormat = "yyyy-MM-dd HH:mm:ss fff";
    protected string _wsuri = "";

    public Action? OnConnected, OnHeartbeatFailed, OnReceivedHeartbeat, OnTimeout, OnClose, OnUnexpectedClose;
    public Action<string>? OnReceived;
    public Action<byte[]>? OnReceivedBytes;

    public string? Tid, Uid;
    public short Gid;

    protected float _timeoutInterval = 10;
    protected DateTimeOffset _preTime;
    protected byte _byte1 = (byte)'1';
    protected byte[] _bytes1 = [(byte)'1'];

    public abstract State WSState();
    public abstract void Init();
    public abstract bool IsReady();

    /// <summary>Prepares the address and the messages; subclasses open the connection.</summary>
    public virtual void Connect(string url, string tId, string uId, short gId)
    {
        (Tid, Uid, Gid) = (tId, uId, gId);
        _isConnecting = true;
        _contentPrefix = string.Format(_contentPrefixFormat, tId, uId, "{0}");
        _joinPrefix = string.Format(_joinPrefixFormat, tId, uId);
        _wsuri = $"{url}?gid={gId}&tid={Uri.EscapeDataString(tId)}&uid={Uri.EscapeDataString(uId)}";
        VLDebug.LogFormat("BattleWS:{0}", _wsuri);
    }

    public virtual void JoinTeam() => SendOriginalMsg(_joinPrefix);
    public abstract void SendOriginalMsg(string content);
    public abstract void SendMsg(string content);
    public abstract bool SendMsg(byte[] bytes);

    public virtual void CloseWebSocket()
    {
        VLDebug.Log("Close BattleWS");
        _isConnecting = false;
    }

    /// <summary>Game/Network/BattleWebSocketBehaviour implements it with BeatInBackground.</summary>
    public virtual void StartHeartbeat()
    {
    }

    protected void BeatInBackground()
    {
        StopHeartbeat();
        _cancelTokenSource = new();
        Task.Run(TaskStartHeartbeat);
    }

    /// <summary>Blocks until the heartbeat is stopped.</summary>
    public virtual void TaskStartHeartbeat()
    {
        if (_cancelTokenSource?.Token is not { } stop)
            return;
        while (!stop.IsCancellationRequested)
        {
            if (WSState() == State.Open)
                SendMsg(_bytes1);
            Task.Delay(TimeSpan.FromSeconds(HeartbeatSeconds), Time.Provider, stop).ContinueWith(_ => { }, TaskScheduler.Default).Wait();
        }
    }

    public virtual void StopHeartbeat()
    {
        if (_cancelTokenSource == null)
            return;
        _cancelTokenSource.Cancel();
        _cancelTokenSource = null;
        VLDebug.Log("BattleWS StopHeartbeat");
    }

    public virtual void OnStringMessageReceived(string rcvMsg)
    {
        if (rcvMsg == "1")
            OnReceivedHeartbeat?.Invoke();
        else
            OnReceived?.Invoke(rcvMsg);
    }

    public virtual void OnBinaryMessageReceived(byte[] rcvMsg)
    {
        if (rcvMsg.Length > 0 && rcvMsg[0] != _byte1)
            OnReceivedBytes?.Invoke(rcvMsg);
    }

    public abstract void ClearEvents();

    public virtual void RefreshTimeout() => _preTime = Time.UtcNow;

    public virtual void StartCountTimeout()
    {
        StopTimeout();
        RefreshTimeout();
        _ctTimeout = TansyTools.Instance.TLoopExec(null, 1, CheckTimeout);
    }

    public virtual void StopTimeout()
    {
        _ctTimeout?.Stop();
        _ctTimeout = null;
    }

    private void CheckTimeout()
    {
        if ((Time.UtcNow - _preTime).TotalSeconds <= _timeoutInterval)
            return;
        VLDebug.LogError("BattleWS Timeout");
        RefreshTimeout();
        OnTimeout?.Invoke();
    }
}
