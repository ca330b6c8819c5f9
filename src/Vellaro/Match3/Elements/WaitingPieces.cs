namespace Vellaro.Match3.Tools;

/// What elements and modes have in common: chances, and the exchange of pieces that a fill has made above the board and that have
/// not dropped yet. Each draw is the battle's: both devices make the same ones, also where their outcome decides nothing.
internal static class WaitingPieces
{
    /// One draw for each piece that could still come.
    public static int DrawSuccesses(int missing, int ratio)
    {
        var successes = 0;
        for (; missing > 0; missing--)
            if (IsDrawn(ratio))
                successes++;
        return successes;
    }

    public static bool IsDrawn(int ratio) => RandomTool.Range(0, 10000) <= ratio;

    /// By entry point; each one's first piece lands lowest.
    public static List<BaseUnusualElement.CommonMatchItem> Find(List<CellView> startCells, Predicate<ItemView> isFit)
    {
        var found = new List<BaseUnusualElement.CommonMatchItem>();
        foreach (var start in startCells)
            for (var i = 0; i < start.PrecreateItems?.Count; i++)
                if (isFit(start.PrecreateItems[i]))
                    found.Add(new() { ItemView = start.PrecreateItems[i], CellView = start, Index = i });
        return found;
    }

    /// The new piece drops in place of the old one, from where that waited: neither overtakes its neighbours.
    public static void Replace(BaseUnusualElement.CommonMatchItem old, ItemView made)
    {
        if (made.transform.Alive())
            made.transform.Position = old.ItemView.Position;
        old.CellView.PrecreateItems![old.Index] = made;
        old.ItemView.RemoveItem();
        made.PlayAnim("Idle");
    }
}
