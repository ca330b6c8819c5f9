namespace Vellaro.Match3.Utilities;

/// The areas of special pieces that need no effect of their own.
internal static class SpecialAreas
{
    public static readonly Dictionary<ItemType, (WaveKinds Kinds, Func<CellView, IEnumerable<CellView>> Area)> Plain = new()
    {
        [ItemType.Bomb] = (WaveKinds.Bomb, Match3Util.GetBombSquare),
        [ItemType.HRocket] = (WaveKinds.Rocket, Match3Util.GetRowCells),
        [ItemType.VRocket] = (WaveKinds.Rocket, Match3Util.GetColumnCells),
        [ItemType.HVRocket] = (WaveKinds.Rocket, c => Match3Util.GetColumnCells(c).Union(Match3Util.GetRowCells(c))),
        [ItemType.DoubleBomb] = (WaveKinds.Bomb, Match3Util.GetDoubleBombSquare),
        [ItemType.HRocketBomb] = (WaveKinds.Bomb, c => Match3Util.GetBombSquare(c).Union(Match3Util.GetRowCells(c))),
        [ItemType.VRocketBomb] = (WaveKinds.Bomb, c => Match3Util.GetBombSquare(c).Union(Match3Util.GetColumnCells(c))),
        [ItemType.Cross] = (WaveKinds.Cross, Cross),
        [ItemType.DoubleCross] = (WaveKinds.Cross, Match3Util.Get3CrossCells),
        [ItemType.HVRocketCross] = (WaveKinds.Cross, Match3Util.Get3CrossCells),
        [ItemType.BombCross] = (WaveKinds.Cross | WaveKinds.Bomb, c => Match3Util.GetBombSquare(c).Union(Cross(c))),
    };

    /// Areas added to the lightning's own targets.
    public static readonly Dictionary<ItemType, (WaveKinds Kinds, Func<CellView, IEnumerable<CellView>> Area)> WithLightning = new()
    {
        [ItemType.Lightning] = (WaveKinds.Lightning, _ => []),
        [ItemType.HRocketLightning] = (WaveKinds.Lightning, Match3Util.GetRowCells),
        [ItemType.VRocketLightning] = (WaveKinds.Lightning, Match3Util.GetColumnCells),
        [ItemType.BombLightning] = (WaveKinds.Lightning, Match3Util.GetBombSquare),
        [ItemType.LightningCross] = (WaveKinds.Lightning | WaveKinds.Cross, Cross),
    };

    private static List<CellView> Cross(CellView cell) => Match3Util.GetCrossCells(cell, null);
}
