namespace Vellaro.Match3.Utilities;

/// <summary>Visual effects for matches, separate from the rules.</summary>
public static class MatchLooks
{
    /// <summary>Pieces that form a special one move together to its cell while they burst.</summary>
    public static void DrawTogether(MatchCombo match, CellView target)
    {
        // In the butterfly mode they fly off by themselves.
        if (SignalBus.OnModeButterflyEffect != null)
            return;
        foreach (var cell in match.ComboCells)
            if (cell != target && cell.MatchItem is { ItemType: ItemType.NormalColor, transform: { Exists: true } piece } item
                && item.CanExplode() && !item.IsExplodeCover())
                piece.MoveTo(target.Position, BurstSeconds).SetEase(Ease.InQuad);
    }

    /// <summary>A burst piece returns to the pool and may fall again at once, so its movement must have ended by then.</summary>
    private static double BurstSeconds =>
        (Match3Controller.Instance?.BattleConfig ?? BattleDatas.Default).ItemExplodeDelay - 1.0 / Time.StepsPerSecond;
}
