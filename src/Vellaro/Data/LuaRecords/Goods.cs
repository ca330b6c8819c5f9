/*
 * Typed Lua records for goods, rewards, purchases and the shop. BaseCommodity supplies count and
 * id to the kinds of goods derived from it, while the reward and prize types declare theirs
 * separately. SpinResult can contain a purchase result, which leads on to the goods and, through
 * UserCommodity, to the player's coins and goods. Properties go through Read and Write of
 * LuaRecord under their own names, so the names must match the Lua keys.
 */
namespace Vellaro.Match3.LuaDatas;

public class BaseCommodity(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public int count { get => Read<int>(); set => Write(value); }
    public int id { get => Read<int>(); set => Write(value); }
}

public class Commodity(int reference, LuaEnv env) : BaseCommodity(reference, env)
{
    public long lockTime { get => Read<long>(); set => Write(value); }
    /// <summary>
    /// Goods inside goods: the items are Commodity again and can have a list of their own. Code
    /// that walks a box has to recurse, and a null list ends a branch.
    /// </summary>
    public LuaList<Commodity>? boxProductList { get => Read<LuaList<Commodity>?>(); set => Write(value); }
}

/// <summary>
/// Derives from BaseCommodity and not from Commodity, so it declares its own lockTime and cannot be
/// passed where a Commodity is expected.
/// </summary>
public class CardCommodity(int reference, LuaEnv env) : BaseCommodity(reference, env)
{
    public long lockTime { get => Read<long>(); set => Write(value); }
    public int skinId { get => Read<int>(); set => Write(value); }
    /// <summary>
    /// A list of skins with their own counts and times, next to the single skinId above; setting
    /// one does not update the other.
    /// </summary>
    public LuaList<SkinEntity>? skins { get => Read<LuaList<SkinEntity>?>(); set => Write(value); }
    public LuaList<int>? param { get => Read<LuaList<int>?>(); set => Write(value); }
}

public class SkinEntity(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public int skinId { get => Read<int>(); set => Write(value); }
    public int count { get => Read<int>(); set => Write(value); }
    public long expireTIme { get => Read<long>(); set => Write(value); }
    public long remainTimes { get => Read<long>(); set => Write(value); }
}

public class StickersCommodity(int reference, LuaEnv env) : BaseCommodity(reference, env)
{
    public int status { get => Read<int>(); set => Write(value); }
}

public class SpinModel(int reference, LuaEnv env) : BaseCommodity(reference, env)
{
    public int spinStar { get => Read<int>(); set => Write(value); }
}

/// <summary>
/// Adds nothing to count and id. It is still a different type from SpinModel, which also has
/// spinStar.
/// </summary>
public class SpinCommodity(int reference, LuaEnv env) : BaseCommodity(reference, env);

/// <summary>
/// Not a BaseCommodity, although it has count and id as well, so code written for goods does not
/// accept it.
/// </summary>
public class SpinResult(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public int indexOne { get => Read<int>(); set => Write(value); }
    public int indexTwo { get => Read<int>(); set => Write(value); }
    public int count { get => Read<int>(); set => Write(value); }
    public int id { get => Read<int>(); set => Write(value); }
    public int spinStar { get => Read<int>(); set => Write(value); }
    /// <summary>
    /// Nullable, so check it before reading the goods of the result.
    /// </summary>
    public SPurchaseCommodityResult? productModel { get => Read<SPurchaseCommodityResult?>(); set => Write(value); }
}

public class UserCommodity(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public long coin { get => Read<long>(); set => Write(value); }
    public LuaList<Commodity>? userProductList { get => Read<LuaList<Commodity>?>(); set => Write(value); }
}

