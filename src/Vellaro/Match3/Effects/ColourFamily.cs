/*
 * Maps a piece's colour to one effect out of a set. `Of` picks by position, so a family must list
 * six members in the order of Color1 to Color6 as the leader sees them. A colour outside those
 * six, such as Color12, gets the fallback, which is the first constructor argument.
 */
namespace Vellaro.Match3.Effects;

/// <summary>Picks the member of a family of six that fits a piece's colour. The viewer's own side always looks blue and the other
/// side red, so the two colours are swapped on the device that isn't the leader.</summary>
internal sealed class ColourFamily(FXType otherwise, params FXType[] members)
{
    public static readonly ColourFamily Burst = new(FXType.FX_Explode, FXType.FX_Explode_1, FXType.FX_Explode_2, FXType.FX_Explode_3,
        FXType.FX_Explode_4, FXType.FX_Explode_5, FXType.FX_Explode_6);

    /// <summary>
    /// The fallback repeats the first member, so any other colour looks like that one on both
    /// devices.
    /// </summary>
    public static readonly ColourFamily Residue = new(FXType.FX_Explode_Color1, FXType.FX_Explode_Color1, FXType.FX_Explode_Color2,
        FXType.FX_Explode_Color3, FXType.FX_Explode_Color4, FXType.FX_Explode_Color5, FXType.FX_Explode_Color6);

    public static readonly ColourFamily Bomb = new(FXType.FX_Bomb, FXType.FX_Bomb_Blue, FXType.FX_Bomb_Red, FXType.FX_Bomb_Green,
        FXType.FX_Bomb_Yellow, FXType.FX_Bomb_Purple, FXType.FX_Bomb_Orange);

    public static readonly ColourFamily Light = new(FXType.FX_CommonLight_Blue, FXType.FX_CommonLight_Blue, FXType.FX_CommonLight_Red,
        FXType.FX_CommonLight_Green, FXType.FX_CommonLight_Yellow, FXType.FX_CommonLight_Purple, FXType.FX_CommonLight_Orange);

    /// <summary>
    /// There is no neutral effect here: any other colour gives FXType.None.
    /// </summary>
    public static readonly ColourFamily Score = new(FXType.None, FXType.FX_Score_Blue, FXType.FX_Score_Red, FXType.FX_Score_Green,
        FXType.FX_Score_Yellow, FXType.FX_Score_Purple, FXType.FX_Score_Orange);

    public static readonly ColourFamily Flyer = new(FXType.FX_Mushroom_Match_Fly1, FXType.FX_Mushroom_Match_Fly1, FXType.FX_Mushroom_Match_Fly2,
        FXType.FX_Mushroom_Match_Fly3, FXType.FX_Mushroom_Match_Fly4, FXType.FX_Mushroom_Match_Fly5, FXType.FX_Mushroom_Match_Fly6);

    public static readonly ColourFamily Line = new(FXType.None, FXType.FX_Mode424_Line_Blue, FXType.FX_Mode424_Line_Red, FXType.FX_Mode424_Line_Green,
        FXType.FX_Mode424_Line_Yellow, FXType.FX_Mode424_Line_Purple, FXType.FX_Mode424_Line_Orange);

    /// <summary>
    /// Color1 takes member 0 on the leader's device and member 1 on the other, so
    /// `Score.Of(ColorType.Color1, false)` is FX_Score_Red. Color3 to Color6 look the same on both.
    /// </summary>
    public FXType Of(ColorType color, bool isLeader) => color switch
    {
        ColorType.Color1 => members[isLeader ? 0 : 1],
        ColorType.Color2 => members[isLeader ? 1 : 0],
        ColorType.Color3 => members[2],
        ColorType.Color4 => members[3],
        ColorType.Color5 => members[4],
        ColorType.Color6 => members[5],
        _ => otherwise,
    };
}
