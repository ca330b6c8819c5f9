/*
 * Gives C# typed access to the Lua tables that describe activities. The classes hand a Lua
 * reference and its environment to LuaRecord, and their properties keep no value themselves: a get
 * goes through Read and a set through Write, with the property's own name as the key. Renaming a
 * property therefore changes which entry it reaches. Callers go from RewardActivitysResult through
 * RewardActivityResult to ActivityInfo, whose lists lead to the smaller records below it, while
 * ActivityInfoV2 leads to a shorter form with times and ids only.
 */
namespace Vellaro.Match3.LuaDatas;

/// <summary>
/// The root of the detailed form. Both activityList and the activityInfo of an entry can be null,
/// so check each step before going deeper.
/// </summary>
public class RewardActivitysResult(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public LuaList<RewardActivityResult>? activityList { get => Read<LuaList<RewardActivityResult>?>(); set => Write(value); }
}

/// <summary>
/// Pairs the kind of activity with a time span and its details. The start is called beginTime here
/// but startTime in ActivityInfo, and the two are separate entries in separate tables.
/// </summary>
public class RewardActivityResult(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public ActivityType activityId { get => Read<ActivityType>(); set => Write(value); }
    public long beginTime { get => Read<long>(); set => Write(value); }
    public long endTime { get => Read<long>(); set => Write(value); }
    /// <summary>
    /// When this is null, the kind and the two times above are all that is known of the activity.
    /// </summary>
    public ActivityInfo? activityInfo { get => Read<ActivityInfo?>(); set => Write(value); }
}

/// <summary>
/// The root of the short form. Its items carry no rewards, ranks or prices, so code that needs
/// those has to use ActivityInfo.
/// </summary>
public class ActivityInfoV2(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public LuaList<ActivityInfoListV2>? items { get => Read<LuaList<ActivityInfoListV2>?>(); set => Write(value); }
}

/// <summary>
/// Datas has a class of the same name. Inside this namespace the bare name means this Lua record,
/// which is why SLocalEndInfoResult writes Datas.ActivityInfoListV2 for the other.
/// </summary>
public class ActivityInfoListV2(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public long startTime { get => Read<long>(); set => Write(value); }
    public long endTime { get => Read<long>(); set => Write(value); }
    public long showTime { get => Read<long>(); set => Write(value); }
    public ActivityType aid { get => Read<ActivityType>(); set => Write(value); }
    /// <summary>
    /// A number here but a text in ActivityInfo, so the two ids cannot be compared without
    /// converting one of them.
    /// </summary>
    public long id { get => Read<long>(); set => Write(value); }
}

