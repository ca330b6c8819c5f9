namespace Vellaro.Match3.Datas;

// The start record. Fields with "self" describe the player, the others the opponent.

public class WInitBattleInfoResult : WInfoResult
{
    public short time;  // seconds per turn; -1: no limit
    public short rounds, step, colorNum;
    public string? leader;  // user id of the player who moves first
    public uint random;  // seeds the battle generator on both devices
    public string? elementDesc;  // JSON of an UnusualData
    public long systemTime;
    public string? robot;  // "robot" when a script provided the start
    public string? roomNo, uid, nickName, icon, countryCode;
    public int cup, cardId;
    public short charge;  // energy at which the skill fires
    public List<WPerksItem>? itemArray;
    public int selfCardId;
    public short selfCharge;
    public List<WPerksItem>? selfItemArray;
    public List<short>? modeArray;
    public int maxCup;
    public byte robotLevel, ResultPrediction;
    public string? modeDesc;  // JSON of a list of ModeData
    public int skinId, selfSkinId;
    public bool protectStatus, selfProtectStatus;
    public string? avatar;  // a built-in picture, or an http address
    public string? avatarFrame;
    public int selfMonthlyCardLevel, monthlyCardLevel, settleSkin, selfSettleSkin, frame, selfFrame, hofRank;
    public int selfHofRank, networkLatency;
    public SRoomRule? roomRule;
    public List<int>? goals;  // the points needed for each star, where there is no rival
    public MedalInfo? medalInfo, selfMedalInfo;
}

public class WPerksItem
{
    public short itemId;
    public bool unlock;
}
