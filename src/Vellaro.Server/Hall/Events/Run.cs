using Vellaro.Server.Content;

namespace Vellaro.Server.Hall;

/// <summary>One occurrence of an event. Its number is the week in which it began. After its end it stays on show for a while.</summary>
internal sealed record Run(Row Row, long Number, long Begin, long End, long Show)
{
    private const int LongestWeeks = Calendar.SeasonWeeks + 1;

    public int Id => Row.Number("aid");

    /// <summary>Its progress, from 0 to 1.</summary>
    public double PartAt(long now) => Math.Clamp((double)(now - Begin) / (End - Begin), 0, 1);

    public bool IsOnAt(long now) => now >= Begin && now < End;

    /// <summary>The run that is active or on show at that time.</summary>
    public static Run? Find(Row row, long now)
    {
        var last = new Calendar(now).Week;
        for (var week = last; week > last - LongestWeeks; week--)
            if (Begins(row, week))
            {
                var begin = Calendar.StartOfWeek(week) + (row.Number("from") - 1) * Calendar.DayLength;
                var end = begin + row.Number("days") * Calendar.DayLength;
                var show = row.Number("show") * Calendar.DayLength;
                if (begin <= now)
                    return now < end + show ? new Run(row, week, begin, end, show) : null;
            }
        return null;
    }

    /// <summary>Some events take place only every second season.</summary>
    private static bool Begins(Row row, long week)
    {
        var (time, turn) = (new Calendar(Calendar.StartOfWeek(week)), row.Number("turn"));
        return row.Text("weeks").Contains(time.WeekOfSeason.ToString()) && (turn == 0 || (time.Season % 2 == 1) == (turn == 1));
    }
}
