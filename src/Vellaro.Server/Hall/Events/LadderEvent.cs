namespace Vellaro.Server.Hall;

/// <summary>Tasks lead up a ladder, past the player's friends.</summary>
internal sealed class LadderEvent : StepsEvent
{
    private const int FewClimbers = 8;

    public override Dictionary<string, object?> Describe(Call call, Run run)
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

    /// <summary>The two looks alternate from season to season.</summary>
    public static long LookOf(Run run) => Calendar.SeasonOf(run.Number) % 2 + 1;

    /// <summary>The player and all friends, highest first. If there are few of them, the computer's players join in.</summary>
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
                icon = call.PictureOf(climber.Avatar),
                city = climber.Country,
                integral = climber.Points,
                monthlyCardLevel = climber.Card,
            });
    }

    public override int SourceOf(Run run) => Source.Stages;
}
