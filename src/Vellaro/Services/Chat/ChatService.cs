/*
 * Tracks whether the chat connection is up, the user online and the team joined, and passes socket
 * events on to the lobby through public callbacks. Both kinds of socket lead to Connected, which
 * sets the state and then announces it. OnClose undoes that state when the connection drops, while
 * StopChatWS also detaches and releases the socket. Outgoing texts are built from numbered format
 * strings.
 */
namespace Vellaro.Match3.Services;

/// <summary>The lobby's connection to the chat server: the team's room, and matches among friends.
/// It keeps the state and the message formats; Game/Network/ChatBehaviour implements the operations
/// that are empty here.</summary>
public class ChatService : Singleton<ChatService>
{
    public enum SocketType { None, WebSocket, TcpSocket }

    // The payload follows the last field without a separator.
    private string _sendChatMsg = "1002:{0}:{1}:{2}{3}";
    private string _JoinTeamChatMsg = "1001:{0}:{1}:{2}{3}";
    /// <summary>
    /// With Uid "7", Gid 3 and content "hi" this gives "1003:0:7:3hi".
    /// </summary>
    private string _FriendMatchMsg = "1003:0:{0}:{1}{2}";

    public Action? OnSocketConnected;
    public Action<string>? OnSocketReceived;
    public Action? OnSocketDisconnected, OnSocketHeartbeatFailed, OnUserOnline;
    public Action<int>? OnChatOnline;

    public string? Uid, Url;
    public short Gid;

    private bool _autoReconnect, _isOnline;
    private string _version = "1.4.0";
    private ChatSocket? _chatWS;
    private Tween? _retryHeartbeatConnectTweener;

    public bool IsJoinedTeam { get; private set; }
    public bool IsConnected { get; private set; }
    public bool IsUserOnline => _isOnline;

    public void StartSocket(string url, string uId, short gId, bool autoReconnect)
    {
    }

    public void JoinChatRoom()
    {
    }

    public void QuitChatRoom() => IsJoinedTeam = false;

    public void SendChatMsg(string msg, TeamPostType teamPostType)
    {
    }

    public void BattleRequestFriendsMatch(string otherId)
    {
    }

    public void BattleResponseFriendsMatch(string otherid, int val, string msg)
    {
    }

    public void BattleFirendsRematch(string otherid, int val)
    {
    }

    public void UserOnline()
    {
        _isOnline = true;
        JoinChatRoom();
    }

    public void StopChatWS()
    {
        // Clears _autoReconnect too, which OnClose leaves alone: this is a deliberate stop, not a
        // lost connection.
        _isOnline = IsConnected = _autoReconnect = IsJoinedTeam = false;
        _retryHeartbeatConnectTweener?.Kill();
        if (_chatWS == null)
            return;
        // The old socket must not report to the service any more.
        _chatWS.OnConnected = null;
        _chatWS.OnReceivedBytes = null;
        _chatWS.OnReceived = null;
        _chatWS.OnClose = null;
        _chatWS.OnHeartbeatFailed = null;
        _chatWS.OnReceivedHeartbeat = null;
        // Released only after the handlers are gone, so closing can't reach OnClose and raise
        // OnSocketDisconnected.
        _chatWS.Release();
        _chatWS = null;
        VLDebug.Log("User Close ChatWS");
    }

    private void OnWebSocketConnected() => Connected(() => OnSocketConnected?.Invoke());

    /// <summary>This kind of socket may report from any thread.</summary>
    private void OnTcpSocketConnected() =>
        Connected(() => OrrinMainThreadDispatcher.Instance.Enqueue(() => OnSocketConnected?.Invoke()));

    /// <summary>
    /// The state changes at once on the calling thread; only `announce` may be deferred, as the TCP
    /// variant does.
    /// </summary>
    private void Connected(Action announce)
    {
        // A repeated connect without a close in between only joins the room again; listeners
        // aren't told twice.
        if (IsConnected)
        {
            JoinChatRoom();
            return;
        }
        // Set before the announcement, so listeners already find IsConnected and IsUserOnline
        // true.
        IsConnected = true;
        UserOnline();
        announce();
    }

    private void OnClose()
    {
        // Resetting IsConnected lets the next connect count as a new one and be announced again.
        _isOnline = IsConnected = IsJoinedTeam = false;
        OnSocketDisconnected?.Invoke();
    }

    private void OnReceived(string content)
    {
        if (!string.IsNullOrEmpty(content))
            OnSocketReceived?.Invoke(content);
    }

    private void OnReceivedBytes(byte[]? bytes)
    {
        // Reports null or empty data only; other blocks pass without any action here.
        if (bytes is not { Length: > 0 })
            VLDebug.LogError("----> Socket OnReceivedBytes Error!");
    }

    private void OnReceivedHeartbeat()
    {
    }

    private void OnHeartbeatFailed() => OnSocketHeartbeatFailed?.Invoke();

    private void HeartbeatCheckTimeout()
    {
    }

    /// <summary>
    /// Without a socket the message is dropped silently, neither queued nor reported.
    /// </summary>
    private void SendFriendsImData(string content) => _chatWS?.SendMsg(string.Format(_FriendMatchMsg, Uid, Gid, content));
}
