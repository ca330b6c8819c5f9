namespace Vellaro.Match3.Datas;

// Signing up for a battle.

public class SBattleSignupParam : SCommonParam
{
    public int cardId;
    public List<int>? itemList;
    public string? winsId, matchUid;
    public BattleType modelType;
    public int modelId, multiple, round;
}

public class SBattleSignupResult : SBaseResult
{
    public string? url;
}

public class RErrCode
{
    public int code;
}

public class SRobotDataParam : SCommonParam
{
    public int type = -1, aid = -1, multiple = 1, cardId;
}

public class SLocalStartParam : SCommonParam
{
    public string? roomNo;
}
