/*
 * Deals a grid of colours anew, breaks up ready lines and tries again, within limits, when no move
 * is left. ShuffleDatas starts the retry count and calls Shuffle, which counts the colours, deals
 * them cell by cell through Avoid and hands the layout to HandleAfterShuffle. That step exchanges
 * pieces out of ready lines, goes back to Shuffle if there is no move, and then adds or removes
 * chances for four. The two methods call each other, so MaxShuffles and MaxPasses bound the
 * recursion. The counts and positions are fields that each deal fills again, so two shuffles must
 * not overlap.
 */
namespace Vellaro.Match3.Presenters;

/// <summary>Shuffles a layout of colours so that nothing matches right away and a move is possible. Both devices in a battle get the
/// same result from the same input: each choice is drawn from the battle's generator.</summary>
public partial class ItemPresenter
{
    /// <summary>
    /// Passes count from 0 and stop only above this value, so up to five run for one deal.
    /// </summary>
    private const int MaxPasses = 4;
    /// <summary>
    /// Includes the first deal: the 50th layout without a move is kept as it is.
    /// </summary>
    private const int MaxShuffles = 50;
    /// <summary>
    /// Attempts 0 to 9 run, so a pass makes ten at most.
    /// </summary>
    private const int MaxExchanges = 9;
    /// <summary>
    /// Excluded together with both Color1 and Color2, though those two do not exclude each other.
    /// </summary>
    private const int Bean = (int)ColorType.Color12;

    /// <summary>
    /// The other two cells of each line of three through a cell, which may be at either end or in
    /// the middle. Around (3, 3), the first entry stands for (3, 4) and (3, 5).
    /// </summary>
    private static readonly (IntV2 A, IntV2 B)[] LinesThrough =
    [
        (new(0, 1), new(0, 2)), (new(0, 1), new(0, -1)), (new(0, -1), new(0, -2)),
        (new(-1, 0), new(-2, 0)), (new(-1, 0), new(1, 0)), (new(1, 0), new(2, 0)),
    ];

    /// <summary>
    /// The pieces still to be dealt of each colour. Zeros have no entry.
    /// </summary>
    private readonly List<ColorCount> _colorCounts = [];
    private readonly List<PosedColor> _persistColors = [];
    /// <summary>
    /// The colours that cells held before HandleClearMatch4 swapped them, remembered for one pass
    /// so that FindPartner does not bring them back.
    /// </summary>
    private readonly List<PosedColor> _preChangedColors = new(10);
    private List<IntV2> _points2Moved = [];
    private int _shuffles;

    /// <summary>Zeros stay where they are; all other colours are redistributed.</summary>
    public int[,] ShuffleDatas(int[,] itemDatas, int maxColorCount, int width, int height, int shuffleState)
    {
        // Reset here and not in Shuffle, which also runs for the retries: there, the limit would
        // never be reached.
        _shuffles = 0;
        return Shuffle(itemDatas, maxColorCount, width, height, shuffleState);
    }

    /// <summary>
    /// Exchanges change the array in place, but a new deal replaces it, hence the reference. A
    /// shuffleState of 2 removes chances for four, 1 tries to provide one, and other values leave
    /// the layout alone.
    /// </summary>
    public void HandleAfterShuffle(
        ref int[,] newDatas, int width, int height, ShuffleColor shuffleColor, int maxColorCount, ref int afterShuffleCount, int shuffleState)
    {
        if (afterShuffleCount > MaxPasses)
            return;
        LogShuffleDatas(newDatas, "Shuffle后检测");
        _points2Moved.Clear();
        DetectUtil.DetectShuffleMatch3(newDatas, width, height, ref _points2Moved);
        foreach (var point in _points2Moved)
            ExchangeColor(ref newDatas, point, shuffleColor, width, height);
        if (_points2Moved.Count > 0)
            LogShuffleDatas(newDatas, "存在直接3连消除, 解决后");
        // Has to follow the exchanges, since they can take away the last move.
        if (!HasPreMatched(newDatas, width, height, shuffleColor))
        {
            LogShuffleDatas(newDatas, "不存在可移动消除元素");
            // Some layouts allow no move, however often they are shuffled.
            if (++_shuffles < MaxShuffles)
                newDatas = Shuffle(newDatas, maxColorCount, width, height, shuffleState);
            // A nested Shuffle has already run these checks on its own layout, and shuffleColor
            // was made for the previous array, so nothing more may be done with it here.
            return;
        }
        var exchanged = 0;
        _preChangedColors.Clear();
        if (shuffleState == 2)
        {
            HandleClearMatch4(newDatas, width, height, ref exchanged);
            if (exchanged > 0)
            {
                // The swaps may have made a ready line or spoilt the last move, so the layout goes
                // through all the checks again.
                afterShuffleCount++;
                HandleAfterShuffle(ref newDatas, width, height, shuffleColor, maxColorCount, ref afterShuffleCount, shuffleState);
            }
            LogShuffleDatas(newDatas, "不出4连");
        }
        else if (shuffleState == 1)
        {
            HandleContainMatch4(newDatas, width, height, ref exchanged);
            LogShuffleDatas(newDatas, "必出4连");
        }
    }

