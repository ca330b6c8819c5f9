/*
 * Checks the board search in two ways and returns 0 only if both find no fault. Detection times
 * DetectUtil on random boards laid into a headless battle, then compares its matches and swaps
 * with those of PlainCheck. Games plays each seed twice, the second time with the record of the
 * first, and compares the board hashes of both. The random boards come from Draw, which can clear
 * them of standing matches through Settle.
 */
using Vellaro.Match3;
using Vellaro.Match3.Utilities;
using Vellaro.Tools;

namespace Vellaro.Bench;

/// <summary>`board [--boards N] [--games N] [--moves N]`: how fast matches and swaps are found, whether they are right, and whether
/// two devices that play the same battle hold the same board after every move.</summary>
internal static class BoardBench
{
    private const int Size = 7;
    private const int Colours = 5;
    /// <summary>
    /// Both the number of layouts drawn and the number of searches in one round of Measure, which
    /// divides by it.
    /// </summary>
    private const int Timed = 2000;
    private const int Rounds = 100;

    public static int Run(string[] args)
    {
        Quiet();
        var boards = args.Option("--boards", 100_000);
        var (games, moves) = (args.Option("--games", 200), args.Option("--moves", 200));
        var isRight = Detection(boards);
        // Games stands first in the condition, so it runs and prints its figures even when
        // Detection found differences.
        return Games(games, moves) && isRight ? 0 : 1;
    }

    private static bool Detection(int boards)
    {
        using var battle = new HeadlessBattle(1, true, level: "Level_1");
        battle.RunTo("CheckInputState");
        // The fixed seed gives the same boards in each run, so that a difference can be found
        // again.
        var random = new Random(4711);

        var layouts = Enumerable.Range(0, Timed).Select(_ => Draw(random, false, false)).ToArray();
        Print("standing-us", Measure(battle, layouts, () => DetectUtil.CheckMatch()), "us");
        var settled = Enumerable.Range(0, Timed).Select(_ => Draw(random, false, true)).ToArray();
        Print("swaps-us", Measure(battle, settled, () => DetectUtil.DetectPossibleSwaps()), "us");
        Print("allocated-bytes", Allocated(battle, settled), "bytes");

        var differences = 0;
        for (var i = 0; i < boards; i++)
        {
            // Four kinds take turns: for i = 0 a full board, 1 a full settled one, 2 one with
            // holes, 3 a settled one with holes.
            var isSettled = i % 2 == 1;
            var colours = Draw(random, i % 4 >= 2, isSettled);
            battle.Lay(colours);
            // Compares the cells that match, not how they are grouped: a cell in two matches
            // counts once. SwapsAgree reads the board laid just above, so Lay has to come first.
            if (!PlainCheck.Matched(colours).SetEquals(DetectUtil.CheckMatch()!.SelectMany(m => m.ComboCells).Select(c => (c.X, c.Y)))
                || !SwapsAgree(colours))
                differences++;
        }
        Print("oracle-differences", differences, "boards");
        return differences == 0;
    }

    private static bool SwapsAgree(int[,] colours)
    {
        var expected = PlainCheck.Swaps(colours);
        var found = DetectUtil.DetectPossibleSwaps();
        // The loop below only looks at swaps that were found, so the equal count is what reveals a
        // missing one.
        if (found.Count != expected.Count || DetectUtil.DetectAvailableSwaps() != expected.Count > 0)
            return false;
        foreach (var swap in found)
        {
            var (a, b) = (swap.MovedCell!, swap.NativeCell!);
            // PlainCheck's keys start with the cell nearer the origin. A swap of (3,2) with (2,2)
            // has sums 5 and 4, so its key is (2,2,3,2), whichever cell was moved.
            var key = a.X + a.Y < b.X + b.Y ? (a.X, a.Y, b.X, b.Y) : (b.X, b.Y, a.X, a.Y);
            if (expected.GetValueOrDefault(key) != swap.ComboType)
                return false;
        }
        return true;
    }

