using System.Diagnostics;
using System.Text.Json;
using System.Text.Json.Nodes;
using Vellaro.Server;

namespace Vellaro.Bench;

/// `battles 500 [seed] [--delay 200] [--breaks] [--pairs 8] [--any] [--restarts]`: whole battles between two computer players, each in
/// its own process, from lobby to lobby over the real server. Pairs play in parallel, each with its own server and clock.
/// With `--restarts`, games are closed in the middle of battles and come back. With `--any`, each battle draws its characters, perks,
/// rule and level from all that the tables offer.
internal static class BattlesBench
{
    /// Each pair takes two short-lived processes, which never earn back the cost of the second round of optimisation.
    private static readonly Dictionary<string, string> ShortLived = new()
    {
        ["DOTNET_TieredPGO"] = "0", ["DOTNET_EnableWriteXorExecute"] = "0", ["DOTNET_gcConcurrent"] = "0",
    };

    private sealed record Options(int Battles, int Seed, int Delay, bool Breaks, int Pairs, bool IsAny, bool Restarts);

    private sealed class Result
    {
        public int Played, Desyncs, Hangs, Breaks, Absences, Missed;
        public double Seconds;
        public readonly Dictionary<string, int> Faults = [];
        public readonly int[] Operations = new int[16];
    }

    public static int Run(string[] args)
    {
        var options = Read(args);
        var result = new Result();
        var begun = Stopwatch.GetTimestamp();
        Task.WhenAll(Enumerable.Range(0, options.Pairs).Select(pair => Task.Run(() =>
            PlayPair(options, pair, (options.Battles + options.Pairs - 1 - pair) / options.Pairs, result)))).Wait();
        foreach (var (fault, times) in result.Faults.OrderByDescending(f => f.Value).Take(20))
            Console.Error.WriteLine($"{times} x {fault}\n");
        Console.WriteLine($"battles: {result.Played}");
        Console.WriteLine($"stepped-seconds-per-battle: {result.Seconds / Math.Max(1, result.Played):0} s");
        foreach (var (code, name) in new[] { (2, "moves"), (3, "clicks"), (4, "perks"), (6, "skills"), (9, "time-ups") })
            Console.WriteLine($"{name}: {result.Operations[code]}");
        Console.WriteLine($"breaks: {result.Breaks}");
        Console.WriteLine($"absences: {result.Absences}");
        Console.WriteLine($"missed: {result.Missed}");
        Console.WriteLine($"faults: {result.Faults.Values.Sum()}");
        Console.WriteLine($"desyncs: {result.Desyncs}");
        Console.WriteLine($"hangs: {result.Hangs}");
        Console.WriteLine($"battles-per-second: {result.Played / Stopwatch.GetElapsedTime(begun).TotalSeconds:0.00}");
        return result.Desyncs + result.Hangs == 0 && result.Played == options.Battles ? 0 : 1;
    }

    private static Options Read(string[] args)
    {
        var plain = args.TakeWhile(a => !a.StartsWith("--", StringComparison.Ordinal)).Select(int.Parse).ToArray();
        int Value(string name, int otherwise) => Array.IndexOf(args, name) is >= 0 and var at ? int.Parse(args[at + 1]) : otherwise;
        return new Options(plain.ElementAtOrDefault(0) is > 0 and var n ? n : 500, plain.ElementAtOrDefault(1), Value("--delay", 0),
            args.Contains("--breaks"), Value("--pairs", Environment.ProcessorCount), args.Contains("--any"), args.Contains("--restarts"));
    }

    private static async Task PlayPair(Options options, int pair, int battles, Result result)
    {
        if (battles == 0)
            return;
        var folder = Directory.CreateTempSubdirectory("vellaro-pair-").FullName;
        var clock = new SteppedClock(DateTimeOffset.UnixEpoch.AddYears(60));
        await using (var server = await GameServer.Start(new ServerOptions { Data = folder + "/server", Content = ContentFolder.Find() }, clock))
        using (var time = new PairClock(folder))
        using (var end = new CancellationTokenSource())
        {
            var ticking = Task.Run(() => Tick(clock, time, end.Token));
            var reports = await Task.WhenAll(Enumerable.Range(0, 2).Select(side => Play(options, pair, side, battles, folder, result)));
            await end.CancelAsync();
            await ticking;
            Compare(reports, battles, result);
        }
        Directory.Delete(folder, true);
    }

