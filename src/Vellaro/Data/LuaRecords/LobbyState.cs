/*
 * Gives C# code typed access to the Lua tables that describe the lobby: balances, shop offers,
 * sign-in, cards with an expiry and tutorial rewards. A property passes its own name to Read or
 * Write in LuaRecord, which fetches or stores that key at the moment of the call. SInitInfoResult
 * is the root that leads to the other records through nested properties, except AdStageRewardData
 * and SFinishTutorialResult, which stand alone. No property computes or checks a value, so related
 * keys stay in step only if the writer updates them together.
 */
namespace Vellaro.Match3.LuaDatas;

/// <summary>
/// The compiler fills in the key from the property name, so renaming coin to coins would still
/// build but would use the key coins. A nested record works on its own table: setting
/// sign.currentDay changes the sign table, and sign need not be assigned again.
/// </summary>
public class SInitInfoResult(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public bool modeUserStatus { get => Read<bool>(); set => Write(value); }
    public bool modeStatus { get => Read<bool>(); set => Write(value); }
    public int modeLimit { get => Read<int>(); set => Write(value); }
    public long modeUpdateTime { get => Read<long>(); set => Write(value); }
    public LuaList<int>? modeList { get => Read<LuaList<int>?>(); set => Write(value); }
    public int cup { get => Read<int>(); set => Write(value); }
    /// <summary>
    /// Not raised by the setter of cup: with maxCup at 800, writing cup = 900 leaves 800 here until
    /// the new maximum is written too.
    /// </summary>
    public int maxCup { get => Read<int>(); set => Write(value); }
    public int userFire { get => Read<int>(); set => Write(value); }
    /// <summary>
    /// A long here but an int in SFacebookBindResult and SGetDeviceBindingResult; values from those
    /// widen without a cast, the other direction needs one.
    /// </summary>
    public long coin { get => Read<long>(); set => Write(value); }
    public int fireCount { get => Read<int>(); set => Write(value); }
    public long fireTime { get => Read<long>(); set => Write(value); }
    public int subscribeReceiveState { get => Read<int>(); set => Write(value); }
    public int drawLotteryCount { get => Read<int>(); set => Write(value); }
    /// <summary>
    /// Stored, not derived from drawLotteryCount, so code that changes one has to write the other
    /// as well.
    /// </summary>
    public int drawLotteryRemainCount { get => Read<int>(); set => Write(value); }
    public int drawLotteryLuckyCount { get => Read<int>(); set => Write(value); }
    public SPurchaseCommodityResult? product { get => Read<SPurchaseCommodityResult?>(); set => Write(value); }
    public LuaList<CardCommodity>? card { get => Read<LuaList<CardCommodity>?>(); set => Write(value); }
    public LuaList<BaseCommodity>? item { get => Read<LuaList<BaseCommodity>?>(); set => Write(value); }
    public LuaList<SpinCommodity>? spin { get => Read<LuaList<SpinCommodity>?>(); set => Write(value); }
    /// <summary>
    /// Has the same element type as spin, so the compiler can't catch a mix-up of the two. The
    /// spins list further down holds SpinModel and can't stand in for either.
    /// </summary>
    public LuaList<SpinCommodity>? superSpin { get => Read<LuaList<SpinCommodity>?>(); set => Write(value); }
    public UserExpression? userExpression { get => Read<UserExpression?>(); set => Write(value); }
    public MonthlyCard? monthlyCard { get => Read<MonthlyCard?>(); set => Write(value); }
    public ProtectionCard? protectionCard { get => Read<ProtectionCard?>(); set => Write(value); }
    public LuaList<SpinModel>? spins { get => Read<LuaList<SpinModel>?>(); set => Write(value); }
    public LuaList<StickersCommodity>? stickers { get => Read<LuaList<StickersCommodity>?>(); set => Write(value); }
    public BookCompensation? compensation { get => Read<BookCompensation?>(); set => Write(value); }
    public LuaList<string>? receiveStickers { get => Read<LuaList<string>?>(); set => Write(value); }
    /// <summary>
    /// May be null, and so may the day lists inside it; test both levels before walking the
    /// rewards.
    /// </summary>
    public SignInfo? sign { get => Read<SignInfo?>(); set => Write(value); }
    public int freePerksBuyStatus { get => Read<int>(); set => Write(value); }
    public LuaList<CommonRewardItemData>? commonRewardList { get => Read<LuaList<CommonRewardItemData>?>(); set => Write(value); }
    public int stickerLevel { get => Read<int>(); set => Write(value); }
    public bool stickerUnlock { get => Read<bool>(); set => Write(value); }
}

