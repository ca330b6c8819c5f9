using Vellaro.Match3;

namespace Vellaro.TestKit;

/// <summary>The matching rules, written as plainly as possible: slow, but obviously right. The detectors must agree with them.</summary>
internal static class PlainCheck
{
    /// <summary>Every cell in a straight line of three or more of its colour. 0 means no colour.</summary>
    public static HashSet<(int X, int Y)> Matched(int[,] colours)
    {
        var matched = new HashSet<(int, int)>();
        Each(colours, (x, y) =>
        {
            if (colours[x, y] != 0 && (Reach(colours, x, y, 1, 0) + Reach(colours, x, y, -1, 0) >= 2
                || Reach(colours, x, y, 0, 1) + Reach(colours, x, y, 0, -1) >= 2))
                matched.Add((x, y));
        });
        return matched;
    }

    /// <summary>Every swap of neighbours that lines up three or more, with its best result. Keys hold the upper or left cell
    /// first.</summary>
    public static Dictionary<(int, int, int, int), ComboType> Swaps(int[,] colours)
    {
        var swaps = new Dictionary<(int, int, int, int), ComboType>();
        Each(colours, (x, y) =>
        {
            foreach (var (dx, dy) in ((int, int)[])[(1, 0), (-1, 0), (0, 1), (0, -1)])
            {
                if (Colour(colours, x, y) == 0 || Colour(colours, x + dx, y + dy) == 0)
                    continue;
                var type = Grade(colours, x, y, dx, dy);
                var key = dx + dy > 0 ? (x, y, x + dx, y + dy) : (x + dx, y + dy, x, y);
                if (type != ComboType.None && type > swaps.GetValueOrDefault(key))
                    swaps[key] = type;
            }
        });
        return swaps;
    }

    /// <summary>What the piece at the first place forms once it is in the neighbour's place.</summary>
    private static ComboType Grade(int[,] colours, int x, int y, int dx, int dy)
    {
        var moved = (int[,])colours.Clone();
        (moved[x + dx, y + dy], moved[x, y]) = (colours[x, y], 0);
        var (tx, ty) = (x + dx, y + dy);
        var ahead = Reach(moved, tx, ty, dx, dy);
        var (left, right) = (Reach(moved, tx, ty, dy, dx), Reach(moved, tx, ty, -dy, -dx));
        var (three, four, five) = dx == 0 ? (ComboType.Line3H, ComboType.Line4H, ComboType.Line5H)
            : (ComboType.Line3V, ComboType.Line4V, ComboType.Line5V);
        var threeAhead = dx == 0 ? ComboType.Line3V : ComboType.Line3H;
        if (left >= 2 && right >= 2)
            return five;
        if (ahead >= 2 && (left >= 2 || right >= 2))
            return ComboType.Bomb5L;
        if (ahead >= 2 && left >= 1 && right >= 1)
            return ComboType.Bomb5T;
        if (left + right >= 3)
            return four;
        var across = left + right >= 2 ? three : ComboType.None;
        return ahead >= 2 && threeAhead > across ? threeAhead : across;
    }

    /// <summary>How many cells in a row beyond this one have its colour, up to two: three in a line are already a match.</summary>
    private static int Reach(int[,] colours, int x, int y, int dx, int dy)
    {
        var steps = 0;
        while (steps < 2 && Colour(colours, x + dx * (steps + 1), y + dy * (steps + 1)) == colours[x, y])
            steps++;
        return steps;
    }

    private static int Colour(int[,] colours, int x, int y) =>
        x >= 0 && y >= 0 && x < colours.GetLength(0) && y < colours.GetLength(1) ? colours[x, y] : 0;

    private static void Each(int[,] colours, Action<int, int> visit)
    {
        for (var x = 0; x < colours.GetLength(0); x++)
            for (var y = 0; y < colours.GetLength(1); y++)
                visit(x, y);
    }
}