/// <summary>
/// One record for many kinds of activity, with fields for leagues, card sales, gifts, piggy banks
/// and tournaments side by side. The numbers are not nullable, so unlike the texts and lists they
/// cannot show a missing entry as null.
/// </summary>
public class ActivityInfo(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public long startTime { get => Read<long>(); set => Write(value); }
    public string? id { get => Read<string?>(); set => Write(value); }
    public long endTime { get => Read<long>(); set => Write(value); }
    public string? title { get => Read<string?>(); set => Write(value); }
    public int leagueNum { get => Read<int>(); set => Write(value); }
    public int seasonConfigVersion { get => Read<int>(); set => Write(value); }
    public ActivityNextLeague? nextLeague { get => Read<ActivityNextLeague?>(); set => Write(value); }
    public LuaList<CardSales>? cardSales { get => Read<LuaList<CardSales>?>(); set => Write(value); }
    public int joinCrown { get => Read<int>(); set => Write(value); }
    public int recoverCup { get => Read<int>(); set => Write(value); }
    public int maxLevel { get => Read<int>(); set => Write(value); }
    /// <summary>
    /// The spelling is the key, so it has to change together with the Lua side or not at all.
    /// </summary>
    public int exchangeConis { get => Read<int>(); set => Write(value); }
    public int maxCollectCoins { get => Read<int>(); set => Write(value); }
    public int unlockCoins { get => Read<int>(); set => Write(value); }
    public LuaList<RewardListItem>? rewardList { get => Read<LuaList<RewardListItem>?>(); set => Write(value); }
    /// <summary>
    /// Has the same item type as rewardList but a key of its own, so filling one leaves the other
    /// as it was.
    /// </summary>
    public LuaList<RewardListItem>? rewardFreeList { get => Read<LuaList<RewardListItem>?>(); set => Write(value); }
    public LuaList<int>? modelList { get => Read<LuaList<int>?>(); set => Write(value); }
    public string? rankId { get => Read<string?>(); set => Write(value); }
    public LuaList<ActivityRankItem>? rankList { get => Read<LuaList<ActivityRankItem>?>(); set => Write(value); }
    /// <summary>
    /// Two levels deep: an outer entry is itself a list of prizes, so visiting the prizes takes two
    /// loops. PrizeItem has no rank, unlike RankPrizeItem, so only the position in the outer list
    /// tells the groups apart.
    /// </summary>
    public LuaList<LuaList<PrizeItem>>? rewardRankList { get => Read<LuaList<LuaList<PrizeItem>>?>(); set => Write(value); }
    public int rankNum { get => Read<int>(); set => Write(value); }
    /// <summary>
    /// This and type are bare numbers, whereas the type of CardSales and of PapaTasks is an
    /// enumeration.
    /// </summary>
    public int state { get => Read<int>(); set => Write(value); }
    public int type { get => Read<int>(); set => Write(value); }
    /// <summary>
    /// giftId, buyCount, productId and limit describe one gift directly on the activity. The
    /// entries of giftList have the same four names, but they live in tables of their own, so a
    /// change here does not reach them.
    /// </summary>
    public int giftId { get => Read<int>(); set => Write(value); }
    public int buyCount { get => Read<int>(); set => Write(value); }
    public string? productId { get => Read<string?>(); set => Write(value); }
    public int limit { get => Read<int>(); set => Write(value); }
    public int maxCrown { get => Read<int>(); set => Write(value); }
    public int cupId { get => Read<int>(); set => Write(value); }
    public int winCount { get => Read<int>(); set => Write(value); }
    public int failCount { get => Read<int>(); set => Write(value); }
    public int winsType { get => Read<int>(); set => Write(value); }
    public int receiveStatus { get => Read<int>(); set => Write(value); }
    public int winsId { get => Read<int>(); set => Write(value); }
    public LuaList<GiftList>? giftList { get => Read<LuaList<GiftList>?>(); set => Write(value); }
    public int stage { get => Read<int>(); set => Write(value); }
    public int userBankCoin { get => Read<int>(); set => Write(value); }
    public int userBankLevel { get => Read<int>(); set => Write(value); }
    /// <summary>
    /// The item is the Lua record declared below, not the plain class of the same name in Datas,
    /// because a name from the enclosing namespace wins over an imported one.
    /// </summary>
    public LuaList<PiggyBankConfig>? piggyBankList { get => Read<LuaList<PiggyBankConfig>?>(); set => Write(value); }
    public LuaList<PapaReward>? rewards1 { get => Read<LuaList<PapaReward>?>(); set => Write(value); }
    public LuaList<PapaReward>? rewards2 { get => Read<LuaList<PapaReward>?>(); set => Write(value); }
    public LuaList<int>? themeIds { get => Read<LuaList<int>?>(); set => Write(value); }
    public int climbId { get => Read<int>(); set => Write(value); }
    public LuaList<PapaTasks>? tasks { get => Read<LuaList<PapaTasks>?>(); set => Write(value); }
    public LuaList<TournamentPlayModeConfig>? tournamentList { get => Read<LuaList<TournamentPlayModeConfig>?>(); set => Write(value); }
    public long rankExpireTime { get => Read<long>(); set => Write(value); }
}

/// <summary>
/// Repeats leagueNum and joinCrown from the ActivityInfo that holds it, so reading them one level
/// too high gives the current league's numbers instead of these.
/// </summary>
public class ActivityNextLeague(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public int leagueNum { get => Read<int>(); set => Write(value); }
    public int joinCrown { get => Read<int>(); set => Write(value); }
    public long beginTime { get => Read<long>(); set => Write(value); }
    public long endTime { get => Read<long>(); set => Write(value); }
}

/// <summary>
/// Carries two pairs of ids, goodsId with productId and saleGoodsId with saleProductId. Take both
/// ids from the same pair, as mixing them compiles without complaint.
/// </summary>
public class CardSales(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public int cardId { get => Read<int>(); set => Write(value); }
    public CardSaleType type { get => Read<CardSaleType>(); set => Write(value); }
    public int goodsId { get => Read<int>(); set => Write(value); }
    public string? productId { get => Read<string?>(); set => Write(value); }
    public int saleGoodsId { get => Read<int>(); set => Write(value); }
    public string? saleProductId { get => Read<string?>(); set => Write(value); }
}

public class ActivityRankItem(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public string? uid { get => Read<string?>(); set => Write(value); }
    public string? nickName { get => Read<string?>(); set => Write(value); }
    public string? icon { get => Read<string?>(); set => Write(value); }
    /// <summary>
    /// In the setter, value means the incoming number and not this property, since the implicit
    /// parameter hides the member of the same name.
    /// </summary>
    public int value { get => Read<int>(); set => Write(value); }
}

