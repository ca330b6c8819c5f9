using System.Text.Json;
using Vellaro.Match3.Managers;
using ZEPHEngine.Lua;

namespace Vellaro.Bench;

/// <summary>`skills [uses] [seed] [--only 108,211] [--rules "mode=43343 level=5"]`: uses every skill and perk this often on random
/// boards, each on two devices: one that plays and one that watches. Every other time the characters wear their other look. Every
/// kind has its own process, several at a time.
/// `--rules all` does so under each of the daily rules, once unless told otherwise.</summary>
internal static class SkillsBench
{
    public const string Client = "skills-client";
    private const string All = "all";
    private const int UsualUses = 50;

    private sealed record Report(string Name, int Uses, int Desyncs, int Stuck, int Leftovers, int Faults, double LongestSeconds, string[] What);

    public static int Run(string[] args)
    {
        var only = args.Numbers("--only");
        string[] rules = [args.Option("--rules") ?? ""];
        var (uses, seed) = (args.Number(0, rules[0] == All ? 1 : UsualUses), args.Number(1));
        Log.ToConsole = false;
        Assets.Open(ContentFolder.Find());
        (string Kind, int Id)[] powers;
        using (new ShownBattle(1, ""))
        {
            powers = PowerTrial.All(ConfigResourceLoader.Instance);
            if (rules[0] == All)
                rules = DailyRules();
        }
        uses *= rules.Length;
        powers = [.. powers.Where(p => only?.Contains(p.Id) != false)];

        var reports = new List<Report>();
        var options = new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) };
        Parallel.ForEach(powers, options, power =>
        {
            var report = Ask(power.Kind, power.Id, uses, seed, string.Join(';', rules));
            lock (reports)
                reports.Add(report);
        });
        foreach (var report in reports.OrderBy(r => r.Name, StringComparer.Ordinal))
        {
            Console.WriteLine($"{report.Name}: {report.LongestSeconds:0.0} s, {report.Desyncs} desyncs, {report.Stuck} stuck, {report.Leftovers} leftovers, {report.Faults} faults");
            foreach (var what in report.What)
                Console.Error.WriteLine($"{report.Name}: {what}\n");
        }
        Console.WriteLine($"uses: {reports.Sum(r => r.Uses)}");
        Console.WriteLine($"desyncs: {reports.Sum(r => r.Desyncs)}");
        Console.WriteLine($"stuck: {reports.Sum(r => r.Stuck)}");
        Console.WriteLine($"leftovers: {reports.Sum(r => r.Leftovers)}");
        Console.WriteLine($"faults: {reports.Sum(r => r.Faults)}");
        Console.WriteLine($"longest-skill-s: {reports.Max(r => r.LongestSeconds):0.0} s");
        return reports.TrueForAll(r => r.Faults == 0 && r.Uses == uses) ? 0 : 1;
    }

    /// <summary>The daily rules as options for a practice battle.</summary>
    private static string[] DailyRules() => ((string)LuaEnvManager.GetInstance()!.Env!.DoString("""
        local rules = {}
        for i, rule in ipairs(require("Game/Config/rule_config")) do
            rules[i] = (rule.id > 500 and rule.id < 600 and "element=" or "mode=") .. rule.id
        end
        return table.concat(rules, ";")
        """)[0]!).Split(';');

    /// <summary>Runs in its own process. Arguments: kind, id, uses, seed, and the rules to use in turn.</summary>
    public static int RunClient(string[] args)
    {
        using var process = new BattleProcess();
        var rules = args[4].Split(';');
        var trials = Enumerable.Range(0, int.Parse(args[2])).Select(i => (Seed: int.Parse(args[3]) * 1000 + i + 1, Rules: rules[i % rules.Length] + (i / rules.Length % 2 == 1 ? " look=1 rivalLook=1" : "")))
            .Select(t => (t.Seed, t.Rules, Trial: PowerTrial.Run(args[0], int.Parse(args[1]), t.Seed, t.Rules))).ToArray();
        Console.WriteLine(JsonSerializer.Serialize(new Report($"{args[0]}-{args[1]}", trials.Length,
            trials.Count(t => t.Trial.IsDesync), trials.Count(t => t.Trial.IsStuck), trials.Count(t => t.Trial.HasLeftovers),
            trials.Count(t => t.Trial.Fault != ""), trials.Max(t => t.Trial.Seconds),
            [.. trials.Where(t => t.Trial.Fault != "").Take(3).Select(t => $"seed {t.Seed} {t.Rules}: {t.Trial.Fault}")])));
        return 0;
    }

    private static Report Ask(string kind, int id, int uses, int seed, string rules)
    {
        using var client = OwnProcess.Start([Client, kind, id, uses, seed, rules]);
        var text = client.StandardOutput.ReadToEnd();
        client.WaitForExit();
        return text.Split('\n').FirstOrDefault(l => l.StartsWith('{')) is { } line
            ? JsonSerializer.Deserialize<Report>(line)!
            : new Report($"{kind}-{id}", 0, 0, 0, 0, 1, 0, [$"the process ended with {client.ExitCode}"]);
    }
}
