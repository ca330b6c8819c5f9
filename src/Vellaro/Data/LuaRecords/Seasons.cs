/*
 * Maps the season pass tables onto C# properties: SeasonPassResult joins the season's settings in
 * activeInfo with the player's progress in userInfo. GetSeasonPrizeInfo stands alone and lists
 * league prizes. Values go straight to and from the tables, so unlocking or claiming has to be
 * worked out by the caller.
 */
namespace Vellaro.Match3.LuaDatas;

/// <summary>
/// Either half may be null, so test activeInfo and userInfo separately before combining limits with
/// progress.
/// </summary>
public class SeasonPassResult(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public SeasonActiveInfo? activeInfo { get => Read<SeasonActiveInfo?>(); set => Write(value); }
    public int coinsPool { get => Read<int>(); set => Write(value); }
    public int currentLevel { get => Read<int>(); set => Write(value); }
    public SeasonPassUserInfo? userInfo { get => Read<SeasonPassUserInfo?>(); set => Write(value); }
}

public class SeasonActiveInfo(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public long endTime { get => Read<long>(); set => Write(value); }
    /// <summary>
    /// The spelling is the lookup key and has to match the scripts letter for letter.
    /// </summary>
    public int exchangeConis { get => Read<int>(); set => Write(value); }
    public string? id { get => Read<string?>(); set => Write(value); }
    public int maxCollectCoins { get => Read<int>(); set => Write(value); }
    public LuaList<RewardListItem>? rewardFreeList { get => Read<LuaList<RewardListItem>?>(); set => Write(value); }
    /// <summary>
    /// Has the same element type as rewardFreeList, so passing the wrong list compiles without
    /// complaint.
    /// </summary>
    public LuaList<RewardListItem>? rewardList { get => Read<LuaList<RewardListItem>?>(); set => Write(value); }
    public long startTime { get => Read<long>(); set => Write(value); }
    public string? title { get => Read<string?>(); set => Write(value); }
    public int unlockCoins { get => Read<int>(); set => Write(value); }
    public int unlockMaxLevel { get => Read<int>(); set => Write(value); }
    public int nextUnlockMaxLevel { get => Read<int>(); set => Write(value); }
    public long nextUnlockTime { get => Read<long>(); set => Write(value); }
    public string? vipRate { get => Read<string?>(); set => Write(value); }
}

public class SeasonPassUserInfo(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public int deblocking { get => Read<int>(); set => Write(value); }
    public bool isVIP { get => Read<bool>(); set => Write(value); }
    public LuaList<int>? receiveFreeList { get => Read<LuaList<int>?>(); set => Write(value); }
    /// <summary>
    /// Holds plain numbers, not reward records, so an entry can't be used as an item from
    /// rewardList. Writing here leaves receiveFreeList unchanged.
    /// </summary>
    public LuaList<int>? receiveList { get => Read<LuaList<int>?>(); set => Write(value); }
    public int totalStar { get => Read<int>(); set => Write(value); }
    public int bankBoxCoins { get => Read<int>(); set => Write(value); }
    public int unlockSeasonPass { get => Read<int>(); set => Write(value); }
    public int seasonPassStar { get => Read<int>(); set => Write(value); }
}

public class GetSeasonPrizeInfo(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public int cupId { get => Read<int>(); set => Write(value); }
    public int leagueNum { get => Read<int>(); set => Write(value); }
    /// <summary>
    /// Elements are Commodity, not the RewardListItem used in SeasonActiveInfo.
    /// </summary>
    public LuaList<Commodity>? rewardList { get => Read<LuaList<Commodity>?>(); set => Write(value); }
}

/// <summary>The season pass as the scripts keep it; native code only passes it on.</summary>
public class SeasonPassData(int reference, LuaEnv env) : LuaRecord(reference, env);
