namespace Vellaro.Match3.Datas;

// Classes that the JSON reader creates for the start interfaces in replies.

internal class LocalInitInfo : SLocalInitInfoResult
{
    public string? leader { get; set; }
    public byte robotLevel { get; set; }
    public string? icon { get; set; }
    public string? avatar { get; set; }
    public string? avatarFrame { get; set; }
    public long systemTime { get; set; }
    public string? elementDesc { get; set; }
    public uint random { get; set; }
    public string? uid { get; set; }
    public short selfCharge { get; set; }
    public string? countryCode { get; set; }
    public byte aiResult { get; set; }
    public string? modeDescList { get; set; }
    public short charge { get; set; }
    public string? roomNo { get; set; }
    public string? nickName { get; set; }
    public short colorNum { get; set; }
    public List<short>? modeList { get; set; }
    public int selfCardId { get; set; }
    public List<SPerksItem>? selfItemList { get; set; }
    public int maxCup { get; set; }
    public int cardId { get; set; }
    public short stepNum { get; set; }
    public List<SPerksItem>? itemList { get; set; }
    public short time { get; set; }
    public short rounds { get; set; }
    public int cup { get; set; }
    public int skinId { get; set; }
    public int selfSkinId { get; set; }
    public bool protectStatus { get; set; }
    public bool selfProtectStatus { get; set; }
    public int selfMonthlyCardLevel { get; set; }
    public int monthlyCardLevel { get; set; }
    public int selfSettleSkin { get; set; }
    public int settleSkin { get; set; }
    public int selfFrame { get; set; }
    public int frame { get; set; }
    public int selfHofRank { get; set; }
    public int hofRank { get; set; }
    public int networkLatency { get; set; }
    public SRoomRule? roomRule { get; set; }
    public List<int>? goals { get; set; }
    public MedalInfo? medalInfo { get; set; }
    public MedalInfo? selfMedalInfo { get; set; }
}

internal class PerksItem : SPerksItem
{
    public short id { get; set; }
    public bool unlock { get; set; }
}

internal class RoomRule : SRoomRule
{
    public int consecutive { get; set; }
}