/// <summary>
/// Both lists hold BaseCommodity and are stored separately; adding to the choice list does not
/// check that the entry is also in expressionList.
/// </summary>
public class UserExpression(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public LuaList<BaseCommodity>? expressionList { get => Read<LuaList<BaseCommodity>?>(); set => Write(value); }
    public LuaList<BaseCommodity>? choiceExpressionList { get => Read<LuaList<BaseCommodity>?>(); set => Write(value); }
}

/// <summary>
/// The expiry is a bare number that nothing here compares with a clock, so receiveStatus keeps its
/// value after that time has passed.
/// </summary>
public class MonthlyCard(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public long expireTime { get => Read<long>(); set => Write(value); }
    public int receiveStatus { get => Read<int>(); set => Write(value); }
}

public class ProtectionCard(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public int count { get => Read<int>(); set => Write(value); }
    public int id { get => Read<int>(); set => Write(value); }
    public long expireTime { get => Read<long>(); set => Write(value); }
}

/// <summary>
/// Holds a current goal with its rewards and a previous pair. Code that moves the current pair to
/// the previous one must write the last... keys first, because a setter replaces the old value
/// under its key.
/// </summary>
public class BookCompensation(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public int compensationCount { get => Read<int>(); set => Write(value); }
    public int compensationGoal { get => Read<int>(); set => Write(value); }
    public LuaList<BaseCommodity>? rewardList { get => Read<LuaList<BaseCommodity>?>(); set => Write(value); }
    public int lastCompensationGoal { get => Read<int>(); set => Write(value); }
    public LuaList<BaseCommodity>? lastRewardList { get => Read<LuaList<BaseCommodity>?>(); set => Write(value); }
}

public class CommonRewardItemData(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public LuaList<BaseCommodity>? rewardList { get => Read<LuaList<BaseCommodity>?>(); set => Write(value); }
    public string? title { get => Read<string?>(); set => Write(value); }
    public int claimType { get => Read<int>(); set => Write(value); }
    public int status { get => Read<int>(); set => Write(value); }
    public string? rid { get => Read<string?>(); set => Write(value); }
    /// <summary>
    /// Lua keys are case-sensitive, so the capital R matters: recoverResult would be a different
    /// key.
    /// </summary>
    public SPurchaseCommodityResult? RecoverResult { get => Read<SPurchaseCommodityResult?>(); set => Write(value); }
}

public class SignInfo(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public int currentDay { get => Read<int>(); set => Write(value); }
    public int signCount { get => Read<int>(); set => Write(value); }
    public long signFreshTime { get => Read<long>(); set => Write(value); }
    public LuaList<SignRewardInfo>? daySignList { get => Read<LuaList<SignRewardInfo>?>(); set => Write(value); }
    public LuaList<SignRewardInfo>? monthSignList { get => Read<LuaList<SignRewardInfo>?>(); set => Write(value); }
}

/// <summary>
/// An entry carries its own day, so it can be matched by that number without relying on its
/// position in the list.
/// </summary>
public class SignRewardInfo(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public int day { get => Read<int>(); set => Write(value); }
    public int status { get => Read<int>(); set => Write(value); }
    public LuaList<BaseCommodity>? rewardList { get => Read<LuaList<BaseCommodity>?>(); set => Write(value); }
}

public class AdStageRewardData(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public int claimIndex { get => Read<int>(); set => Write(value); }
    public long lockTime { get => Read<long>(); set => Write(value); }
    public long cdTime { get => Read<long>(); set => Write(value); }
    /// <summary>
    /// The key is reward, while the sibling records use rewardList; scripts have to fill the one
    /// named here.
    /// </summary>
    public LuaList<BaseCommodity>? reward { get => Read<LuaList<BaseCommodity>?>(); set => Write(value); }
    public int type { get => Read<int>(); set => Write(value); }
}

public class SFinishTutorialResult(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public int rewardCup { get => Read<int>(); set => Write(value); }
    public int rewardCoin { get => Read<int>(); set => Write(value); }
    public int cup { get => Read<int>(); set => Write(value); }
    public long coin { get => Read<long>(); set => Write(value); }
    public int maxCup { get => Read<int>(); set => Write(value); }
    /// <summary>
    /// Text here, although the same key holds a list in the records above, so it can't be
    /// enumerated as commodities without being parsed first.
    /// </summary>
    public string? rewardList { get => Read<string?>(); set => Write(value); }
}
