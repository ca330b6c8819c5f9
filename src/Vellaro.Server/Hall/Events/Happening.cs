using Vellaro.Server.Battle;
using Vellaro.Server.Players;

namespace Vellaro.Server.Hall;

/// <summary>What a battle meant for the player, as events see it.</summary>
internal sealed record Played(BattleRecord Battle, BattleSide Side, Report Report, Outcome Outcome);

/// <summary>One of the kinds of event.</summary>
internal abstract class Happening
{
    /// <summary>The player's progress in this run.</summary>
    protected static PathState State(Call call, Run run) => Paths.Of(call.Player, run.Id.ToString(), run.Number);

    public bool HasPlayed(Call call, Run run) => State(call, run) is { Points: > 0 } or { Lost: > 0 } or { HasPass: true } or { Free.Count: > 0 };

    /// <summary>The details that only this kind of event has.</summary>
    public abstract Dictionary<string, object?> Describe(Call call, Run run);

    /// <summary>The client's number for the source of its gifts.</summary>
    public abstract int SourceOf(Run run);

    /// <summary>`index` selects one of the prizes that are due.</summary>
    public abstract Granted Claim(Call call, Run run, int index);

    /// <summary>Everything that is due but unclaimed when the run is over.</summary>
    public abstract IEnumerable<Good> Due(Call call, Run run);

    /// <summary>True if the battle made progress in the event.</summary>
    public virtual bool OnBattle(Call call, Run run, Played battle)
    {
        var points = Points.Of(call, run.Row, battle);
        State(call, run).Points += points;
        return points > 0;
    }
}
