namespace Vellaro.Match3.Types;

/// <summary>The rules of battle modes, by their ids in the battle's start record.</summary>
public enum ModeType
{
    None, PopPopPop = 401, ColorBoom, SharedEnergy, QuickDuel, ZeroG, LightningRounds, TripleThreat, ArcadeSlash,
    ScoreLadder, Rounds_3, VerticalMultiple, Rounds_4, BountyHunter, LadderColumns = 415, Boosted, ButterFlyEffect,
    TrickyTriples, RampUp, GreenBest = 421, ColorfulEnergy = 423, LaserMatches, ExtraMove, Bombing, CrushDown = 428,
    ScoreMarket, ColumnMania, ColorDiamonds, SpecialMaker = 433, FreelyMove = 437, RedDanger, SwitchMove,
    MovesMultiplier = 441, MusicalNote = 443,
}
