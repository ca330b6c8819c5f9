using Vellaro.Server.Content;
using Vellaro.Server.Store;

namespace Vellaro.Server.Hall;

/// A present for each day of the week on which the player comes, and more for many days of the season.
internal static class Signs
{
    private const int Today = 1, Target = 2, Missed = 3;

    private enum Status { ToCome, Due, Taken, Missed }

    public static object Describe(Call call)
    {
        var (tables, today) = (call.World.Tables, call.Time.Weekday);
        var (week, month) = (Week(call), Month(call));
        return new
        {
            currentDay = today,
            signCount = month.Points,
            signFreshTime = call.Time.Tomorrow,
            daySignList = Paths.Steps(tables, Paths.Sign).Select(step => Line(step, week.Free.Contains(step.Number("step")) ? Status.Taken
                : step.Number("need").CompareTo(today) switch { < 0 => Status.Missed, 0 => Status.Due, _ => Status.ToCome })),
            monthSignList = Paths.Steps(tables, Paths.Month).Select(step => Line(step, month.Free.Contains(step.Number("step")) ? Status.Taken
                : Paths.IsDue(month, step) ? Status.Due : Status.ToCome)),
        };
    }

    public static object Sign(Call call)
    {
        switch (call.Number("type"))
        {
            case Today:
                return TakeDay(call, call.Time.Weekday);
            case Target:
                var target = Paths.Steps(call.World.Tables, Paths.Month).FirstOrDefault(step => step.Number("need") == call.Number("signDay"));
                return Paths.Take(call, Month(call), Paths.Month, target?.Number("step") ?? 0, Source.SignIn);
            case Missed when call.Number("missDay") is > 0 and var day && day < call.Time.Weekday:
                if (!call.Player.Today.TryAdd("missed day", 1))
                    throw new Refusal(Refusal.NotYet, "One missed day a day");
                Films.Watch(call);
                return TakeDay(call, day);
            default:
                throw new Refusal(Refusal.NotYet, "This day has not come");
        }
    }

    private static Granted TakeDay(Call call, int day)
    {
        var granted = Paths.Take(call, Week(call), Paths.Sign, day, Source.SignIn);
        Month(call).Points++;
        return granted;
    }

    private static PathState Week(Call call)
    {
        var week = Paths.Of(call.Player, Paths.Sign, call.Time.Week);
        week.Points = call.Time.Weekday;
        return week;
    }

    private static PathState Month(Call call) => Paths.Of(call.Player, Paths.Month, call.Time.Season);

    private static object Line(Row step, Status status) => new
    {
        day = step.Number("need"),
        status = (int)status,
        rewardList = step.Goods("free").Select(Goods.Describe),
    };
}
