namespace Vellaro.Match3.Datas;

// What an item id stands for.

public enum IdType
{
    None, Normal, State, Skin, Blindbox, Card, Perks, SpecialItem, Furniture, Firecount, Spin, SuperSpin, coin, Firetime, Box,
    Stickers, CardSkin, Expression, ProtectCard, MonthlyCard, SpinStar, Medal,
}

public enum BoxType { None, CardsBigBox, CardBlind, StickersBox, PropBox, LegendBox }

public enum FireCountType { None, FiveFire, TenFire }

/// <summary>The perks by their item ids.</summary>
public enum PerksType
{
    Hammer = 201,
    Shuffle = 202,
    ExplodeColumn = 203,
    Detonator = 205,
    Teleport = 206,
    GemMaker = 208,
    MiniWand = 209,
    Cleopatra = 210,
    Bomb = 211,
    Lightning = 212,
}
