namespace Vellaro.Match3;

/// <summary>Kinds of pieces. Those after the plain one do more than match; the doubles and pairs come from merging two of them.</summary>
public enum ItemType
{
    None, NormalColor, Bomb, HRocket, VRocket, Lightning, HVRocket, DoubleBomb, DoubleLightning, HRocketLightning,
    VRocketLightning, HRocketBomb, VRocketBomb, BombLightning, Crown, Treasure, Monster, Bean, Crystal, Arrow, Skull,
    Mushroom, Bomberman, Butterfly, MusicalNote, Conch, Cuttlefish, Puffer, Diamond, Bat, BatNormal, BatBomb, BatHRocket,
    BatVRocket, BatLightning, BatArrow, BatBean, BatMusicalNote, Soccer, ChineseBrush, WhitePiece, FairyBean, Shield,
    Compass, Cross, DoubleCross, HVRocketCross, BombCross, LightningCross, SandClock,
}

/// <summary>Colours of pieces. The first two belong to the two sides; `Any` matches every colour, `Color12` both sides' colours.</summary>
public enum ColorType
{
    None = 0,
    Any = 1,
    Color1 = 2,
    Color2 = 3,
    Color3 = 4,
    Color4 = 5,
    Color5 = 6,
    Color6 = 7,
    Color12 = 23,
}

public enum ItemState
{
    None,
    Normal,
    Drop,
    PreExplode,
    Explode,
}

/// <summary>Covers on a piece or, where the comment says so, on a cell.</summary>
public enum CoverType
{
    None,
    VineRocketH,
    VineRocketV,
    VineBomb,
    VineLightning,
    DoubleScore, // cell
    Rainbow, // cell
    Bullseye, // cell
    ExtraMove, // cell
    BubbleB,
    BubbleR,
    Sonic,
    CatPaw, // cell
    DogBone,
    Dust,
    Potion,
}

/// <summary>Directions on the board. Rows count downward: for cells and drops, Up is the row above (Y - 1). Swipes and the grid's
/// look-up both use the opposite.</summary>
public enum Direction
{
    None,
    Up,
    Down,
    LeftUp,
    Left,
    LeftDown,
    RightUp,
    Right,
    RightDown,
}

public enum CellType
{
    /// <summary>A hole.</summary>
    None,
    Normal,
    Carpet,
    Oil,
    Ceramics,
}

/// <summary>Kinds of possible swaps; a higher one is better.</summary>
public enum ComboType
{
    None,
    Line3H,
    Line3V,
    Square4,
    Line4H,
    Line4V,
    Bomb5T,
    Bomb5L,
    Line5H,
    Line5V,

    /// <summary>Two special pieces side by side.</summary>
    SingleSpecial,
}

/// <summary>Shapes of matches.</summary>
public enum MatchType
{
    None,
    Line3,
    Line4V,
    Line4H,
    Square,
    TL,
    Line5,
}

public enum MatchCountType
{
    None,
    Match3,
    Match4,
    Match5,
}

public enum SkillOrientation
{
    None,
    Horizontal,
    Vertical,
    HV,
}
