using Vellaro.Server.Players;

namespace Vellaro.Server.Hall;

/// An event with its own path: the win streak, the ladder, a grand total.
internal class StepsEvent : Happening
{
    private const int FewClimbers = 8;

    public override Dictionary<string, object?> Describe(Call call, Run run) => run.Id == EventId.Ladder ? DescribeLadder(call, run) : DescribeTotal(call, run);

    public override Granted Claim(Call call, Run run, int index) =>
        Paths.Take(call, State(call, run), run.Row.Text("path"), index, SourceOf(run));

    public override int SourceOf(Run run) => run.Id == EventId.Ladder ? Source.Stages : Source.GrandTotal;

    public override IEnumerable<Good> Due(Call call, Run run) => Paths.Due(call.World.Tables, State(call, run), run.Row.Text("path"));

    private static Dictionary<string, object?> DescribeLadder(Call call, Run run)
    {
        var (state, steps) = (State(call, run), Paths.Steps(call.World.Tables, run.Row.Text("path")).ToArray());
        return new()
        {
            ["climbId"] = LookOf(run),
            ["themeIds"] = new[] { LookOf(run) },
            ["tasks"] = Points.Tasks(run.Row).Select((task, i) => new { id = i + 1, type = task.Type, param = task.Often, score = task.Points }),
            ["rewards1"] = steps.SelectMany(step => step.Goods("free").Select(good => new
            {
                rewardId = step.Number("step"),
                integral = step.Number("need"),
                id = good.Id,
                count = good.Count,
                schedule = (float)step.Number("need") / steps[^1].Number("need"),
            })),
            ["data"] = Json.Write(new
            {
                id = run.Number,
                uid = call.Player.Uid,
                integral = state.Points,
                receive = state.Free.Count,
                // In any order.
                taken = state.Free,
                resetTime = run.End,
                friendRank = Climbers(call, run),
            }),
        };
    }

    /// The two looks alternate from season to season.
    private static long LookOf(Run run) => Calendar.SeasonOf(run.Number) % 2 + 1;

    /// The player and all friends, highest first. If there are few of them, the computer's players join in.
    private static IEnumerable<object> Climbers(Call call, Run run)
    {
        var friends = Friends.Of(call).Append(call.Player).ToArray();
        var computers = BoardEvent.Computers(run, Math.Max(0, FewClimbers - friends.Length), call.Time.Now);
        return friends.Select(friend => (friend.Uid, friend.Name, friend.Avatar, friend.Country, Card: MonthCard.Level(friend, call.Time.Now),
                Points: friend.Paths.TryGetValue(run.Id.ToString(), out var theirs) && theirs.Run == run.Number ? theirs.Points : 0))
            .Concat(computers.Select(one => (one.Who.Uid, one.Who.Name, Avatar: one.Who.Picture, one.Who.Country, Card: 0, one.Points)))
            .OrderByDescending(climber => climber.Points)
            .Select(climber => new
            {
                uid = climber.Uid,
                nickName = climber.Name,
                icon = call.World.PictureOf(climber.Avatar),
                city = climber.Country,
                integral = climber.Points,
                monthlyCardLevel = climber.Card,
            });
    }

    private static Dictionary<string, object?> DescribeTotal(Call call, Run run)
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
}

/// A defeat ends the win streak. Once per run it can be continued for coins, or for free with the season pass.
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
            var due = Due(call, run).ToArray();
            if (due.Length > 0)
                Goods.Pack(call, Source.Streak, due, "parcel.streak");
            foreach (var step in Paths.Steps(call.World.Tables, run.Row.Text("path")).Where(step => Paths.IsDue(state, step)).ToArray())
                state.Free.Add(step.Number("step"));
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
