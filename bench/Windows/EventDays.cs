namespace Vellaro.Bench;

/// <summary>The days on which events can be seen.</summary>
internal static class EventDays
{
    /// <summary>Some events take place only every second season.</summary>
    private const int DaysOfTwoSeasons = 56;

    /// <summary>The fewest days, counted from now, on which all events run that don't run now.</summary>
    public static IEnumerable<int> After(DateTimeOffset now)
    {
        int[] On(int day) => [.. AnyPlayer.RunsAt(now.AddDays(day)).Select(run => run.Id)];
        var days = Enumerable.Range(1, DaysOfTwoSeasons).ToArray();
        for (var left = days.SelectMany(On).Except(On(0)).ToHashSet(); left.Count > 0;)
        {
            var best = days.MaxBy(day => On(day).Count(left.Contains));
            left.ExceptWith(On(best));
            yield return best;
        }
    }
}
