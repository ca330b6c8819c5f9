namespace Vellaro.Match3.Utilities;

/// What the eye gets when matches go, besides what the rules do.
public static class MatchLooks
{
    /// The pieces that become a special one run together where it will be, while they burst.
    public static void DrawTogether(MatchCombo match, CellView target)
    {
        // Those of the butterflies' mode fly off by themselves.
        if (SignalBus.OnModeButterflyEffect != null)
            return;
        foreach (var cell in match.ComboCells)
            if (cell != target && cell.MatchItem is { ItemType: ItemType.NormalColor, transform: { Exists: true } piece } item
                && item.CanExplode() && !item.IsExplodeCover())
                piece.MoveTo(target.Position, BurstSeconds).SetEase(Ease.InQuad);
    }

    /// A burst piece returns to the pool and may fall again at once, so it must have stopped by then.
    private static double BurstSeconds =>
        (Match3Controller.Instance?.BattleConfig ?? BattleDatas.Default).ItemExplodeDelay - 1.0 / Time.StepsPerSecond;
}
