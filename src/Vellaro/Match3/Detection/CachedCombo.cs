/*
 * Lends out combos and cell lists from two growing pools, so that repeated searches needn't
 * allocate. Call Reset before a new search: it takes everything back, so combos and lists handed
 * out earlier must no longer be in use.
 */
namespace Vellaro.Match3.Utilities;

/// <summary>The results of one search for swaps, with the records and lists they use. Everything is reused.</summary>
public class CachedCombo
{
    private readonly int COMBO_CAPACITY;
    private readonly int MAX_COMBO_CELL_COUNT;

    public List<Combo> ResCombos = [];
    public List<Combo> CachedCombos = [];
    public List<List<CellView>> CachedLists = [];
    public int CachedListIndex;
    public int CachedComboIndex;

    public CachedCombo(int comboCapacity, int maxComboCellCount)
    {
        (COMBO_CAPACITY, MAX_COMBO_CELL_COUNT) = (comboCapacity, maxComboCellCount);
        // Needs the capacity set above, which must be at least 1, or the pools stay empty and the
        // getters fail.
        Grow(CachedCombos, () => new Combo());
        Grow(CachedLists, () => new List<CellView>(MAX_COMBO_CELL_COUNT));
    }

    public void Reset()
    {
        (CachedListIndex, CachedComboIndex) = (0, 0);
        ResCombos.Clear();
        // Clears unused entries too, so no old cells stay referenced.
        CachedCombos.ForEach(c => c.ResetObject());
        CachedLists.ForEach(l => l.Clear());
    }

    public List<CellView> GetCachedCellList()
    {
        // With a capacity of 20, the 21st request adds another 20. Lists already lent out stay
        // valid.
        if (CachedListIndex == CachedLists.Count)
            Grow(CachedLists, () => new List<CellView>(MAX_COMBO_CELL_COUNT));
        var list = CachedLists[CachedListIndex++];
        list.Clear();
        return list;
    }

    public Combo GetCachedCombo()
    {
        if (CachedComboIndex == CachedCombos.Count)
            Grow(CachedCombos, () => new Combo());
        var combo = CachedCombos[CachedComboIndex++];
        combo.ResetObject();
        return combo;
    }

    private void Grow<T>(List<T> list, Func<T> make)
    {
        for (var i = 0; i < COMBO_CAPACITY; i++)
            list.Add(make());
    }
}