/// <summary>
/// One gift, despite the name; the list of them is ActivityInfo.giftList.
/// </summary>
public class GiftList(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public int giftId { get => Read<int>(); set => Write(value); }
    public int buyCount { get => Read<int>(); set => Write(value); }
    public string? productId { get => Read<string?>(); set => Write(value); }
    public int limit { get => Read<int>(); set => Write(value); }
    public LuaList<RewardListItem>? rewardList { get => Read<LuaList<RewardListItem>?>(); set => Write(value); }
}

public class PiggyBankConfig(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public int level { get => Read<int>(); set => Write(value); }
    public int maxCoin { get => Read<int>(); set => Write(value); }
    public int starCoin { get => Read<int>(); set => Write(value); }
    public int giftId { get => Read<int>(); set => Write(value); }
}

/// <summary>
/// The item type of both rewards1 and rewards2, and it does not record which of the two lists it
/// came from.
/// </summary>
public class PapaReward(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public int rewardId { get => Read<int>(); set => Write(value); }
    public int integral { get => Read<int>(); set => Write(value); }
    public int count { get => Read<int>(); set => Write(value); }
    public int id { get => Read<int>(); set => Write(value); }
    /// <summary>
    /// A float, so it can carry a fraction that the integers beside it cannot.
    /// </summary>
    public float schedule { get => Read<float>(); set => Write(value); }
}

public class PapaTasks(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public int id { get => Read<int>(); set => Write(value); }
    public int score { get => Read<int>(); set => Write(value); }
    public int param { get => Read<int>(); set => Write(value); }
    /// <summary>
    /// Read straight into the enumeration, so a new kind of task needs a member in TasksType before
    /// code can name it.
    /// </summary>
    public TasksType type { get => Read<TasksType>(); set => Write(value); }
}

/// <summary>
/// An entry of ActivityInfo.tournamentList. It has its own startTime and endTime, separate from
/// those of the activity around it, and a duration as a third number that nothing here checks
/// against them.
/// </summary>
public class TournamentPlayModeConfig(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public int id { get => Read<int>(); set => Write(value); }
    public int type { get => Read<int>(); set => Write(value); }
    public long startTime { get => Read<long>(); set => Write(value); }
    public long endTime { get => Read<long>(); set => Write(value); }
    public int duration { get => Read<int>(); set => Write(value); }
    public int cupLimit { get => Read<int>(); set => Write(value); }
    public LuaList<int>? modeList { get => Read<LuaList<int>?>(); set => Write(value); }
    public int playersNum { get => Read<int>(); set => Write(value); }
    public int minLevel { get => Read<int>(); set => Write(value); }
    public int maxLevel { get => Read<int>(); set => Write(value); }
    public int winReward { get => Read<int>(); set => Write(value); }
    public int onfire { get => Read<int>(); set => Write(value); }
    public int ticket { get => Read<int>(); set => Write(value); }
    public int multiTicket { get => Read<int>(); set => Write(value); }
    /// <summary>
    /// The items are RankPrizeItem, each with a rank and its own list of prizes. The rewardList of
    /// ActivityInfo and of GiftList holds RewardListItem instead, so code for one does not fit the
    /// other.
    /// </summary>
    public LuaList<RankPrizeItem>? rewardList { get => Read<LuaList<RankPrizeItem>?>(); set => Write(value); }
    /// <summary>
    /// Handed over as text; reading its contents is left to the caller.
    /// </summary>
    public string? robotConfig { get => Read<string?>(); set => Write(value); }
}

public class PapaRankData(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public string? uid { get => Read<string?>(); set => Write(value); }
    public int integral { get => Read<int>(); set => Write(value); }
    public string? nickName { get => Read<string?>(); set => Write(value); }
    public string? icon { get => Read<string?>(); set => Write(value); }
    public string? city { get => Read<string?>(); set => Write(value); }
    /// <summary>
    /// May be null, and then icon is the only picture information in this row.
    /// </summary>
    public UserPhotoProfile? avatar { get => Read<UserPhotoProfile?>(); set => Write(value); }
}

/// <summary>
/// A wrapper with a single list, which may itself be null, so check it before looping.
/// </summary>
public class RecevicePapaRankData(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public LuaList<PapaRankData>? friendRank { get => Read<LuaList<PapaRankData>?>(); set => Write(value); }
}

/// <summary>
/// Both id and configId are numbers, while gid and uid are texts. Mixing up the two numbers would
/// compile.
/// </summary>
public class SPapaUserData(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public int configId { get => Read<int>(); set => Write(value); }
    public string? gid { get => Read<string?>(); set => Write(value); }
    public int id { get => Read<int>(); set => Write(value); }
    public int integral { get => Read<int>(); set => Write(value); }
    public int receive { get => Read<int>(); set => Write(value); }
    public long resetTime { get => Read<long>(); set => Write(value); }
    public string? uid { get => Read<string?>(); set => Write(value); }
}
