namespace Vellaro.Match3.Datas;

// Battle starts as scripts and the server provide them. Lua tables implement these interfaces.

/// <summary>The start of a battle against another device.</summary>
public interface MatchInfo
{
    string? room_no { get; set; }
    int rounds { get; set; }
    int round_time { get; set; }
    int round_step { get; set; }
    int color_num { get; set; }
    string? leader_id { get; set; }
    long random_seed { get; set; }
    long system_time { get; set; }
    string? element_desc { get; set; }
    string? mode_desc { get; set; }
    SRoomRule? room_rule { get; set; }
    List<int>? goals { get; set; }
    List<BattleUserInfo>? users { get; set; }
}

/// <summary>One side of the battle.</summary>
public interface BattleUserInfo
{
    string? uid { get; set; }
    string? nick_name { get; set; }
    string? avatar { get; set; }
    string? avatar_frame { get; set; }
    string? country_code { get; set; }
    long cup { get; set; }
    long max_cup { get; set; }
    long card_id { get; set; }
    int card_charge { get; set; }
    long skin_id { get; set; }
    bool? protect_status { get; set; }
    List<ItemInfo>? items { get; set; }
    int robot_level { get; set; }
    int monthly_card_level { get; set; }
    int settle_skin { get; set; }
    int frame { get; set; }
    int hof_rank { get; set; }
    int network_latency { get; set; }
    MedalInfo? medalInfo { get; set; }
}

public interface ItemInfo
{
    int item_id { get; set; }
    bool unlock { get; set; }
}

/// <summary>The start of a battle against the computer, with the names that the server uses.</summary>
public interface SLocalInitInfoResult
{
    string? leader { get; set; }
    byte robotLevel { get; set; }
    string? icon { get; set; }
    string? avatar { get; set; }
    string? avatarFrame { get; set; }
    long systemTime { get; set; }
    string? elementDesc { get; set; }
    uint random { get; set; }
    string? uid { get; set; }
    short selfCharge { get; set; }
    string? countryCode { get; set; }
    byte aiResult { get; set; }
    string? modeDescList { get; set; }
    short charge { get; set; }
    string? roomNo { get; set; }
    string? nickName { get; set; }
    short colorNum { get; set; }
    List<short>? modeList { get; set; }
    int selfCardId { get; set; }
    List<SPerksItem>? selfItemList { get; set; }
    int maxCup { get; set; }
    int cardId { get; set; }
    short stepNum { get; set; }
    List<SPerksItem>? itemList { get; set; }
    short time { get; set; }
    short rounds { get; set; }
    int cup { get; set; }
    int skinId { get; set; }
    int selfSkinId { get; set; }
    bool protectStatus { get; set; }
    bool selfProtectStatus { get; set; }
    int selfMonthlyCardLevel { get; set; }
    int monthlyCardLevel { get; set; }
    int selfSettleSkin { get; set; }
    int settleSkin { get; set; }
    int selfFrame { get; set; }
    int frame { get; set; }
    int selfHofRank { get; set; }
    int hofRank { get; set; }
    int networkLatency { get; set; }
    SRoomRule? roomRule { get; set; }
    List<int>? goals { get; set; }
    MedalInfo? medalInfo { get; set; }
    MedalInfo? selfMedalInfo { get; set; }
}

public interface SPerksItem
{
    short id { get; set; }
    bool unlock { get; set; }
}

public interface SRoomRule
{
    int consecutive { get; set; }
}
