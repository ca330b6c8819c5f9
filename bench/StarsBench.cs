using System.Globalization;
using Vellaro.Server.Battle;
using Vellaro.Server.Content;

namespace Vellaro.Bench;

/// <summary>`stars [battles] [rule...] [--sight 45,90] [--parts 4]`: simulated players earn stars under each daily rule, alone or, if it
/// doesn't work alone, together with the computer. `--sight` is the percentage of good moves that they see; 45 is a casual
/// player. Prints the `par` with which they get their first two stars about as often as without a rule, and how often they get
/// one, two and three with the present one.</summary>
internal static class StarsBench
{
    public const string Client = "stars-client";
    private const string Alone = "SoloMode", Together = "TeamSoloMode";

    /// <summary>All others are compared with battles without a rule.</summary>
    private const int PlainBattles = 4;

    public static int Run(string[] args)
    {
        var parts = args.Option("--parts", 4);
        var clients = Enumerable.Range(0, parts).Select(part => OwnProcess.Start([Client, part, parts, .. args])).ToArray();
        var battles = clients.Select(c => c.StandardOutput.ReadToEndAsync()).ToArray()
            .SelectMany(text => text.Result.Split('\n')).Select(l => l.Split(' ')).Where(l => l[0] == "stars")
            .Select(l => (Kind: l[1], Rule: int.Parse(l[2]), Sight: int.Parse(l[3]), Points: int.Parse(l[4]))).ToArray();
        Array.ForEach(clients, c => c.WaitForExit());

        var tables = new GameTables(ContentFolder.Find());
        foreach (var rule in battles.GroupBy(b => (b.Kind, b.Rule)).OrderBy(g => g.Key))
        {
            var par = rule.Key.Rule == 0 ? 100 : tables.Rows("rule_config").First(row => row.Number("id") == rule.Key.Rule).Number("par");
            var goals = tables.Rows("kind_config").First(row => row.Text("type") == rule.Key.Kind).Numbers("stars");
            var plain = battles.Where(b => (b.Kind, b.Rule) == (rule.Key.Kind, 0)).ToArray();
            var points = rule.Select(b => b.Points).OrderDescending().ToArray();
            var fair = goals.Take(2).Average(goal => (double)points[(int)(Reach(plain, goal) * (points.Length - 1))] / goal);
            Console.WriteLine($"{rule.Key.Kind} {rule.Key.Rule}: {Percent(fair)}, now {par} %; " + string.Join("; ", rule.GroupBy(b => b.Sight).OrderBy(g => g.Key).Select(s =>
                $"sight {s.Key}: {s.Average(b => b.Points):0} points, stars {string.Join(" ", goals.Select(goal => Percent(Reach(s, goal * par / 100))))}")));
        }
        Console.WriteLine($"battles: {battles.Length}");
        return clients.All(c => c.ExitCode == 0) ? 0 : 1;

        static double Reach(IEnumerable<(string, int, int, int Points)> battles, int goal) => battles.Average(b => b.Points >= goal ? 1.0 : 0);
        static string Percent(double share) => string.Create(CultureInfo.InvariantCulture, $"{100 * share:0} %");
    }

    /// <summary>Runs in its own process. Arguments: the part, the number of parts, then the options.</summary>
    public static int RunClient(string[] args)
    {
        var (part, parts, options) = (int.Parse(args[0]), int.Parse(args[1]), args[2..]);
        var (count, wanted) = (options.Number(0, 20), options.TakeWhile(a => a[0] != '-').Skip(1).Select(int.Parse).ToArray());
        using var process = new BattleProcess();
        var (cards, rules) = BattleProcess.ReadTables();
        var courses = rules.Select(Course).Where(c => wanted.Length == 0 || wanted.Contains(c.Rule)).ToArray();
        (string Kind, int, string)[] plain = [(Alone, 0, ""), (Together, 0, "rounds=5")];
        courses = [.. plain.Where(p => courses.Any(c => c.Kind == p.Kind)), .. courses];
        var number = 0;
        foreach (var (kind, rule, words) in courses)
            for (var i = 0; i < count * (rule == 0 ? PlainBattles : 1); i++)
                foreach (var sight in options.Numbers("--sight") ?? [45, 90])
                {
                    if (number++ % parts != part)
                        continue;
                    // Each rule gets the same players.
                    var random = new Random(i);
                    var ((own, energy), (other, otherEnergy)) = (cards[random.Next(cards.Length)], cards[random.Next(cards.Length)]);
                    var report = RivalsBench.Play(sight, 0, random.Next(), $"kind={kind} card={own} energy={energy} rivalCard={other} rivalEnergy={otherEnergy} perks=201,202 "
                        + (kind == Alone ? $"{words} rounds=1 moves={BattleCourse.MovesAlone} seconds=-1" : words));
                    Console.WriteLine($"stars {kind} {rule} {sight} {report.Own + report.Other}");
                }
        return 0;
    }

    /// <summary>From the words for a practice battle, such as "mode=409 rounds=5".</summary>
    private static (string Kind, int Rule, string Words) Course(string words)
    {
        var (name, rule) = (words.Split(' ')[0], int.Parse(words.Split('=', ' ')[1]));
        var holds = new GameTables(ContentFolder.Find()).Rows("rule_config").First(row => row.Number("id") == rule).Text("holds");
        return holds.IndexOfAny(BattleCourse.NeedTwo) < 0 ? (Alone, rule, name) : (Together, rule, words);
    }
}
