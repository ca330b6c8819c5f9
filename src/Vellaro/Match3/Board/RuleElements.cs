namespace Vellaro.Match3;

// Rule elements of battle modes, and special elements of the board, by the ids of the battle's start record.

public enum ModeType
{
    None, PopPopPop = 401, ColorBoom, SharedEnergy, QuickDuel, ZeroG, LightningRounds, TripleThreat, ArcadeSlash,
    ScoreLadder, Rounds_3, VerticalMultiple, Rounds_4, BountyHunter, LadderColumns = 415, Boosted, ButterFlyEffect,
    TrickyTriples, RampUp, GreenBest = 421, ColorfulEnergy = 423, LaserMatches, ExtraMove, Bombing, CrushDown = 428,
    ScoreMarket, ColumnMania, ColorDiamonds, SpecialMaker = 433, FreelyMove = 437, RedDanger, SwitchMove,
    MovesMultiplier = 441, MusicalNote = 443,
}

public enum UnusualType
{
    None, Crown = 501, Vine, Monster, Treasure, Bean, Crystal, DoubleScore, Rainbow, Bullseye, Arrow, ExtraMove,
    Diamond, Butterfly,
}