    /// <summary>Whether a single move makes a match. Two of its tests look at different cells than a player would, but both devices
    /// rely on the results.</summary>
    public bool HasPreMatched(int[,] colorDatas, int width, int height, ShuffleColor shuffleColor)
    {
        for (var x = 0; x < width; x++)
            for (var y = 0; y < height; y++)
                if (Completes(x, y, 0, 1))
                    return true;
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
                if (Completes(x, y, 1, 0))
                    return true;
        return false;

        // Takes the cell as position 0 of a line. If positions 0 and 1 match, a third piece may
        // enter position 2 from either side or from position 3. If 0 and 2 match, position 1 is
        // the gap to fill.
        bool Completes(int x, int y, int dx, int dy)
        {
            if (!Read(1, 0, out var next))
                return false;
            var item = colorDatas[x, y];
            if (DetectUtil.Is2ColorSame(item, next))
                return Read(2, 0, out _) && (Joins(2, -1, next) || Joins(2, 1, next) || Joins(3, 0, next));
            return Read(2, 0, out var far) && DetectUtil.Is2ColorSame(item, far)
                && (Joins(1, -1, far) || Joins(1, 1, far) || (dy == 1 ? Joins(3, 1, far) : Joins(3, 0, next)));

            bool Read(int along, int aside, out int colour)
            {
                // Here along follows the line and aside crosses it. From (2, 3), along 2 and aside
                // -1 lead to (1, 5) in a vertical line and to (4, 2) in a horizontal one.
                colour = shuffleColor.GetColorData(x + dx * along + dy * aside, y + dy * along + dx * aside, out var isRead);
                return isRead;
            }

            bool Joins(int along, int aside, int other) => Read(along, aside, out var colour)
                && DetectUtil.Is2ColorSame(item, colour) && DetectUtil.Is2ColorSame(colour, other);
        }
    }

    /// <summary>Breaks up a line by swapping one of its pieces with one from far enough away. Without a partner nothing changes.</summary>
    public void ExchangeColor(ref int[,] colorDatas, IntV2 point2Moved, ShuffleColor shuffleColor, int width, int height)
    {
        var colour = colorDatas[point2Moved.X, point2Moved.Y];
        var excluded = Add2Exclude(colour, point2Moved, shuffleColor);
        for (var x = 0; x < width; x++)
            for (var y = 0; y < height; y++)
            {
                var there = new IntV2(x, y);
                // Neither colour may complete a line in its new place. Both lists describe the
                // board before the swap, yet still hold after it: cells in one line of three
                // differ by at most 2 in their coordinate sums, so a partner beyond that shares no
                // such line with this cell.
                if (excluded.Contains(colorDatas[x, y]) || IsDistanceInside(point2Moved, there, 2)
                    || Add2Exclude(colorDatas[x, y], there, shuffleColor).Contains(colour))
                    continue;
                Swap(colorDatas, point2Moved, there);
                return;
            }
    }

    /// <summary>The colours that must not go in a place: its own, and those that would make a line there.</summary>
    public List<int> Add2Exclude(int oriColor, IntV2 point2Moved, ShuffleColor shuffleColor)
    {
        List<int> excluded = [oriColor];
        // Keeps a hole from being chosen as the partner of a piece.
        if (oriColor != 0)
            excluded.Add(0);
        Add2ExcludeColors(ref excluded, oriColor);
        foreach (var (a, b) in LinesThrough)
        {
            var one = shuffleColor.GetColorData(point2Moved.X + a.X, point2Moved.Y + a.Y, out var isOneRead);
            var other = shuffleColor.GetColorData(point2Moved.X + b.X, point2Moved.Y + b.Y, out var isOtherRead);
            if (!isOneRead || !isOtherRead || !DetectUtil.Is2ColorSame(one, other))
                continue;
            // The two can match without being equal, so both count. Color1 excludes itself and
            // Bean; a Bean beside it then adds Color2.
            Add2ExcludeColors(ref excluded, one);
            Add2ExcludeColors(ref excluded, other);
        }
        return excluded;
    }

