namespace Vellaro.Match3.Tools;

/// <summary>The native class of each battle mode. Modes not listed here change the battle only through their scripts.</summary>
public static class ModeElements
{
    private static readonly Dictionary<ModeType, Func<BaseModeElement>> Classes = new()
    {
        [ModeType.PopPopPop] = () => new ModePop(),
        [ModeType.ColorBoom] = () => new ModeColorBoom(),
        [ModeType.SharedEnergy] = () => new ModeShareEnergy(),
        [ModeType.LightningRounds] = () => new ModeLightningRounds(),
        [ModeType.ArcadeSlash] = () => new ModeArcadeSlash(),
        [ModeType.ScoreLadder] = () => new ModeScoreLadder(),
        [ModeType.VerticalMultiple] = () => new ModeVerticalMultiple(),
        [ModeType.BountyHunter] = () => new ModeBountyHunter(),
        [ModeType.LadderColumns] = () => new ModeLadderColumns(),
        [ModeType.Boosted] = () => new ModeBoosted(),
        [ModeType.ButterFlyEffect] = () => new ModeButterflyEffect(),
        [ModeType.RampUp] = () => new ModeRampUp(),
        [ModeType.GreenBest] = () => new ModeGreenBest(),
        [ModeType.LaserMatches] = () => new ModeLaserMatches(),
        [ModeType.ExtraMove] = () => new ModeExtraMove(),
        [ModeType.Bombing] = () => new ModeBombing(),
        [ModeType.CrushDown] = () => new ModeCrushDown(),
        [ModeType.ScoreMarket] = () => new ModeScoreMarket(),
        [ModeType.ColumnMania] = () => new ModeColumnMania(),
        [ModeType.ColorDiamonds] = () => new ModeColorDiamonds(),
        [ModeType.FreelyMove] = () => new ModeFreelyMove(),
        [ModeType.RedDanger] = () => new ModeRedDanger(),
        [ModeType.MovesMultiplier] = () => new ModeMovesMultiplier(),
        [ModeType.MusicalNote] = () => new BaseModeElement(nameof(ModeType.MusicalNote)),
    };

    public static BaseModeElement? Create(int id) => Classes.GetValueOrDefault((ModeType)id)?.Invoke();
}

/// <summary>The class of each special element.</summary>
public static class UnusualElements
{
    private static readonly Dictionary<UnusualType, Func<BaseUnusualElement>> Classes = new()
    {
        [UnusualType.Crown] = () => new UnusualCrown(),
        [UnusualType.Vine] = () => new UnusualVine(),
        [UnusualType.Monster] = () => new UnusualMonster(),
        [UnusualType.Treasure] = () => new UnusualTreasure(),
        [UnusualType.Bean] = () => new UnusualBean(),
        [UnusualType.Crystal] = () => new UnusualCrystal(),
        [UnusualType.DoubleScore] = () => new UnusualDoubleScore(),
        [UnusualType.Rainbow] = () => new UnusualRainbow(),
        [UnusualType.Bullseye] = () => new UnusualBullseye(),
        [UnusualType.Arrow] = () => new UnusualArrow(),
        [UnusualType.ExtraMove] = () => new UnusualExtraMove(),
        [UnusualType.Diamond] = () => new UnusualDiamond(),
        [UnusualType.Butterfly] = () => new UnusualButterfly(),
    };

    public static BaseUnusualElement? Create(UnusualType type) => Classes.GetValueOrDefault(type)?.Invoke();
}
