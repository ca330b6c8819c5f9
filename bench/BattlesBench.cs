using System.Diagnostics;

namespace Vellaro.Bench;

/// <summary>`battles 500 [first] [--delay 200] [--breaks] [--restarts] [--pairs 8] [--any] [--kinds 0,9]`: whole battles between two
/// computer players. With `--any`, each battle draws its characters, perks, rule and level from all that the tables offer; with
/// `--restarts`, games are closed in the middle of battles and return. `battles 1 37` repeats number 37. All battles are played again from
/// what both sides have sent; with `--computer`, battles against the computer are. With `--hosts`, the second player is on another machine
/// of the network.</summary>
internal static class BattlesBench
{
    public static int Run(string[] args)
    {
        if (args.Contains("--computer"))
            return LonelyBattles.Play(args.Number(0, 50), args.Number(1), args.Numbers("--kinds") ?? LonelyBattles.Kinds).Result;
        if (args.Contains("--hosts") && TwoHosts.RunAgain(["battles", .. args]) is { } code)
            return code;
        var begun = Stopwatch.GetTimestamp();
        var run = Read(args, 500, Environment.ProcessorCount) with
        {
            Habits = new()
            {
                Delay = args.Option("--delay", 0), Breaks = args.Contains("--breaks"), IsAny = args.Contains("--any"),
                Restarts = args.Contains("--restarts"), Kinds = args.Numbers("--kinds") ?? [],
            },
        };
        run.Play();
        PrintFaults(run);
        Console.WriteLine($"battles: {run.Played}");
        Console.WriteLine($"stepped-seconds-per-battle: {run.Seconds / Math.Max(1, run.Played):0} s");
        PrintOperations(run);
        Console.WriteLine($"breaks: {run.Lost}");
        Console.WriteLine($"absences: {run.Absences}");
        Console.WriteLine($"missed: {run.Missed}");
        Console.WriteLine($"faults: {run.Faults.Values.Sum(f => f.Count)}");
        Console.WriteLine($"desyncs: {run.Desyncs}");
        Console.WriteLine($"hangs: {run.Hangs}");
        Console.WriteLine($"standstills: {run.Standstills}");
        Console.WriteLine($"replays: {run.Replayed}");
        Console.WriteLine($"replays-that-differ: {run.OtherReplays}");
        Console.WriteLine($"battles-per-second: {run.Played / Stopwatch.GetElapsedTime(begun).TotalSeconds:0.00}");
        return run.Desyncs + run.Hangs + run.Standstills + run.OtherReplays == 0 && run.Played == run.Battles ? 0 : 1;
    }

    internal static PairRun Read(string[] args, int battles, int pairs) => new(args.Number(0, battles), args.Number(1), args.Option("--pairs", pairs));

    internal static void PrintFaults(PairRun run)
    {
        foreach (var (fault, battles) in run.Faults.OrderByDescending(f => f.Value.Count).Take(20))
            Console.Error.WriteLine($"{battles.Count} x in battles {string.Join(", ", battles.Distinct().Take(5))}: {fault}\n");
    }

    internal static void PrintOperations(PairRun run)
    {
        foreach (var (code, name) in new[] { (2, "moves"), (3, "clicks"), (4, "perks"), (6, "skills"), (9, "time-ups") })
            Console.WriteLine($"{name}: {run.Operations[code]}");
    }
}
