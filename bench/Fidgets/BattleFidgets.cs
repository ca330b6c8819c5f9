namespace Vellaro.Bench;

/// <summary>`fidgets battles N [first] [--pairs 2]`: battles on two devices, with any cast, looks, perks and rule, some with
/// gifts. The devices stand still now and then, and some players give up. All battles are played again, as the server would.</summary>
internal static class BattleFidgets
{
    public static int Run(string[] args)
    {
        var run = BattlesBench.Read(args, 2000, 2) with { Habits = new() { IsAny = true, IsFidgety = true } };
        run.Play();
        BattlesBench.PrintFaults(run);
        var (stuck, errors) = (run.Hangs + run.Standstills, run.Faults.Values.Sum(f => f.Count));
        var found = run.Desyncs + stuck + run.Holes + errors + run.OtherReplays;
        Console.WriteLine($"battles: {run.Played}");
        BattlesBench.PrintOperations(run);
        Console.WriteLine($"given-up: {run.Absences}");
        Console.WriteLine($"desyncs: {run.Desyncs}");
        Console.WriteLine($"stuck: {stuck}");
        Console.WriteLine($"holes: {run.Holes}");
        Console.WriteLine($"errors: {errors}");
        Console.WriteLine($"replays-that-differ: {run.OtherReplays}");
        if (found > 0)
            Console.Error.WriteLine("`fidgets battles 1 NUMBER` repeats a battle.");
        return found == 0 && run.Played == run.Battles ? 0 : 1;
    }
}
