/*
 * Finds the swaps of neighbouring pieces that would make a match or combine two specials.
 * FindSwaps walks the places column by column and lets SearchFrom try patterns in both directions;
 * pairs go on to SearchEnd, and every hit ends in Record, which keeps one entry per pair of
 * neighbours. The searches work with steps instead of coordinates: `on` leads along the line and
 * `aside` across it, so the same code serves columns and rows. The result is a view of the reused
 * _swaps array and is valid only until the next search.
 */
using System.Runtime.CompilerServices;

namespace Vellaro.Match3.Utilities;

internal sealed partial class BoardNumbers
{
    /// <summary>
    /// Holds the places inside the struct, so recording a swap allocates nothing. Five is the most
    /// that any pattern here records.
    /// </summary>
    [InlineArray(5)]
    public struct Places
    {
        private int _first;
    }

    /// <summary>Moving the piece at `Moved` to `Native` makes the places in `Cells` match.</summary>
    public struct Swap
    {
        public int Moved;
        public int Native;
        public ComboType Type;
        /// <summary>
        /// Only the first `Count` places are valid; the rest may be left from an earlier swap, as
        /// entries are reused without clearing.
        /// </summary>
        public int Count;
        public Places Cells;
    }

    /// <summary>The combo types for lines in one direction, and for the line of five that can cross them.</summary>
    private readonly record struct Grades(ComboType Three, ComboType Four, ComboType Five, ComboType CrossingFive, bool IsColumn);

    /// <summary>
    /// When the pair stands in a column, the five made of side pieces alone lies across it, hence
    /// Line5H.
    /// </summary>
    private static readonly Grades InColumn =
        new(ComboType.Line3V, ComboType.Line4V, ComboType.Line5V, ComboType.Line5H, true);

    private static readonly Grades InRow =
        new(ComboType.Line3H, ComboType.Line4H, ComboType.Line5H, ComboType.Line5V, false);

    /// <summary>
    /// Two entries per cell are enough: a pair belongs to its lower place, which has just two
    /// higher neighbours, at +1 and at +_column.
    /// </summary>
    private readonly Swap[] _swaps;

    /// <summary>The swap number for each pair of neighbours, starting at 1.</summary>
    private readonly int[] _known;
    /// <summary>
    /// Entries in use, and also the last number given out in _known.
    /// </summary>
    private int _swapCount;

    /// <summary>Returns each pair of cells once, in the order found, with the best result that any pattern gives it.</summary>
    public ReadOnlySpan<Swap> FindSwaps(bool onlyFirst = false)
    {
        _swapCount = 0;
        Array.Clear(_known);
        for (var x = 0; x < Width; x++)
            for (int place = Place(x, 0), end = place + Height; place < end; place++)
            {
                if (_cells[place] == 0)
                    continue;
                SearchFrom(place, 1, _column, InColumn);
                SearchFrom(place, _column, 1, InRow);
                // Stops after the first cell that yields anything, so there may be several swaps,
                // and their types may be lower than a full search would find.
                if (onlyFirst && _swapCount > 0)
                    return _swaps.AsSpan(0, _swapCount);
            }
        return _swaps.AsSpan(0, _swapCount);
    }

    /// <summary>Patterns that start at one cell: two pieces that combine, two of a colour side by side, or two with a gap.</summary>
    private void SearchFrom(int a, int on, int aside, in Grades grades)
    {
        var cells = _cells;
        var b = a + on;
        if (_hasPartners && ArePartners(_partners[a], _partners[b]))
            Record(a, b, ComboType.SingleSpecial, [a, b]);
        // Drops the piece bit, which all pieces share and which would make any two match. A piece
        // without a colour gives 0 and so matches nothing.
        var colour = (byte)(cells[a] & ~Piece);
        if ((cells[b] & colour) != 0)
        {
            // The end must hold a piece, because a swap needs something to trade places with.
            if (cells[a - on] != 0)
                SearchEnd(colour, a, b, a - on, -on, aside, grades);
            if (cells[b + on] != 0)
                SearchEnd(colour, a, b, b + on, on, aside, grades);
        }
        // The pair with a gap: `a` and the place after `b` match, and a piece from beside `b`
        // fills the middle. The middle must hold a piece to swap.
        if ((cells[b + on] & colour) == 0 || cells[b] == 0)
            return;
        if ((cells[b - aside] & colour) != 0)
            Record(b - aside, b, grades.Three, [a, b + on, b]);
        if ((cells[b + aside] & colour) != 0)
            Record(b + aside, b, grades.Three, [a, b + on, b]);
    }

