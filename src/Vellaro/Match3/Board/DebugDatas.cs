/*
 * Plain battle settings with defaults and no logic: values for the two sides, User and AI, and for
 * the rules of the battle. Nothing here checks a range or ties one field to another, so readers
 * get exactly what was set.
 */
namespace Vellaro.Match3;

/// <summary>Overrides for experiments; the battle scripts read them.</summary>
public class DebugDatas : DataAsset
{
    public bool IsDebug;
    public bool IsJumpOpenAnim = true;
    public bool IsDebugButtonsOn;
    public int UserCardId = 101;
    public int UserSkinId;
    public int UserPerks1Id = 201;
    public int UserPerks2Id = 202;
    public int UserMaxEnergy = -1;
    public uint AISeed = 10628;
    public int AICardId = 101;
    public int AISkinId;
    public int AIPerks1Id = 201;
    public int AIPerks2Id = 202;
    public int AIMaxEnergy = -1;
    public int AILevel = 1;
    public UnusualType Unusual;
    /// <summary>
    /// Starts as an empty list, so it can be looped over without a null check.
    /// </summary>
    public List<ModeType> Modes = [];
    public short RoundDuration = -1;
    public short Step = 2;
    public short MaxColorCount = 6;
    public short MaxBattleRound = 1;
    public bool IsFirst = true;
}
