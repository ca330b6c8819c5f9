namespace Vellaro.Bench;

/// `fidgets battles N [first] [--pairs 2]`: battles on two devices, with any cast, perks and rule.
internal static class BattleFidgets
{
    public static int Run(string[] args)
    {
        var run = BattlesBench.Read(args, 2000, 2) with { IsAny = true, IsFidgety = true };
        run.Play();
        BattlesBench.PrintFaults(run);
        Console.WriteLine($"battles: {run.Played}");
        BattlesBench.PrintOperations(run);
        Console.WriteLine($"desyncs: {run.Desyncs}");
        Console.WriteLine($"stuck: {run.Hangs + run.Standstills}");
        Console.WriteLine($"holes: {run.Holes}");
        Console.WriteLine($"errors: {run.Faults.Values.Sum(f => f.Count)}");
        if (run.Desyncs + run.Hangs + run.Standstills + run.Holes + run.Faults.Count > 0)
            Console.Error.WriteLine("`fidgets battles 1 NUMBER` repeats a battle.");
        return run.Desyncs + run.Hangs + run.Standstills + run.Holes + run.Faults.Count == 0 && run.Played == run.Battles ? 0 : 1;
    }
}
