/*
 * Offers separate callbacks for chat, friends' match and tournament messages, and tells by a
 * message's type number which kind it belongs to.
 */
namespace Vellaro.Match3.Managers;

/// <summary>Dispatches the chat server's messages by type. Game/Network/ChatBehaviour implements the empty
/// operations.</summary>
public class ChatSocketManager : Singleton<ChatSocketManager>
{
    public Action<int, string>? OnChatProtocol;
    public Action<int, FriendMatchData>? OnFriendsMatchProtocol;
    public Action<int, string>? OnTournamentProtocol;
    public Action? OnSocketConnected;

    public void StartSocket()
    {
    }

    public void StopSocket()
    {
    }

    public void QuitChatRoom()
    {
    }

    public void EnterChatRoom(bool isBeforeJoinedTeam)
    {
    }

    /// <summary>
    /// No type counts as a tournament message here.
    /// </summary>
    public bool IsTournamentSocket(int type) => false;

    /// <summary>
    /// Both ends belong to the range: 61 and 64 match, 60 and 65 don't.
    /// </summary>
    public bool IsFriendsMatchSocket(int type) => type is >= 61 and <= 64;

    private void OnReceiveMsg(string msg)
    {
    }

    private void OnWSConnected()
    {
    }
}