    /// Keeps the server's time in step with that of its two players.
    private static async Task Tick(SteppedClock clock, PairClock time, CancellationToken end)
    {
        for (var last = 0L; !end.IsCancellationRequested;)
        {
            var now = time.Latest;
            if (now > last)
                clock.Advance(TimeSpan.FromSeconds((now - last) / (double)Time.StepsPerSecond));
            last = Math.Max(now, last);
            await Task.Delay(TimeSpan.FromMilliseconds(1), TimeProvider.System, CancellationToken.None);
        }
    }

    private static async Task<List<BattleReport>> Play(Options options, int pair, int side, int battles, string folder, Result result)
    {
        var seed = options.Seed * 1000 + pair * 2;
        using var client = OwnProcess.Start(
            [PairClient.Name, folder, side, battles, seed + side, seed, options.Delay, options.Breaks, options.IsAny, options.Restarts], ShortLived);
        var reports = new List<BattleReport>();
        while (await client.StandardOutput.ReadLineAsync() is { } line)
            if (line.StartsWith(PairClient.ReportMark, StringComparison.Ordinal))
                reports.Add(JsonSerializer.Deserialize<BattleReport>(line.AsSpan(PairClient.ReportMark.Length))!);
            else if (line.StartsWith(PairClient.FaultMark, StringComparison.Ordinal))
                lock (result)
                {
                    var fault = Shorten(JsonSerializer.Deserialize<string>(line.AsSpan(PairClient.FaultMark.Length))!);
                    result.Faults[fault] = result.Faults.GetValueOrDefault(fault) + 1;
                }
        await client.WaitForExitAsync();
        return reports;
    }

    /// The message and the topmost methods of the game itself.
    private static string Shorten(string fault) => string.Join("\n", fault.Split('\n') is var lines
        ? lines.Take(1).Concat(lines.Where(l => l.Contains("at Vellaro", StringComparison.Ordinal)).Take(2)) : []);

    private static void Compare(List<BattleReport>[] reports, int battles, Result result)
    {
        lock (result)
            for (var i = 0; i < battles; i++)
            {
                var sides = reports.Select(r => r.ElementAtOrDefault(i)).ToArray();
                if (sides is not [{ } a, { } b] || !a.IsOver || !b.IsOver)
                {
                    // Battles left unplayed by a hung client belong to the same hang.
                    result.Hangs++;
                    Console.Error.WriteLine($"battle {i} stands still: {string.Join("\n", sides.Select(s => s?.Stuck ?? "no report"))}");
                    return;
                }
                result.Played++;
                result.Breaks += a.Breaks + b.Breaks;
                result.Absences += a.IsAbsent || b.IsAbsent ? 1 : 0;
                foreach (var code in a.Operations.Concat(b.Operations))
                    result.Operations[code]++;
                result.Seconds += (a.Seconds + b.Seconds) / 2;
                foreach (var side in sides.Where(s => s!.Stuck != ""))
                    Console.Error.WriteLine($"battle {i} stood still for a while: {side!.Stuck}\nsee {Keep(side)}\n");
                // Players who return to the lobby much later than the other find them in a battle against the computer.
                if (Room(a) != Room(b))
                    result.Missed++;
                else if (Difference(a, b) is { } difference)
                {
                    result.Desyncs++;
                    Console.Error.WriteLine(difference);
                }
            }
    }

    private static string? Room(BattleReport report) => JsonNode.Parse(report.Record)?["Start"]?["roomNo"]?.GetValue<string>();

    /// Both boards must match for as long as both were played, and a finished battle must have finished on both.
    private static string? Difference(BattleReport a, BattleReport b)
    {
        var common = Math.Min(a.Hashes.Count, b.Hashes.Count);
        var same = a.Hashes.Zip(b.Hashes).TakeWhile(pair => pair.First == pair.Second).Count();
        var isWhole = !a.IsAbsent && !b.IsAbsent;
        var isSame = same == common && !(a.HasWon && b.HasWon) && (!isWhole || a.Hashes.Count == b.Hashes.Count && (a.Score, a.OtherScore) == (b.OtherScore, b.Score));
        if (isSame)
            return null;
        return $"battle {a.Battle}: the boards part after {same} of {a.Hashes.Count} and {b.Hashes.Count}, scores "
            + $"{a.Score}:{a.OtherScore} and {b.OtherScore}:{b.Score}; see {Keep(a)} and {Keep(b)}";
    }

    /// Saves the battle's record, so that it can be replayed.
    private static string Keep(BattleReport report)
    {
        var file = Path.Combine(Path.GetTempPath(), $"vellaro-battle-{Guid.NewGuid():n}.json");
        File.WriteAllText(file, report.Record);
        return file;
    }
}