    private static bool ArePartners(ItemType a, ItemType b) =>
        a != ItemType.None && b != ItemType.None && DetectUtil.IsMatchTypeMatched(a, b);

    /// <summary>Patterns where a piece moves to the end of a pair, from either side or from further along the line.</summary>
    private void SearchEnd(byte colour, int a, int b, int target, int on, int aside, in Grades grades)
    {
        var cells = _cells;
        var (before, after, far) = (target - aside, target + aside, target + on);
        var (hasBefore, hasAfter, hasFar) = ((cells[before] & colour) != 0, (cells[after] & colour) != 0, (cells[far] & colour) != 0);
        if (!hasBefore && !hasAfter && !hasFar)
            return;
        var (before2, after2) = (before - aside, after + aside);
        var hasArmBefore = hasBefore && (cells[before2] & colour) != 0;
        var hasArmAfter = hasAfter && (cells[after2] & colour) != 0;
        if (hasBefore)
            RecordSide(before, hasArmAfter, after, after2, grades);
        if (hasAfter)
            RecordSide(after, hasArmBefore, before, before2, grades);
        if (!hasFar)
            return;
        // The far piece leaves the line when it moves, so the line can't grow past the target.
        // Only the side pieces can add to it: two on each side make a five without the pair, two
        // on one side an L, and one on each side a T.
        if (hasArmBefore && hasArmAfter)
            Record(far, target, grades.CrossingFive, [target, before, before2, after, after2]);
        else if (hasArmBefore)
            Record(far, target, ComboType.Bomb5L, [target, a, b, before, before2]);
        else if (hasArmAfter)
            Record(far, target, ComboType.Bomb5L, [target, a, b, after, after2]);
        else if (hasBefore && hasAfter)
            Record(far, target, ComboType.Bomb5T, [target, a, b, before, after]);
        else
            Record(far, target, grades.Three, [a, b, target]);

        // The mover comes from one side, so the far places and the other side's arm can still
        // join. The best shape is tried first. In the example above, a piece moving from 64 to 52,
        // with 53 and 54 matching, makes a five from 50 to 54.
        void RecordSide(int mover, bool hasArm, int arm, int arm2, in Grades grades)
        {
            if (hasFar && (_cells[far + on] & colour) != 0)
                Record(mover, target, grades.Five, grades.IsColumn ? [target, a, b, far, far + on] : [a, b, target, far, far + on]);
            else if (hasArm)
                Record(mover, target, ComboType.Bomb5L, grades.IsColumn ? [target, a, b, arm, arm2] : [a, b, target, arm, arm2]);
            else if (hasFar)
                Record(mover, target, grades.Four, grades.IsColumn ? [target, a, b, far] : [a, b, target, far]);
            else
                Record(mover, target, grades.Three, [a, b, target]);
        }
    }

    private void Record(int moved, int native, ComboType type, ReadOnlySpan<int> places)
    {
        var first = Math.Min(moved, native);
        // Each pair has its own slot, found from the lower place and the direction. Places 50 and
        // 51 share slot 100 in either order; 50 and 62 use 101.
        ref var known = ref _known[2 * first + (moved + native - 2 * first == 1 ? 0 : 1)];
        if (known == 0)
        {
            known = ++_swapCount;
            (_swaps[known - 1].Moved, _swaps[known - 1].Native) = (moved, native);
        }
        else if (_swaps[known - 1].Type >= type)
        {
            // On equal types the first find stays, so the result depends on the search order.
            return;
        }
        // A better pattern replaces the type and the places, while Moved and Native stay as first
        // recorded.
        ref var swap = ref _swaps[known - 1];
        (swap.Type, swap.Count) = (type, places.Length);
        places.CopyTo(swap.Cells);
    }
}
