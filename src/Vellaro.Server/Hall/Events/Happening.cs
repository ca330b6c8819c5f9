using Vellaro.Server.Battle;
using Vellaro.Server.Store;

namespace Vellaro.Server.Hall;

/// What a battle was for the player, as events see it.
internal sealed record Played(BattleRecord Battle, BattleSide Side, Report Report, Outcome Outcome);

/// One of the forms that events have.
internal abstract class Happening
{
    /// Where the player is in this run.
    protected static PathState State(Call call, Run run) => Paths.Of(call.Player, run.Id.ToString(), run.Number);

    /// What only this form tells.
    public abstract Dictionary<string, object?> Describe(Call call, Run run);

    /// What the client calls the kind of its gifts.
    public abstract int SourceOf(Run run);

    /// `index` chooses among what is due.
    public abstract Granted Claim(Call call, Run run, int index);

    /// Everything that is due and not taken when the run is over.
    public abstract IEnumerable<Good> Due(Call call, Run run);

    /// True when the battle has moved something.
    public virtual bool OnBattle(Call call, Run run, Played battle)
    {
        var points = Points.Of(call, run.Row, battle);
        State(call, run).Points += points;
        return points > 0;
    }
}
