namespace Vellaro.Match3.Datas;

// Messages of the chat server.

public class ChatData
{
    public int type;
    public string? uid, sendTime;
    public TeamPostType teamPostType;
    public string? nick, icon, msg;
    public int monthlyCardLevel;
    public ChatHelpData? data;
}

public class ChatCacheData
{
    public int type, online;
    public ChatHelpData? data;
    public string? cache;
    public List<ChatData>? Caches;
}

public class EnterTeamChatData
{
    public List<string>? cache;
    public int online, type;
    public ChatHelpData? data;
    public List<ChatData>? Caches;
}

public class ChatHelpData
{
    public string? uid;
    public int gid;
    public string? Service, Method, time;
    public List<string>? users;
    public bool receiveState;
    public int cardId, monthlyCardLevel;
    public string? nickName;
}

public class OptChatTypeData
{
    public int type;
}

public class TeamData
{
    public string? Method, Service;
    public short gid;
    public long time;
    public string? uid;
}

public class FriendMatchData
{
    public int type;  // 61 to 64
    public string? uid, nick, icon;
    public int value;  // cups of the player who invites; 1 or 0 in an answer
    public string? time, destuid, msg, version;
    public string? key;  // names a refusal's text, as the friend may have chosen another language
}

public class ChatDataMsg
{
    public int Cup;
}
