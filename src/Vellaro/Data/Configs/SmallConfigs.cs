/*
 * Plain data holders without logic, most with public fields that any code may set, while
 * ModeConfig can be set only inside this assembly. Lists, arrays and texts stay null until
 * something fills them.
 */
namespace Vellaro.Match3.Datas;

// Records that scripts fill for their own screens.

public class SaleCardConfig
{
    public string? productid;
    public int goodId;
    public string? price, saleprice, name;
    public bool isSale;
    public long endTime;
    public string? realproductid;
    public int realgoodId;
}

public class SeasonUnlock
{
    public int id, cup, state;
}

public class SeasonPrizeItem
{
    public int cro;
    public List<BaseCommodity>? prize;
}

/// <summary>A range of cups.</summary>
public class CupConfig
{
    public string? name;
    public int end, id, rwd, start;
    public string? text, crown, cbg, ccp, cnb, ctxt;
}

public class ModeConfig
{
    public int id { get; internal set; }
    public string? icon { get; internal set; }
    public int hour { get; internal set; }
    public int colors { get; internal set; }
    public int round { get; internal set; }
    public int step { get; internal set; }
    public int charge { get; internal set; }
}

public class BookprizeConfig
{
    public int belong, pages;
    public List<Commodity>? pageawd, awards;
    public int complete;
}

/// <summary>
/// LuaDatas has a class of the same name with the same four numbers, kept in a Lua table.
/// </summary>
public class PiggyBankConfig
{
    public int level, maxCoin, starCoin, giftId;
}

public class PrefabConfig
{
    public PrefabConfigData[]? PrefabConfigs;
}

public class PrefabConfigData
{
    public PrefabType PrefabType;
    public string[]? Contents;
}

/// <summary>
/// Members count up from None = 0, so inserting one before Cover shifts the numbers behind it, and
/// Json writes enumerations as numbers.
/// </summary>
public enum PrefabType { None, Item, Cell, Tile, BattleLevel, FX, UI, Cover }
