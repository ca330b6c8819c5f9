using Vellaro.Match3.Managers;

namespace Vellaro.Bench;

/// <summary>`balance [battles] [seed] [--strength 10] [--only 118,127] [--look 1] [--try "move=80 energy=6"] [--parts 8]`: the computer
/// plays every character against every other, four times each, as one round leaves too much to luck, and each moves first equally
/// often. Fewer battles are spread evenly; with `--only`, each has one of these characters. Prints each character's share of wins;
/// draws count half. With `--try`, one side values swaps in another way (`worths` in `Computer.lua`): each battle is played
/// twice, so that both sides have a turn at it, under any of the day's rules. With `--look 1`, all wear their other looks, which
/// help; with `--try look`, only one side does.</summary>
internal static class BalanceBench
{
    public const string Client = "balance-client";
    private const string Look = "look";
    private const int UsualStrength = 10, UsualRounds = 4;

    private sealed class Standing
    {
        public int Battles;
        public double Wins, Points, Skills;
    }

    public static int Run(string[] args)
    {
        var parts = args.Option("--parts", Environment.ProcessorCount);
        var clients = Enumerable.Range(0, parts).Select(part => OwnProcess.Start([Client, part, parts, .. args])).ToArray();
        var (standings, played, faults, tried) = (new SortedDictionary<int, Standing>(), 0, 0, 0.0);
        Task.WaitAll(Array.ConvertAll(clients, client => Task.Run(() =>
        {
            while (client.StandardOutput.ReadLine() is { } line)
                if (line.StartsWith("duel ", StringComparison.Ordinal))
                    lock (standings)
                    {
                        var n = Array.ConvertAll(line.Split(' ')[1..], int.Parse);
                        played++;
                        Add(n[0], n[2], n[3], n[4]);
                        Add(n[1], n[3], n[2], n[5]);
                        tried += Share(n[2 + n[6]], n[3 - n[6]]);
                    }
                else if (line == "fault")
                    Interlocked.Increment(ref faults);
        })));
        Array.ForEach(clients, client => client.WaitForExit());

        foreach (var (card, s) in standings.OrderByDescending(s => s.Value.Wins / s.Value.Battles))
            Console.WriteLine($"{card}: {100 * s.Wins / s.Battles:0} % of {s.Battles}, {s.Points / s.Battles:0} points, {s.Skills / s.Battles:0.0} skills");
        Console.WriteLine($"battles: {played}");
        Console.WriteLine($"faults: {faults}");
        if (played > 0 && args.Option("--try") != null)
            Console.WriteLine($"tried-win-percent: {100 * tried / played:0.0} %");
        else if (played > 0)
        {
            Console.WriteLine($"highest-win-percent: {standings.Values.Max(s => 100 * s.Wins / s.Battles):0.0} %");
            Console.WriteLine($"lowest-win-percent: {standings.Values.Min(s => 100 * s.Wins / s.Battles):0.0} %");
        }
        return played > 0 && faults == 0 && clients.All(c => c.ExitCode == 0) ? 0 : 1;

        void Add(int card, int own, int other, int skills)
        {
            if (!standings.TryGetValue(card, out var s))
                standings[card] = s = new Standing();
            s.Battles++;
            s.Wins += Share(own, other);
            (s.Points, s.Skills) = (s.Points + own, s.Skills + skills);
        }

        static double Share(int own, int other) => own > other ? 1 : own == other ? 0.5 : 0;
    }

    /// <summary>Runs in its own process. Arguments: the part, the number of parts, then the options.</summary>
    public static int RunClient(string[] args)
    {
        var (part, parts, options) = (int.Parse(args[0]), int.Parse(args[1]), args[2..]);
        var strength = options.Option("--strength", UsualStrength);
        var (only, tried, look) = (options.Numbers("--only"), options.Option("--try"), options.Option("--look", 0));
        using var process = new BattleProcess();
        var (cards, rules) = BattleProcess.ReadTables();
        var pairs = Pairs(cards.Length).Where(p => only == null || only.Contains(cards[p.First].Id) || only.Contains(cards[p.Other].Id)).ToArray();
        var (battles, seed) = (options.Number(0, UsualRounds * pairs.Length), options.Number(1));
        for (var i = part; i < battles; i += parts)
        {
            var (battle, side) = tried == null ? (i, 0) : (i / 2, i % 2);
            var (first, other) = (cards[pairs[battle % pairs.Length].First], cards[pairs[battle % pairs.Length].Other]);
            var number = seed * 100_000 + battle + 1;
            var (own, rival) = tried == Look ? (1 - side, side) : (look, look);
            var duel = Duel.Play(first, other, number, strength, $"look={own} rivalLook={rival} {(tried == null ? "" : rules[battle % rules.Length])}",
                tried is null or Look ? "" : $"{(side == 0 ? "first" : "other")} {tried}");
            if (duel.IsOver)
                Console.WriteLine($"duel {first.Id} {other.Id} {duel.Scores[0]} {duel.Scores[1]} {duel.Skills[0]} {duel.Skills[1]} {side}");
            if (duel.Fault == "")
                continue;
            Console.WriteLine("fault");
            Console.Error.WriteLine($"{first.Id} against {other.Id}, battle {number}: {duel.Fault}");
        }
        return 0;
    }

    /// <summary>All have played equally often after every round of as many battles as there are cards.</summary>
    private static IEnumerable<(int First, int Other)> Pairs(int cards) =>
        Enumerable.Range(0, cards - 1).SelectMany(round => Enumerable.Range(0, cards)
            .Select(card => (card, (card + 1 + round * Step(cards) % (cards - 1)) % cards)));

    /// <summary>A step that visits all distances, with no two neighbouring ones in a row.</summary>
    private static int Step(int cards) => Enumerable.Range(cards / 3, cards).First(step => Greatest(step, cards - 1) == 1);

    private static int Greatest(int a, int b) => b == 0 ? a : Greatest(b, a % b);
}
