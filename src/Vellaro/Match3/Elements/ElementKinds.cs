namespace Vellaro.Match3.Tools;

/// The native class of each battle mode. A number that is not here changes the battle in its scripts alone.
public static class ModeElements
{
    private static readonly Dictionary<ModeType, Func<BaseModeElement>> Classes = new()
    {
        [ModeType.BountyHunter] = () => new ModeBountyHunter(),
        [ModeType.LadderColumns] = () => new ModeLadderColumns(),
        [ModeType.ScoreMarket] = () => new ModeScoreMarket(),
        [ModeType.ColumnMania] = () => new ModeColumnMania(),
        [ModeType.MovesMultiplier] = () => new ModeMovesMultiplier(),
        [ModeType.MusicalNote] = () => new BaseModeElement(nameof(ModeType.MusicalNote)),
    };

    public static BaseModeElement? Create(int id) => Classes.GetValueOrDefault((ModeType)id)?.Invoke();
}

/// The class of each special element.
public static class UnusualElements
{
    private static readonly Dictionary<UnusualType, Func<BaseUnusualElement>> Classes = [];

    public static BaseUnusualElement? Create(UnusualType type) => Classes.GetValueOrDefault(type)?.Invoke();
}
