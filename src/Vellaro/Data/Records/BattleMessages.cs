namespace Vellaro.Match3.Datas;

// Messages of the battle socket. Scripts encode and decode the frames.

public class WBasicInfo
{
    public short len;
    public int param;
    public byte priority;
    public int seq;
    public short protocol;
    public string? symbol;
}

/// <summary>Base of received messages.</summary>
public class WInfoResult : WBasicInfo;

/// <summary>Base of sent messages.</summary>
public class WInfoParam : WBasicInfo
{
    public short gid;
    public string? uid, roomNo;
}

public class WCommonParam : WInfoParam;

public class WRoundSwitchParam : WInfoParam
{
    public byte rounds, side;
    public int score, oppositeScore;
}

public class WCustomDataParam : WInfoParam
{
    public string? CustomData;
}

public class WStartResult : WInfoResult
{
    public bool startStatus;
}

public class WRoundSwitchResult : WInfoResult
{
    public byte rounds, side;
}

public class WCustomDataResult : WInfoResult
{
    public short gid;
    public string? uid, roomNo, CustomData;
}

public class WOpStatusResult : WInfoResult
{
    public bool onlineStatus;
}

public class WErrorResult : WInfoResult
{
    public int errorCode, protocolNum;
}

public class WOpDisconnectResult : WInfoResult
{
    public int expireTime;
}

public class WBattleTokenResult : WInfoResult
{
    public int id, count;
}

public class MedalInfo : WInfoResult
{
    public int id, seasonNum, rank;
}
