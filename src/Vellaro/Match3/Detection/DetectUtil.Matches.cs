/*
 * Turns the straight runs found on a copy of the board into matches that hold the cells of the
 * real board. CheckMatch refreshes the copy and CheckMatchWithGrid goes through its
 * single-coloured areas, where AddMatches makes a match from each lone run and one from all
 * crossing runs. CheckBeanMatch calls CheckMatch twice, with the beans set to one side's colour
 * and then the other's, and combines both results. Its order of steps matters, because it changes
 * the colours of the real pieces in between.
 */
namespace Vellaro.Match3.Utilities;

/// <summary>Finds the matches on the board.</summary>
public static partial class DetectUtil
{
    private const int LongRun = 5;

    /// <summary>The shared empty result for settled boards, replaced if a caller has added to it.</summary>
    private static List<MatchCombo> _noMatch = [];

    /// <summary>Nothing is kept between checks.</summary>
    public static void ReleaseCheckMatch() => _noMatch = [];

    /// <summary>Null when the check failed, an empty list when nothing matches.</summary>
    public static List<MatchCombo>? CheckMatch()
    {
        try
        {
            InitFromGrid();
            return CheckMatchWithGrid();
        }
        catch (Exception e)
        {
            VLDebug.LogError(e);
            return null;
        }
    }

    /// <summary>Checks the copy as it is.</summary>
    public static List<MatchCombo> CheckMatchWithGrid()
    {
        var runs = Numbers().FindRuns();
        // The shared list is only handed out while it is empty, so something a caller added never
        // shows up as a match.
        if (runs.Length == 0)
            return _noMatch.Count == 0 ? _noMatch : _noMatch = [];
        var combos = new List<MatchCombo>();
        // Starts below zero because a lone run keeps area 0; areas are only worked out when there
        // are several runs.
        for (var area = NextArea(runs, -1); area < int.MaxValue; area = NextArea(runs, area))
            AddMatches(combos, runs, area);
        return combos;
    }

    /// <summary>Resolves pieces of both sides' colours: each match decides which colour its pieces take. The moving side comes first,
    /// but a match of only such pieces gives way to a larger one of the other side. Pieces in no match keep both colours.</summary>
    public static List<MatchCombo> CheckBeanMatch(List<ItemView> beans, GridPresenter gridPresenter, bool isMyTurn, bool isLeader)
    {
        // Leader and opponent get the same answer for the same turn: on the leader's turn both
        // compute Color1, as the two flags are equal on either device.
        var (mover, other) = isMyTurn == isLeader ? (ColorType.Color1, ColorType.Color2) : (ColorType.Color2, ColorType.Color1);
        try
        {
            var movers = MatchAs(mover);
            // Recolours all beans again, so `movers` must be complete by now. It holds cells, not
            // colours, and the final colours are only set in Take.
            var others = MatchAs(other);
            // The other side's result is used alone if the mover has no bean match and either has
            // no match at all or the other side has one with beans. Matches without beans don't
            // depend on the bean colour, so they are in that result too.
            if (!movers.Exists(HasBean) && (movers.Count == 0 || others.Exists(HasBean)))
                return Settle(others, other);
            return others.Exists(HasBean) && others.Count > 0 ? Join(movers, others) : Settle(movers, mover);
        }
        finally
        {
            // Only beans without a match are still in the list, since Take removes the others.
            // This also restores the colours when a check fails.
            beans.ForEach(b => b.ColorType = ColorType.Color12);
        }

        List<MatchCombo> MatchAs(ColorType colour)
        {
            beans.ForEach(b => b.ColorType = colour);
            return CheckMatch() ?? throw new InvalidOperationException("The board could not be checked for matches.");
        }

        // Fixes the colour of a matched bean and removes it from the caller's list, which protects
        // it from the reset at the end.
        void Take(CellView cell, ColorType colour)
        {
            if (cell.MatchItem is not { ItemType: ItemType.Bean } bean)
                return;
            bean.ColorType = colour;
            beans.Remove(bean);
        }

        List<MatchCombo> Settle(List<MatchCombo> combos, ColorType colour)
        {
            combos.ForEach(combo => combo.ComboCells.ForEach(c => Take(c, colour)));
            return combos;
        }

        List<MatchCombo> Join(List<MatchCombo> movers, List<MatchCombo> others)
        {
            var plain = movers.FindAll(c => !HasBean(c));
            // The other side's bean matches that are still undecided. Those that share a bean with
            // a mover's match are taken out below, since a bean can have only one colour.
            var open = others.FindAll(HasBean);
            var taken = new List<MatchCombo>();
            foreach (var match in movers.Where(HasBean))
            {
                var isAllBeans = match.ComboCells.TrueForAll(IsBean);
                MatchCombo? larger = null;
                foreach (var bean in match.ComboCells.Where(IsBean))
                {
                    var rivals = open.FindAll(o => o.ComboCells.Contains(bean));
                    open.RemoveAll(rivals.Contains);
                    // A match of beans alone also matches in the other colour, so a rival of
                    // another size is one that has grown. With the mover as Color1, three beans
                    // next to a Color2 piece make three for the mover but four for the other side,
                    // which wins.
                    larger = isAllBeans ? rivals.Find(o => o.ComboCells.Count != match.ComboCells.Count) : null;
                    if (larger != null)
                        break;
                }
                taken.AddRange(larger == null ? Settle([match], mover) : Settle([larger], other));
            }
            // These share no bean with a mover's match, so both sides' matches count.
            taken.AddRange(Settle(open, other));
            // Each cell scores only once.
            plain.RemoveAll(p => taken.Exists(t => p.ComboCells.TrueForAll(t.ComboCells.Contains)));
            return [.. plain, .. taken];
        }

        static bool IsBean(CellView cell) => cell.MatchItem?.ItemType == ItemType.Bean;
        static bool HasBean(MatchCombo combo) => combo.ComboCells.Exists(IsBean);
    }