    /// <summary>Excludes a colour together with those that match it.</summary>
    public void Add2ExcludeColors(ref List<int> excludeColor, int targetColor)
    {
        int[] relatives = targetColor switch
        {
            (int)ColorType.Color1 or (int)ColorType.Color2 => [Bean, targetColor],
            Bean => [(int)ColorType.Color1, (int)ColorType.Color2, Bean],
            _ => [targetColor],
        };
        excludeColor.AddRange(relatives.Except(excludeColor).ToArray());
    }

    /// <summary>Compares the sums of the coordinates, so a whole diagonal counts as near.</summary>
    public bool IsDistanceInside(IntV2 sourcePoint, IntV2 targetPoint, int nDistance) =>
        Math.Abs(sourcePoint.X + sourcePoint.Y - (targetPoint.X + targetPoint.Y)) <= nDistance;

    public bool IsPointExist(IntV2[] points, int x, int y) => Array.Exists(points, p => p.X == x && p.Y == y);

    /// <summary>Makes one match of four possible, unless there is one already.</summary>
    public void HandleContainMatch4(int[,] newDatas, int width, int height, ref int recruitCount)
    {
        if (recruitCount > MaxExchanges || DetectUtil.DetectShufflePreMatch4(newDatas, width, height).Count > 0)
            return;
        var candidates = DetectUtil.DetectCreatePossibleMatch4(newDatas, width, height);
        if (candidates.Count == 0)
            return;
        var chosen = candidates[RandomTool.Range(0, candidates.Count)];
        for (var x = 0; x < width; x++)
            for (var y = 0; y < height; y++)
            {
                // Pieces on the PrePoints stay, because the candidate is built on them.
                if (newDatas[x, y] != chosen.TarColor || IsPointExist(chosen.PrePoints, x, y))
                    continue;
                var there = new IntV2(x, y);
                // Tried on the real array. If a line is ready afterwards, the same swap again
                // restores the layout, so a search without success changes nothing.
                Swap(newDatas, there, chosen.TarPoint);
                var ready = new List<IntV2>();
                DetectUtil.DetectShuffleMatch3(newDatas, width, height, ref ready);
                if (ready.Count == 0)
                    return;
                Swap(newDatas, there, chosen.TarPoint);
            }
    }

    /// <summary>Makes matches of four impossible, one cell at a time.</summary>
    public void HandleClearMatch4(int[,] newDatas, int width, int height, ref int recruitCount)
    {
        while (recruitCount <= MaxExchanges && DetectUtil.DetectShufflePreMatch4(newDatas, width, height) is [var point, ..])
        {
            // Counts attempts rather than swaps, so the loop ends even if no partner is ever
            // found.
            recruitCount++;
            if (FindPartner(newDatas, width, height, point) is not { } partner)
                continue;
            // Both entries must be made before the swap, while the cells still hold their old
            // colours.
            _preChangedColors.Add(new PosedColor { Color = newDatas[partner.X, partner.Y], X = partner.X, Y = partner.Y });
            _preChangedColors.Add(new PosedColor { Color = newDatas[point.X, point.Y], X = point.X, Y = point.Y });
            Swap(newDatas, partner, point);
        }
    }

    /// <summary>For scripts to implement.</summary>
    public void LogShuffleDatas(int[,] newDatas, string preStr) { }

    /// <summary>A random one of the remaining colours, all equally likely; 0 when there are none.</summary>
    public int GetRandomColor(List<ColorCount> colorCounts)
    {
        SortByCount(colorCounts);
        // After sorting, used-up colours come last, so the first 0 ends the choice. Counts of 5, 1
        // and 0 leave indices 0 and 1 to draw from.
        var left = colorCounts.FindIndex(c => c.Count == 0);
        if (left < 0)
            left = colorCounts.Count;
        return left == 0 ? 0 : colorCounts[RandomTool.Range(0, left)].Color;
    }

    /// <summary>The colour with the most left, or -1.</summary>
    public int GetMostColor(List<ColorCount> colorCounts, params int[] excludeColors)
    {
        SortByCount(colorCounts);
        // The first colour not excluded has the most left. With four of colour 3 and two of colour
        // 5, excluding 3 gives 5.
        return colorCounts.Find(c => !excludeColors.Contains(c.Color)) is { Count: > 0 } most ? most.Color : -1;
    }

    /// <summary>
    /// The sort is stable, so equal counts keep their order and the same draw picks the same
    /// colour. The sorted copy must be complete before the list is cleared, as the query reads from
    /// that list.
    /// </summary>
    private static void SortByCount(List<ColorCount> counts)
    {
        ColorCount[] sorted = [.. counts.OrderByDescending(c => c.Count)];
        counts.Clear();
        counts.AddRange(sorted);
    }

