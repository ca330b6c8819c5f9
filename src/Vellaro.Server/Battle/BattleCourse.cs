using System.Text.Json;
using Vellaro.Server.Hall;

namespace Vellaro.Server.Battle;

/// <summary>How a battle is played, given its kind and the day's rules: everything in its start record except the players.</summary>
internal sealed class BattleCourse
{
    public const int MovesAlone = 15;
    private const int NoClock = -1;

    /// <summary>What rules affect that span several turns or need a second side.</summary>
    public static readonly char[] NeedTwo = ['T', 'E', 'G'];

    private readonly Rule[] _rules;

    private BattleCourse(World world, int mode, Rule[] rules)
    {
        _rules = rules;
        var percent = rules.Aggregate(100, (percent, rule) => percent * rule.Par / 100);
        Goals = [.. (world.Tables.Rows("kind_config").Find(mode)?.Numbers("stars") ?? []).Select(goal => goal * percent / 100)];
        Rounds = Changed(rule => rule.Rounds, BattleRules.Rounds);
        Moves = Changed(rule => rule.Moves, BattleRules.Moves);
        Seconds = Changed(rule => rule.Seconds, BattleRules.SecondsPerTurn);
        Colours = Changed(rule => rule.Colours, BattleRules.Colours);
    }

    public int Rounds { get; private init; }
    public int Moves { get; private init; }
    public int Seconds { get; private init; }
    public int Colours { get; }
    public int Seed { get; private init; } = World.NewSeed();

    /// <summary>Neither a person nor a program can play it any faster.</summary>
    public TimeSpan ShortestTime => (Goals.Length > 0 ? 1 : 2) * Rounds * (Moves * BattleRules.ShortestMove + BattleRules.ShortestBreak);

    /// <summary>The points needed for each star when there is no rival; the rules can raise or lower them.</summary>
    public int[] Goals { get; }

    public string Element => _rules.FirstOrDefault(rule => rule.IsElement) is { } element ? JsonSerializer.Serialize(Describe(element)) : "";
    public string Modes => _rules.Where(rule => !rule.IsElement).Select(Describe).ToArray() is { Length: > 0 } modes ? JsonSerializer.Serialize(modes) : "";
    public int[] ModeIds => [.. _rules.Where(rule => !rule.IsElement).Select(rule => rule.Mode)];

    /// <summary>`maxCups`: the lower of the two sides' values.</summary>
    public static BattleCourse Of(World world, int mode, int maxCups)
    {
        var (book, time) = (world.Rules, new Calendar(world.Now));
        var rules = book.Of(time, maxCups);
        return mode switch
        {
            // Everybody gets the same board all day.
            BattleMode.Alone => new(world, mode, rules.Any(rule => rule.Holds.IndexOfAny(NeedTwo) >= 0) ? book.Of(time, 0) : rules)
            {
                Rounds = 1, Moves = MovesAlone, Seconds = NoClock, Seed = (int)(time.Day * 7919 % (int.MaxValue - 1)) + 1,
            },
            BattleMode.Rumble => new(world, mode, []) { Rounds = 3, Seconds = 20 },
            BattleMode.StarDays => new(world, mode, Events.RunOf(world, Hall.EventId.StarDays) is { } run ? [book.OfRun(run.Number)] : rules),
            _ => new(world, mode, rules),
        };
    }

    /// <summary>No two rules of a day change the same number.</summary>
    private int Changed(Func<Rule, int> number, int usual) => _rules.Select(number).FirstOrDefault(own => own != usual, usual);

    private static object Describe(Rule rule) => new { id = rule.Mode, ratio = rule.Ratio, max = rule.Max, min = rule.Min };
}