/// <summary>
/// Has two routes to goods: productList directly, and userProduct, which leads to a coin amount and
/// a second list. Both can be null.
/// </summary>
public class SPurchaseCommodityResult(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public bool hasBox { get => Read<bool>(); set => Write(value); }
    public bool hasFire { get => Read<bool>(); set => Write(value); }
    public int index { get => Read<int>(); set => Write(value); }
    public int nextStage { get => Read<int>(); set => Write(value); }
    public CommodityType unReceiveType { get => Read<CommodityType>(); set => Write(value); }
    public long fireTime { get => Read<long>(); set => Write(value); }
    public LuaList<Commodity>? productList { get => Read<LuaList<Commodity>?>(); set => Write(value); }
    public UserCommodity? userProduct { get => Read<UserCommodity?>(); set => Write(value); }
    /// <summary>
    /// An int here but a long in ShopCommodity, so copying from there to here needs a cast that can
    /// lose high digits.
    /// </summary>
    public int cdTime { get => Read<int>(); set => Write(value); }
    public long lastBuyTime { get => Read<long>(); set => Write(value); }
    public string? receiveId { get => Read<string?>(); set => Write(value); }
}

public class SOpenBoxResult(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public LuaList<Commodity>? productList { get => Read<LuaList<Commodity>?>(); set => Write(value); }
}

public class SAddCoinResult(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    /// <summary>
    /// A long like UserCommodity.coin, so amounts pass between the two without a cast.
    /// </summary>
    public long coin { get => Read<long>(); set => Write(value); }
}

public class SGetCommodityResult(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    /// <summary>
    /// A text, unlike the long times elsewhere among these records, so it needs parsing before it
    /// can be compared with them.
    /// </summary>
    public string? updateTime { get => Read<string?>(); set => Write(value); }
    public LuaList<ShopCommodity>? shopProduct { get => Read<LuaList<ShopCommodity>?>(); set => Write(value); }
}

public class ShopCommodity(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public int id { get => Read<int>(); set => Write(value); }
    public int buyCount { get => Read<int>(); set => Write(value); }
    public int limit { get => Read<int>(); set => Write(value); }
    public int money { get => Read<int>(); set => Write(value); }
    public LuaList<Commodity>? productList { get => Read<LuaList<Commodity>?>(); set => Write(value); }
    public string? title { get => Read<string?>(); set => Write(value); }
    /// <summary>
    /// The same enumeration that ShopConfig.e_type returns, so the two compare directly. Here Read
    /// delivers it, while there it is cast from an int.
    /// </summary>
    public ShopCommodityType type { get => Read<ShopCommodityType>(); set => Write(value); }
    public int region { get => Read<int>(); set => Write(value); }
    public CostType costType { get => Read<CostType>(); set => Write(value); }
    public long cdTime { get => Read<long>(); set => Write(value); }
    public long lastBuyTime { get => Read<long>(); set => Write(value); }
    public int giftId { get => Read<int>(); set => Write(value); }
    public string? productId { get => Read<string?>(); set => Write(value); }
    public int unlock { get => Read<int>(); set => Write(value); }
    public int detailId { get => Read<int>(); set => Write(value); }
}

/// <summary>
/// PrizeItem has the same two keys but is unrelated by inheritance, so neither converts to the
/// other.
/// </summary>
public class RewardItem(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public int count { get => Read<int>(); set => Write(value); }
    public int id { get => Read<int>(); set => Write(value); }
}

public class RewardListItem(int reference, LuaEnv env) : RewardItem(reference, env)
{
    public int level { get => Read<int>(); set => Write(value); }
    public int rewardBottom { get => Read<int>(); set => Write(value); }
}

public class PrizeItem(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public int id { get => Read<int>(); set => Write(value); }
    public int count { get => Read<int>(); set => Write(value); }
}

/// <summary>
/// Ties one rank to several prizes, so a reward for a rank is found by comparing rank, not by list
/// position.
/// </summary>
public class RankPrizeItem(int reference, LuaEnv env) : LuaRecord(reference, env)
{
    public int rank { get => Read<int>(); set => Write(value); }
    public LuaList<PrizeItem>? rewardList { get => Read<LuaList<PrizeItem>?>(); set => Write(value); }
}
