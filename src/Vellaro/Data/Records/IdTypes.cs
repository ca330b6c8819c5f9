namespace Vellaro.Match3.Datas;

// What an item id stands for.

public enum IdType
{
    None, Normal, State, Skin, Blindbox, Card, Perks, SpecialItem, Furniture, Firecount, Spin, SuperSpin, coin, Firetime, Box,
    Stickers, CardSkin, Expression, ProtectCard, MonthlyCard, SpinStar, Medal,
}

public enum BoxType { None, CardsBigBox, CardBlind, StickersBox, PropBox, LegendBox }

public enum FireCountType { None, FiveFire, TenFire }
