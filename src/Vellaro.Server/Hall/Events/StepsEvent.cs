using Vellaro.Server.Players;

namespace Vellaro.Server.Hall;

/// <summary>An event with its own path: the win streak, the ladder, a grand total.</summary>
internal class StepsEvent : Happening
{
    public override Dictionary<string, object?> Describe(Call call, Run run)
    {
        var state = State(call, run);
        return new()
        {
            ["data"] = Json.Write(new
            {
                claim = state.Points,
                unlockCup = run.Row.Number("cups"),
                progressRewards = Paths.Steps(call.World.Tables, run.Row.Text("path")).Select(step => new
                {
                    type = step.Number("step"),
                    value = step.Number("need"),
                    rewards = step.Goods("free").Select(Goods.Describe),
                    status = state.Free.Contains(step.Number("step")) ? 2 : Paths.IsDue(state, step) ? 1 : 0,
                }),
            }),
        };
    }

    public override Granted Claim(Call call, Run run, int index) =>
        Paths.Take(call, State(call, run), run.Row.Text("path"), index, SourceOf(run));

    public override int SourceOf(Run run) => Source.GrandTotal;

    public override IEnumerable<Good> Due(Call call, Run run) => Paths.Due(call.World.Tables, State(call, run), run.Row.Text("path"));
}

/// <summary>A defeat ends the win streak. Once per run it can be continued for coins, or for free with the season pass.</summary>
internal sealed class StreakEvent : StepsEvent
{
    public override Dictionary<string, object?> Describe(Call call, Run run)
    {
        var state = State(call, run);
        return new()
        {
            ["winCount"] = state.Points,
            // A streak can be continued only once.
            ["failCount"] = state.HasPass ? 0 : state.Lost,
            ["winsId"] = run.Number,
            ["winsType"] = state.Lost > 0 ? 1 : 0,
            ["receiveStatus"] = state.Free.Count,
            ["unlockCoins"] = Price(call, run),
            ["rewardList"] = Paths.Steps(call.World.Tables, run.Row.Text("path")).SelectMany(step =>
                step.Goods("free").Select(good => new { level = step.Number("step"), id = good.Id, count = good.Count })),
        };
    }

    public override bool OnBattle(Call call, Run run, Played battle)
    {
        var state = State(call, run);
        if (battle.Outcome.Wins)
            // A new streak replaces the lost one.
            (state.Points, state.Lost) = (state.Points + 1, 0);
        else if (battle.Outcome.Loses && state.Points > 0)
        {
            // The player keeps prizes that were reached but not claimed yet.
            if (Paths.TakeDue(call, state, run.Row.Text("path")) is { Length: > 0 } due)
                Goods.Pack(call, Source.Streak, due, "parcel.streak");
            (state.Lost, state.Points) = (state.Points, 0);
        }
        else
            return false;
        return true;
    }

    public override int SourceOf(Run run) => Source.Streak;

    public static void GoOn(Call call, Run run)
    {
        var state = State(call, run);
        if (state.Lost == 0 || state.HasPass)
            throw new Refusal(Refusal.NotYet, "There is no row to go on with");
        Goods.Pay(call.Player, Good.Coin, Price(call, run));
        state.HasPass = true;
        (state.Points, state.Lost) = (state.Lost, 0);
    }

    private static int Price(Call call, Run run) => SeasonPass.State(call).HasPass ? 0 : run.Row.Number("price");
}
