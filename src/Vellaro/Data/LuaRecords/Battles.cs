/*
 * Typed Lua records for signing up to a battle, starting it and settling it. As LuaRecord
 * subclasses they store nothing in the properties: Read and Write use the property name as the
 * key, except where a property of SLocalEndInfoResult passes another key. The start record holds
 * values for two sides and lists of SPerksItem. The end record also returns ordinary .NET
 * collections of Datas records, which behave differently from the LuaList views when changed.
 */
namespace Vellaro.Match3.LuaDatas;

public class SBattleSignupResult(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public string? url { get => Read<string?>(); set => Write(value); }
}

/// <summary>
/// Holds two sides next to each other: selfCardId, selfSkinId, selfCharge, selfItemList and
/// selfProtectStatus each have a counterpart without the prefix. The types of each pair match, so
/// the compiler does not notice when they are swapped.
/// </summary>
public class SLocalInitInfoResult(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public string? leader { get => Read<string?>(); set => Write(value); }
    /// <summary>
    /// A byte, so it can hold only 0 to 255.
    /// </summary>
    public byte robotLevel { get => Read<byte>(); set => Write(value); }
    public string? icon { get => Read<string?>(); set => Write(value); }
    public long systemTime { get => Read<long>(); set => Write(value); }
    public string? elementDesc { get => Read<string?>(); set => Write(value); }
    public int random { get => Read<int>(); set => Write(value); }
    public string? uid { get => Read<string?>(); set => Write(value); }
    public short selfCharge { get => Read<short>(); set => Write(value); }
    public string? countryCode { get => Read<string?>(); set => Write(value); }
    public byte aiResult { get => Read<byte>(); set => Write(value); }
    public string? modeDescList { get => Read<string?>(); set => Write(value); }
    public short charge { get => Read<short>(); set => Write(value); }
    public string? roomNo { get => Read<string?>(); set => Write(value); }
    public string? nickName { get => Read<string?>(); set => Write(value); }
    public short colorNum { get => Read<short>(); set => Write(value); }
    public LuaList<short>? modeList { get => Read<LuaList<short>?>(); set => Write(value); }
    public int selfCardId { get => Read<int>(); set => Write(value); }
    /// <summary>
    /// The entries tell through unlock whether they are open, so the length of the list is not the
    /// number of open ones.
    /// </summary>
    public LuaList<SPerksItem>? selfItemList { get => Read<LuaList<SPerksItem>?>(); set => Write(value); }
    public int maxCup { get => Read<int>(); set => Write(value); }
    public int cardId { get => Read<int>(); set => Write(value); }
    public short stepNum { get => Read<short>(); set => Write(value); }
    public LuaList<SPerksItem>? itemList { get => Read<LuaList<SPerksItem>?>(); set => Write(value); }
    public short time { get => Read<short>(); set => Write(value); }
    public short rounds { get => Read<short>(); set => Write(value); }
    public int cup { get => Read<int>(); set => Write(value); }
    public int skinId { get => Read<int>(); set => Write(value); }
    public int selfSkinId { get => Read<int>(); set => Write(value); }
    public bool protectStatus { get => Read<bool>(); set => Write(value); }
    public bool selfProtectStatus { get => Read<bool>(); set => Write(value); }
}

public class SPerksItem(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    /// <summary>
    /// A short, so an id above 32767 does not fit and would need a wider type here.
    /// </summary>
    public short id { get => Read<short>(); set => Write(value); }
    public bool unlock { get => Read<bool>(); set => Write(value); }
}

public class SLocalEndInfoResult(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public short star { get => Read<short>(); set => Write(value); }
    public int myScore { get => Read<int>(); set => Write(value); }
    public string? ladderReward { get => Read<string?>(); set => Write(value); }
    public int maxCup { get => Read<int>(); set => Write(value); }
    /// <summary>
    /// Shares its Lua entry with modelType, so writing one changes what the other reads.
    /// </summary>
    public short modeType { get => Read<short>(); set => Write(value); }
    public short userFire { get => Read<short>(); set => Write(value); }
    public int cardId { get => Read<int>(); set => Write(value); }
    public bool isHighScore { get => Read<bool>(); set => Write(value); }
    public int cup { get => Read<int>(); set => Write(value); }
    public bool win { get => Read<bool>(); set => Write(value); }
    public byte settleType { get => Read<byte>(); set => Write(value); }
    public byte winType { get => Read<byte>(); set => Write(value); }
    public short rewardCup { get => Read<short>(); set => Write(value); }
    public short doubleCup { get => Read<short>(); set => Write(value); }
    /// <summary>
    /// Separate from coins below, which has its own key and a wider type: 40000 fits there but not
    /// in this short.
    /// </summary>
    public short coin { get => Read<short>(); set => Write(value); }
    public int oppositeScore { get => Read<int>(); set => Write(value); }
    public long beginTime { get => Read<long>(); set => Write(value); }
    public long endTime { get => Read<long>(); set => Write(value); }
    public long coins { get => Read<long>(); set => Write(value); }
    public int currentRecoverCup { get => Read<int>(); set => Write(value); }
    public int fireCount { get => Read<int>(); set => Write(value); }
    public long fireTime { get => Read<long>(); set => Write(value); }
    /// <summary>
    /// Names its key because that differs from the property: it reads the modeType entry as an int.
    /// A value such as 40000 fits here but is beyond the short that modeType offers.
    /// </summary>
    public int modelType { get => Read<int>("modeType"); set => Write(value, "modeType"); }
    public bool protectStatus { get => Read<bool>(); set => Write(value); }
    /// <summary>
    /// The key is this exact spelling, so renaming only the property would reach a different entry.
    /// </summary>
    public int reawrdRate { get => Read<int>(); set => Write(value); }
    public int result { get => Read<int>(); set => Write(value); }
    public long rewardCoins { get => Read<long>(); set => Write(value); }
    public int round { get => Read<int>(); set => Write(value); }
    public int side { get => Read<int>(); set => Write(value); }
    /// <summary>
    /// An ordinary dictionary, not a Lua view. Adding or replacing an entry in it does not call
    /// Write, so assign the whole dictionary again to store the change.
    /// </summary>
    public Dictionary<string, Datas.UserSettleSummary>? userSummaries { get => Read<Dictionary<string, Datas.UserSettleSummary>?>(); set => Write(value); }
    /// <summary>
    /// The entry is called totalCoin, without the s. Both accessors have to name the same key, or a
    /// written value could not be read back.
    /// </summary>
    public long totalCoins { get => Read<long>("totalCoin"); set => Write(value, "totalCoin"); }
    public int totalCup { get => Read<int>(); set => Write(value); }
    public List<Datas.WBattleTokenResult>? medalInfos { get => Read<List<Datas.WBattleTokenResult>?>(); set => Write(value); }
    /// <summary>
    /// Uses the plain Datas class; without the prefix, the name would mean the Lua record of this
    /// namespace.
    /// </summary>
    public List<Datas.ActivityInfoListV2>? activityList { get => Read<List<Datas.ActivityInfoListV2>?>(); set => Write(value); }
    public int adCoins { get => Read<int>(); set => Write(value); }
    public bool pigStarStatus { get => Read<bool>(); set => Write(value); }
    public int privilegeBonusCoins { get => Read<int>(); set => Write(value); }
}