    /// <summary>
    /// Finds the lowest area above `after`, or int.MaxValue if none is left. This gives the areas
    /// in board order without sorting.
    /// </summary>
    private static int NextArea(ReadOnlySpan<BoardNumbers.Run> runs, int after)
    {
        var next = int.MaxValue;
        foreach (var run in runs)
            if (run.Area > after)
                next = Math.Min(next, run.Area);
        return next;
    }

    /// <summary>A straight run is a match by itself, rows before columns; all crossing runs in one area form a single match.</summary>
    private static void AddMatches(List<MatchCombo> combos, ReadOnlySpan<BoardNumbers.Run> runs, int area)
    {
        // Indexes into `runs` of those that cross another one. They are left out of the single
        // matches below and joined at the end.
        List<int>? crossing = null;
        for (var row = 0; row < runs.Length; row++)
            for (var column = 0; column < runs.Length; column++)
                if (runs[row].Area == area && runs[column].Area == area && !runs[row].IsColumn && runs[column].IsColumn
                    && _numbers.Cross(runs[row], runs[column]))
                {
                    crossing ??= [];
                    AddOnce(crossing, row);
                    AddOnce(crossing, column);
                }
        foreach (var isColumn in (ReadOnlySpan<bool>)[false, true])
            for (var i = 0; i < runs.Length; i++)
                if (runs[i].Area == area && runs[i].IsColumn == isColumn && crossing?.Contains(i) != true)
                    combos.Add(SingleMatch(runs[i]));
        if (crossing != null)
            combos.Add(CrossMatch(runs, crossing));
    }

    private static MatchCombo SingleMatch(in BoardNumbers.Run run)
    {
        var match = new MatchCombo { ColorType = ColourAt(run.Start), ComboCells = new List<CellView>(run.Length) };
        for (var i = 0; i < run.Length; i++)
            match.ComboCells.Add(BoardCell(run.Start + i * run.Step));
        match.MatchType = run.Length switch
        {
            3 => MatchType.Line3,
            4 => run.IsColumn ? MatchType.Line4H : MatchType.Line4V,
            _ => MatchType.Line5,
        };
        return match;
    }

    private static MatchCombo CrossMatch(ReadOnlySpan<BoardNumbers.Run> runs, List<int> crossing)
    {
        var match = new MatchCombo { MatchType = MatchType.TL, ColorType = ColourAt(runs[crossing[0]].Start) };
        CellView? marked = null;
        // A cell shared by two runs is added once, so a row and a column of three give five cells,
        // not six.
        foreach (var index in crossing)
        {
            var run = runs[index];
            // One long run turns the whole shape into Line5 and offers its first cell as the
            // target; with several, the last one counts.
            if (run.Length >= LongRun)
                (match.MatchType, match.TargetCell) = (MatchType.Line5, BoardCell(run.Start));
            for (var i = 0; i < run.Length; i++)
            {
                var place = run.Start + i * run.Step;
                AddOnce(match.ComboCells, BoardCell(place));
                if (marked == null && _copies[place].MatchItem!.WillBeTarget)
                    marked = BoardCell(place);
            }
        }
        // A cell whose piece is marked as target goes before the start of a long run. With
        // neither, the target stays unset.
        match.TargetCell = marked ?? match.TargetCell;
        return match;
    }

    private static ColorType ColourAt(int place) => _copies[place].MatchItem!.ColorType;
    /// <summary>
    /// The search works on copies, but callers need the real cells.
    /// </summary>
    private static CellView BoardCell(int place) => OnBoard(_copies[place]);

    private static void AddOnce<T>(List<T> list, T one)
    {
        if (!list.Contains(one))
            list.Add(one);
    }
}
