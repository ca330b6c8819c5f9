using Vellaro.Server.Content;
using Vellaro.Server.Hall;

namespace Vellaro.Server.Battle;

/// <summary>A row of `rule_config`, which explains its columns.</summary>
internal sealed class Rule(Row row)
{
    private const int FirstElement = 501, LastElement = 599;

    public int Id { get; } = row.Number("id");
    public int Mode { get; } = row.Number("mode");
    /// <summary>The points it brings compared with a plain battle, in percent.</summary>
    public int Par { get; } = row.Number("par");
    public int Ratio { get; } = row.Number("ratio");
    public int Max { get; } = row.Number("max");
    public int Min { get; } = row.Number("min");
    public int Rounds { get; } = row.Number("rounds");
    public int Moves { get; } = row.Number("moves");
    public int Seconds { get; } = row.Number("seconds");
    public int Colours { get; } = row.Number("colours");
    public string Holds { get; } = row.Text("holds");
    public bool IsEasy { get; } = row.Number("easy") == 1;

    /// <summary>A battle has at most one special element, but any number of modes.</summary>
    public bool IsElement => Id is >= FirstElement and <= LastElement;

    public bool Clashes(Rule other) => Holds.Intersect(other.Holds).Any() || IsElement && other.IsElement;
}

/// <summary>Which rules apply when: the same for everybody, but only easy ones for newcomers.</summary>
internal sealed class RuleBook(GameTables tables)
{
    private const int Saturday = 6;

    private readonly Lazy<Rule[]> _all = new(() => [.. tables.Rows("rule_config").Select(row => new Rule(row))]);

    /// <summary>The number of trophies that unlocks all rules.</summary>
    public int Limit => tables.Rows("unlock_config").Get("rules").Number("cups");

    /// <summary>One a day, plus an easy one on Saturdays and Sundays.</summary>
    public Rule[] Of(Calendar time, int maxCups)
    {
        var easy = _all.Value.Where(rule => rule.IsEasy).ToArray();
        if (maxCups < Limit)
            return [InTurn(easy, time.Day)];
        var first = InTurn(_all.Value, time.Day);
        var second = Enumerable.Range(0, easy.Length).Select(i => easy[(time.Week + i) % easy.Length]).FirstOrDefault(rule => !rule.Clashes(first));
        return time.Weekday < Saturday || second == null ? [first] : [first, second];
    }

    /// <summary>The rule for one run of an event.</summary>
    public Rule OfRun(long run) => _all.Value[run % _all.Value.Length];

    /// <summary>One a day. Where they fill whole weeks, each round begins a day later, or each would keep its weekday.</summary>
    internal static T InTurn<T>(T[] all, long day) => all[(day + (all.Length % 7 == 0 ? day / all.Length : 0)) % all.Length];

    /// <summary>What the lobby shows about the rules.</summary>
    public SpecialModes Describe(Call call) => new(call.Player.MaxCups >= Limit, Limit, call.Time.Tomorrow, [.. Of(call.Time, call.Player.MaxCups).Select(rule => rule.Id)]);
}

/// <summary>Uses the names that the client expects.</summary>
internal sealed record SpecialModes(bool modeUserStatus, int modeLimit, long modeUpdateTime, int[] modeList, bool modeStatus = true);
