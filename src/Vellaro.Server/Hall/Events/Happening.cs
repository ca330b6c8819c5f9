using Vellaro.Server.Battle;
using Vellaro.Server.Players;

namespace Vellaro.Server.Hall;

/// What a battle meant for the player, as events see it.
internal sealed record Played(BattleRecord Battle, BattleSide Side, Report Report, Outcome Outcome);

/// One of the kinds of event.
internal abstract class Happening
{
    /// The player's progress in this run.
    protected static PathState State(Call call, Run run) => Paths.Of(call.Player, run.Id.ToString(), run.Number);

    public bool HasPlayed(Call call, Run run) => State(call, run) is { Points: > 0 } or { Lost: > 0 } or { HasPass: true } or { Free.Count: > 0 };

    /// The details that only this kind of event has.
    public abstract Dictionary<string, object?> Describe(Call call, Run run);

    /// The client's number for the source of its gifts.
    public abstract int SourceOf(Run run);

    /// `index` selects one of the prizes that are due.
    public abstract Granted Claim(Call call, Run run, int index);

    /// Everything that is due but unclaimed when the run is over.
    public abstract IEnumerable<Good> Due(Call call, Run run);

    /// True if the battle made progress in the event.
    public virtual bool OnBattle(Call call, Run run, Played battle)
    {
        var points = Points.Of(call, run.Row, battle);
        State(call, run).Points += points;
        return points > 0;
    }
}
