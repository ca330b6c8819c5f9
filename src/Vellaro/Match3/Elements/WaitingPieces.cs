namespace Vellaro.Match3.Tools;

/// <summary>Shared by elements and modes: random chances, and replacing pieces that were created above the board but haven't dropped
/// yet. All draws use the battle's generator: both devices make the same ones, even where the result has no effect.</summary>
internal static class WaitingPieces
{
    /// <summary>One draw for each piece that could still be added.</summary>
    public static int DrawSuccesses(int missing, int ratio)
    {
        var successes = 0;
        for (; missing > 0; missing--)
            if (IsDrawn(ratio))
                successes++;
        return successes;
    }

    public static bool IsDrawn(int ratio) => RandomTool.Range(0, 10000) <= ratio;

    /// <summary>Ordered by entry point; the first piece at each one lands lowest.</summary>
    public static List<BaseUnusualElement.CommonMatchItem> Find(List<CellView> startCells, Predicate<ItemView> isFit)
    {
        var found = new List<BaseUnusualElement.CommonMatchItem>();
        foreach (var start in startCells)
            for (var i = 0; i < start.PrecreateItems?.Count; i++)
                if (isFit(start.PrecreateItems[i]))
                    found.Add(new() { ItemView = start.PrecreateItems[i], CellView = start, Index = i });
        return found;
    }

    /// <summary>The new piece drops from where the old one waited, so neither overtakes its neighbours.</summary>
    public static void Replace(BaseUnusualElement.CommonMatchItem old, ItemView made)
    {
        if (made.transform.Alive())
            made.transform.Position = old.ItemView.Position;
        old.CellView.PrecreateItems![old.Index] = made;
        old.ItemView.RemoveItem();
        made.PlayAnim("Idle");
    }
}