    private static void Swap(int[,] colours, IntV2 a, IntV2 b) =>
        (colours[a.X, a.Y], colours[b.X, b.Y]) = (colours[b.X, b.Y], colours[a.X, a.Y]);

    /// <summary>
    /// Deals into a new array and only reads the input.
    /// </summary>
    private int[,] Shuffle(int[,] input, int maxColorCount, int width, int height, int shuffleState)
    {
        var dealt = new int[width, height];
        var reader = new ShuffleColor(dealt, width, height);
        CountColours(input, width, height);
        for (var x = 0; x < width; x++)
            for (var y = 0; y < height; y++)
            {
                // CountColours listed the zeros in this same order, so a match is at the front of
                // the list.
                var fixedAt = _persistColors.FindIndex(p => p.X == x && p.Y == y);
                if (fixedAt >= 0)
                    _persistColors.RemoveAt(fixedAt);
                // A zero makes no draw, so holes do not advance the generator.
                var colour = Avoid(reader, x, y, fixedAt >= 0 ? 0 : GetRandomColor(_colorCounts));
                dealt[x, y] = colour;
                // Charges the colour that was dealt, which Avoid may have changed; the one first
                // drawn remains available.
                if (_colorCounts.Find(c => c.Color == colour) is { } count)
                    count.Count--;
            }
        // Dealing is over, so a nested Shuffle may now refill the shared lists.
        var passes = 0;
        HandleAfterShuffle(ref dealt, width, height, reader, maxColorCount, ref passes, shuffleState);
        return dealt;
    }

    private void CountColours(int[,] input, int width, int height)
    {
        _colorCounts.Clear();
        _persistColors.Clear();
        for (var x = 0; x < width; x++)
            for (var y = 0; y < height; y++)
            {
                if (input[x, y] == 0)
                    _persistColors.Add(new PosedColor { X = x, Y = y });
                else if (_colorCounts.Find(c => c.Color == input[x, y]) is { } count)
                    count.Count++;
                else
                    _colorCounts.Add(new ColorCount { Color = input[x, y], Count = 1 });
            }
    }

    /// <summary>Picks another colour if the one drawn would complete a line of three upward or to the left.</summary>
    private int Avoid(ShuffleColor reader, int x, int y, int colour)
    {
        // Looks back only, since cells with a higher x, or a higher y in this column, have not
        // been dealt yet.
        var above = reader.GetColorData(x, y - 1, out var isRead);
        if (isRead && DetectUtil.Is2ColorSame(above, colour))
        {
            above = reader.GetColorData(x, y - 2, out isRead);
            // With no other colour left, the drawn one stays and HandleAfterShuffle has to deal
            // with the line.
            if (isRead && DetectUtil.Is2ColorSame(above, colour))
                colour = Or(GetMostColor(_colorCounts, above), colour);
        }
        var left = reader.GetColorData(x - 1, y, out isRead);
        if (!isRead || !DetectUtil.Is2ColorSame(left, colour))
            return colour;
        left = reader.GetColorData(x - 2, y, out isRead);
        if (!isRead || !DetectUtil.Is2ColorSame(left, colour))
            return colour;
        // Excludes the colour above as well if it differs, so that avoiding the line to the left
        // does not complete one upward. With 5 on the left and 3 above, neither is taken.
        var excluded = above == 0 || DetectUtil.Is2ColorSame(above, left) ? new[] { left } : [left, above];
        return Or(GetMostColor(_colorCounts, excluded), colour);

        static int Or(int found, int otherwise) => found == -1 ? otherwise : found;
    }

    /// <summary>A cell to swap colours with, so that neither gets a neighbour of its new colour or a colour it had before.</summary>
    private IntV2? FindPartner(int[,] colours, int width, int height, IntV2 point)
    {
        var colour = colours[point.X, point.Y];
        for (var x = 0; x < width; x++)
            for (var y = 0; y < height; y++)
            {
                var there = colours[x, y];
                // The history is checked for both cells: if (1, 1) gave away colour 3 in this
                // pass, it cannot get 3 again. The first fit in scan order wins, without a random
                // draw.
                if (there != 0 && !DetectUtil.Is2ColorSame(there, colour)
                    && !DetectUtil.HasSameColorCross(colours, width, height, x, y, colour)
                    && !DetectUtil.HasSameColorCross(colours, width, height, point.X, point.Y, there)
                    && !WasThere(x, y, colour) && !WasThere(point.X, point.Y, there))
                    return new IntV2(x, y);
            }
        return null;

        bool WasThere(int x, int y, int c) => _preChangedColors.Exists(p => p.X == x && p.Y == y && p.Color == c);
    }
}
