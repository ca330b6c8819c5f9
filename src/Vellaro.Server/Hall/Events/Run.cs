using Vellaro.Server.Content;

namespace Vellaro.Server.Hall;

/// One time that an event takes place. Its number is the week in which it began. After its end it is on show for a while.
internal sealed record Run(Row Row, long Number, long Begin, long End, long Show)
{
    private const int LongestWeeks = Calendar.SeasonWeeks + 1;

    public int Id => Row.Number("aid");

    /// How far it has come, from 0 to 1.
    public double PartAt(long now) => Math.Clamp((double)(now - Begin) / (End - Begin), 0, 1);

    public bool IsOnAt(long now) => now >= Begin && now < End;

    /// The one that runs or is on show then.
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

    /// Some events come in every second season only.
    private static bool Begins(Row row, long week)
    {
        var (time, turn) = (new Calendar(Calendar.StartOfWeek(week)), row.Number("turn"));
        return row.Text("weeks").Contains(time.WeekOfSeason.ToString()) && (turn == 0 || (time.Season % 2 == 1) == (turn == 1));
    }
}