    /// <summary>The best of many rounds, so that other work on the machine does not count.</summary>
    private static double Measure(HeadlessBattle battle, int[][,] layouts, Action search)
    {
        var best = double.MaxValue;
        for (var round = 0; round < Rounds; round++)
        {
            var (ticks, from) = (0L, 0L);
            // 200 layouts, searched 10 times each, make the 2000 searches of a round. Laying the
            // board stays outside the timed span.
            foreach (var layout in layouts.AsSpan(0, Timed / 10))
            {
                battle.Lay(layout);
                from = Time.Provider.GetTimestamp();
                for (var i = 0; i < 10; i++)
                    search();
                ticks += Time.Provider.GetTimestamp() - from;
            }
            // Ticks become microseconds per search: 40,000 ticks at 10 million per second are 4000
            // us, or 2 us for each of 2000 searches.
            best = Math.Min(best, ticks * 1e6 / Time.Provider.TimestampFrequency / Timed);
        }
        return best;
    }

    /// <summary>For finding the swaps, and the standing matches of a settled board.</summary>
    private static long Allocated(HeadlessBattle battle, int[][,] settled)
    {
        // A total over all layouts, not a mean, and only of what this thread allocates; laying the
        // board is left out.
        var bytes = 0L;
        foreach (var layout in settled)
        {
            battle.Lay(layout);
            var before = GC.GetAllocatedBytesForCurrentThread();
            DetectUtil.CheckMatch();
            DetectUtil.DetectPossibleSwaps();
            bytes += GC.GetAllocatedBytesForCurrentThread() - before;
        }
        return bytes;
    }

    private static bool Games(int games, int moves)
    {
        var (settled, differences, stuck, steps, seconds) = (0, 0, 0, 0L, 0.0);
        for (var game = 0; game < games; game++)
        {
            var seed = (uint)(1000 + 37 * game);
            var first = PlayedBattle.Play(seed, true, moves);
            var second = PlayedBattle.Play(seed, false, moves, first.Record);
            var (one, other) = (first.Record.Hashes, second.Record.Hashes);
            settled += one.Count;
            // Zip stops at the shorter list, so the surplus is added: 50 hashes against 47, equal
            // as far as they go, count as 3 differences.
            differences += one.Zip(other).Count(h => h.First != h.Second) + Math.Abs(one.Count - other.Count);
            foreach (var battle in new[] { first, second })
            {
                (steps, seconds) = (steps + battle.Steps, seconds + battle.Seconds);
                if (battle.Stuck == "")
                    continue;
                stuck++;
                Console.Error.WriteLine(battle.Stuck);
            }
        }
        Print("compared-boards", settled, "boards");
        Print("hash-differences", differences, "boards");
        Print("stuck-boards", stuck, "games");
        Print("step-us", seconds * 1e6 / Math.Max(1, steps), "us");
        return differences == 0 && stuck == 0;
    }

    /// <summary>
    /// A hole is 0 and has one chance in eight; other cells get one of five colours from Color1 on.
    /// A settled board that still has matches after Settle is thrown away and drawn anew, so the
    /// caller gets none.
    /// </summary>
    private static int[,] Draw(Random random, bool withHoles, bool isSettled)
    {
        while (true)
        {
            var colours = new int[Size, Size];
            for (var x = 0; x < Size; x++)
                for (var y = 0; y < Size; y++)
                    colours[x, y] = withHoles && random.Next(8) == 0 ? 0 : random.Next(Colours) + (int)ColorType.Color1;
            if (!isSettled)
                return colours;
            Settle(colours, random);
            if (PlainCheck.Matched(colours).Count == 0)
                return colours;
        }
    }

    /// <summary>
    /// New colours can form new matches, so the check is repeated, for at most 50 passes; Draw has
    /// to check the result.
    /// </summary>
    private static void Settle(int[,] colours, Random random)
    {
        for (var pass = 0; pass < 50 && PlainCheck.Matched(colours) is { Count: > 0 } matched; pass++)
            foreach (var (x, y) in matched)
                colours[x, y] = random.Next(Colours) + (int)ColorType.Color1;
    }

    private static void Quiet()
    {
        VLDebug.Init(VLLogLevel.None);
        Log.ToConsole = false;
    }

    private static void Print(string name, double value, string unit) =>
        Console.WriteLine(string.Create(System.Globalization.CultureInfo.InvariantCulture, $"{name}: {value:0.###} {unit}"));
}
