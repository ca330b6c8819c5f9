/*
 * Searches a grid of colour numbers for existing lines, for possible matches of four or more, and
 * for cells whose recolouring would make a four possible. The searches describe shapes by a start
 * and a direction (dx, dy), so one description covers rows and columns. Most reads go through
 * GetColor, which gives 0 outside the grid, so shapes may reach over the edge without checks of
 * their own.
 */
namespace Vellaro.Match3.Utilities;

/// <summary>Finds matches in a layout of plain colours, before there are any pieces.</summary>
public static partial class DetectUtil
{
    /// <summary>The third cell of every line of three.</summary>
    public static void DetectShuffleMatch3(int[,] colorDatas, int width, int height, ref List<IntV2> points)
    {
        // Moving the index to the third cell makes the search go on behind the line. A line of
        // four gives one point, a line of six gives two. Columns come before rows, and a cell
        // where lines cross can be added twice.
        for (var x = 0; x < width; x++)
            for (var y = 0; y < height - 2; y++)
                if (Same(x, y, 0, 1))
                    points.Add(new IntV2(x, y += 2));
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width - 2; x++)
                if (Same(x, y, 1, 0))
                    points.Add(new IntV2(x += 2, y));

        bool Same(int x, int y, int dx, int dy) =>
            IsColorSame(colorDatas[x, y], colorDatas[x + dx, y + dy], colorDatas[x + 2 * dx, y + 2 * dy]);
    }

    /// <summary>Cells that take part in a possible match of four or more.</summary>
    public static List<IntV2> DetectShufflePreMatch4(int[,] colorDatas, int width, int height)
    {
        var points = new List<IntV2>(10);
        // Looks at each pair of equal neighbours, in both directions. The pair lies at 0 and 1
        // along the line, so its free ends are at -1 and 2.
        for (var x = 0; x < width; x++)
            for (var y = 0; y < height; y++)
                foreach (var (dx, dy) in ((int, int)[])[(0, 1), (1, 0)])
                    if (IsColorSame(Colour(x, y), Colour(x + dx, y + dy)))
                    {
                        FindFours(x, y, dx, dy, -1, -1);
                        FindFours(x, y, dx, dy, 2, 1);
                    }
        return points;

        int Colour(int x, int y) => GetColor(colorDatas, width, height, x, y);

        // A piece moves to the end of the pair, from either side or from further along; the rest decides how many match.
        void FindFours(int x, int y, int dx, int dy, int end, int on)
        {
            (int Along, int Aside) before = (end, -1), after = (end, 1), far = (end + on, 0), before2 = (end, -2), after2 = (end, 2);
            // `before` moves in. It makes a line of four with `far`, or an L with two cells on the
            // other side.
            Test([before], (far, [far]), (after, [after, after2]));
            Test([after], (far, [far]), (before, [before, before2]));
            // `far` moves in, so it can't lengthen the line; the extra cells must come from the
            // sides.
            Test([far], (far, [before, after]), (before, [before, before2]), (after, [after, after2]));

            void Test((int, int)[] mover, params ((int Along, int Aside) Point, (int, int)[] More)[] cases)
            {
                if (!AllSame(mover))
                    return;
                // Each case that holds adds just its one point, not the whole shape, and
                // Add2Points skips points already listed.
                foreach (var (point, more) in cases)
                    if (AllSame([.. mover, .. more]))
                        Add2Points(points, x + dx * point.Along + dy * point.Aside, y + dy * point.Along + dx * point.Aside);
            }

            bool AllSame((int Along, int Aside)[] cells) => IsColorSame(
            [
                Colour(x, y), Colour(x + dx, y + dy),
                .. cells.Select(c => Colour(x + dx * c.Along + dy * c.Aside, y + dy * c.Along + dx * c.Aside)),
            ]);
        }
    }

    /// <summary>Single cells where a new colour would make a match of four possible.</summary>
    public static List<PreMatch4Point> DetectCreatePossibleMatch4(int[,] colorDatas, int width, int height)
    {
        var found = new List<PreMatch4Point>(20);
        for (var x = 0; x < width; x++)
            for (var y = 0; y < height; y++)
                TryWindow(x, y, 0, 1);
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
                TryWindow(x, y, 1, 0);
        return found;

        // Checks four cells in a line, where the piece for one of the two inner cells still lies
        // beside it. Moving that piece in would complete the four. Windows that reach over the
        // edge contain a 0 and are dropped below.
        void TryWindow(int x, int y, int dx, int dy)
        {
            foreach (var landing in (int[])[1, 2])
                foreach (var side in (int[])[-1, 1])
                {
                    IntV2 At(int k) => new(x + dx * k, y + dy * k);
                    var beside = new IntV2(x + dx * landing + dy * side, y + dy * landing + dx * side);
                    Add2PreMatch4Points(At(landing), landing == 1 ? [At(0), beside, At(2), At(3)] : [At(0), At(1), beside, At(3)]);
                }
        }

        void Add2PreMatch4Points(IntV2 landing, IntV2[] points)
        {
            var colours = Array.ConvertAll(points, p => GetColor(colorDatas, width, height, p));
            var here = GetColor(colorDatas, width, height, landing);
            // Colours below 1 can't take part, which also covers cells outside the grid.
            if (here < 1 || Array.Exists(colours, c => c < 1))
                return;
            // Looks for the one piece that spoils the four. With colours 1, 1, 3, 1 the third is
            // odd, so it becomes the target, with colour 1. Four equal colours have no odd one and
            // add nothing.
            for (var odd = 0; odd < points.Length; odd++)
            {
                int[] others = [.. colours.Where((_, i) => i != odd)];
                if (!IsColorSame(others) || IsColorSame(others[0], colours[odd]) || IsColorSame(others[0], here))
                    continue;
                found.Add(new PreMatch4Point
                {
                    TarPoint = points[odd],
                    TarColor = GetTargetColor(others[0], others[1], others[2]),
                    PrePoints = points,
                });
                // One window position gives one result at most.
                return;
            }
        }
    }

    public static bool HasSameColorCross(int[,] colorDatas, int width, int height, int x, int y, int centerColor) =>
        Is2ColorSame(centerColor, GetColor(colorDatas, width, height, x - 1, y))
        || Is2ColorSame(centerColor, GetColor(colorDatas, width, height, x + 1, y))
        || Is2ColorSame(centerColor, GetColor(colorDatas, width, height, x, y - 1))
        || Is2ColorSame(centerColor, GetColor(colorDatas, width, height, x, y + 1));

    /// <summary>
    /// Returns 0 outside the grid; isSuccess tells that apart from a 0 stored inside it.
    /// </summary>
    public static int GetColor(int[,] colorDatas, int width, int height, int x, int y, out bool isSuccess)
    {
        isSuccess = x >= 0 && x < width && y >= 0 && y < height;
        return isSuccess ? colorDatas[x, y] : 0;
    }

    public static int GetColor(int[,] colorDatas, int width, int height, int x, int y) => GetColor(colorDatas, width, height, x, y, out _);
    public static int GetColor(int[,] colorDatas, int width, int height, IntV2 point) => GetColor(colorDatas, width, height, point.X, point.Y);

    public static void Add2Points(List<IntV2> points, int x, int y)
    {
        if (!points.Exists(p => p.X == x && p.Y == y))
            points.Add(new IntV2(x, y));
    }

    public static void SetPoint(IntV2 point, int x, int y) => (point.X, point.Y) = (x, y);

    /// <summary>Three matching pieces may include some of both sides' colours; the plain colour counts.</summary>
    public static int GetTargetColor(int c1, int c2, int c3)
    {
        const int both = (int)ColorType.Color12;
        return c1 != both ? c1 : c2 != both ? c2 : c3 == both ? (int)ColorType.Color1 : both;
    }
}
