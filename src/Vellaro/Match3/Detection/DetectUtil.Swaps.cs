/*
 * Runs a swap search over a copy of the board and hands back combos that name the board's own
 * cells. DetectPossibleSwaps fills the copy, runs one of two searches and lets Back2Combos replace
 * the cells last. When pieces of both sides' colours are present, it searches once for each side
 * and merges the lists. DetectAvailableSwaps fills the copy in the same way but asks only whether
 * a swap exists.
 */
namespace Vellaro.Match3.Utilities;

/// <summary>Finds swaps that would make a match, graded by the result.</summary>
public static partial class DetectUtil
{
    /// <summary>Valid until the search after the next one.</summary>
    public static List<Combo> DetectPossibleSwaps()
    {
        VLDebug.Log(UseNewDetect ? "UseNewDetect:True" : "UseNewDetect:False");
        try
        {
            if (!HasBeans())
            {
                InitFromGrid();
                return Back2Combos(Search())!;
            }
            InitFromGridBean(ColorType.Color1);
            // Refilling the copy for the second search leaves this list usable, since combos hold
            // cells, not colours, and the two searches don't share a result list.
            var combos = Search();
            InitFromGridBean(ColorType.Color2);
            return Back2Combos(CombineResultCombos(combos, Search()))!;
        }
        catch (Exception e)
        {
            // A failure gives an empty list, the same result as a board without swaps.
            VLDebug.LogWarning(e);
            return [];
        }

        static List<Combo> Search() => UseNewDetect ? DetectAllAvailableSwaps() : DetectPossibleSwapsWithGrid();
    }

    public static List<Combo> DetectAllAvailableSwaps()
    {
        var pool = GetCachedCombo();
        foreach (ref readonly var swap in Numbers().FindSwaps())
        {
            // The search names cells by place, the index that `_copies` shares with the numbers.
            var combo = pool.GetCachedCombo();
            (combo.MovedCell, combo.NativeCell, combo.ComboType) = (_copies[swap.Moved], _copies[swap.Native], swap.Type);
            combo.ComboCells = pool.GetCachedCellList();
            for (var i = 0; i < swap.Count; i++)
                combo.ComboCells.Add(_copies[swap.Cells[i]]);
            pool.ResCombos.Add(combo);
        }
        return pool.ResCombos;
    }

    /// <summary>
    /// Adds to combos1 itself and returns it, with null taken as empty. A swap found for both sides
    /// keeps its entry from combos1, whatever type the other has.
    /// </summary>
    public static List<Combo> CombineResultCombos(List<Combo>? combos1, List<Combo>? combos2)
    {
        combos1 ??= [];
        foreach (var combo in combos2 ?? [])
            if (!IsSwapExist(combo.MovedCell!, combo.NativeCell!, combos1))
                combos1.Add(combo);
        return combos1;
    }

    /// <summary>
    /// Changes the combos in place; a null list stays null.
    /// </summary>
    public static List<Combo>? Back2Combos(List<Combo>? combos)
    {
        foreach (var combo in combos ?? [])
        {
            (combo.MovedCell, combo.NativeCell) = (OnBoard(combo.MovedCell!), OnBoard(combo.NativeCell!));
            for (var i = 0; i < combo.ComboCells!.Count; i++)
                combo.ComboCells[i] = OnBoard(combo.ComboCells[i]);
        }
        return combos;
    }

    /// <summary>
    /// Direction doesn't matter: (2,3) to (3,3) is the same swap as (3,3) to (2,3). Of several
    /// entries, the first in the list is returned.
    /// </summary>
    public static Combo? FindExistSwap(CellView a, CellView b, List<Combo> combos) => combos.Find(c =>
        c.MovedCell == a && c.NativeCell == b || c.MovedCell == b && c.NativeCell == a);

    public static bool IsSwapExist(CellView a, CellView b, List<Combo> combos) => FindExistSwap(a, b, combos) != null;

    /// <summary>Whether some swap would make a special piece.</summary>
    public static bool CheckComboSpecial(List<Combo> combos) =>
        combos.Exists(c => c.ComboType is >= ComboType.Line4H and <= ComboType.Line5V);

    /// <summary>Whether the player can move at all.</summary>
    public static bool DetectAvailableSwaps()
    {
        if (!HasBeans())
        {
            InitFromGrid();
            return AnySwap();
        }
        InitFromGridBean(ColorType.Color1);
        if (AnySwap())
            return true;
        InitFromGridBean(ColorType.Color2);
        return AnySwap();
    }

    public static void LogCombos(List<Combo> combos)
    {
        VLDebug.Log("-----------------------Prepare-------------------------");
        foreach (var c in combos)
            VLDebug.Log($"move:({c.MovedCell!.X},{c.MovedCell.Y}) to ({c.NativeCell!.X},{c.NativeCell.Y})----ComboCells:"
                + string.Concat(c.ComboCells!.Select(cell => $"({cell.X},{cell.Y},{cell.MatchItem!.ColorType}) ")));
        VLDebug.Log("-----------------------End-------------------------");
    }

    /// <summary>The area of one colour around a cell.</summary>
    public static void FindMatchedNeighbours(CellView cell, List<CellView> result)
    {
        // `result` is also the record of visited cells, which ends the recursion. Colours are
        // compared step by step, so a Color12 piece can join a Color1 area to a Color2 area.
        foreach (var neighbour in cell.Neighbours)
        {
            if (!IsCellColorMatched(cell, neighbour) || result.Contains(neighbour))
                continue;
            result.Add(neighbour);
            FindMatchedNeighbours(neighbour, result);
        }
    }

    public static void ExchangeItem(ref CellView a, ref CellView b) => (a.MatchItem, b.MatchItem) = (b.MatchItem, a.MatchItem);

    /// <summary>
    /// Reads the board, not the copy, so it can run before the copy is refreshed.
    /// </summary>
    private static bool HasBeans()
    {
        foreach (var (cell, _, _) in _pairs)
            if (cell.MatchItem?.ColorType == ColorType.Color12)
                return true;
        return false;
    }

    /// <summary>
    /// Uses the numbers search whatever UseNewDetect says, and takes no cached combo, so lists
    /// returned earlier stay intact.
    /// </summary>
    private static bool AnySwap() => Numbers().FindSwaps(true).Length > 0;
}
