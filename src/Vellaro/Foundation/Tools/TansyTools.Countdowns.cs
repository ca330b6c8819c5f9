using System.Globalization;

namespace Vellaro.Tools;

/// <summary>The time left as text in the player's language. End times are milliseconds since 1970; fractions are cut off, never
/// rounded up.</summary>
public partial class TansyTools
{
    public string GetTimeLeft(string updateTimeStr)
    {
        var left = GetTimeLeft(long.Parse(updateTimeStr, CultureInfo.InvariantCulture));
        return Say("time.hms", $"{left.Hours:00}", $"{left.Minutes:00}", $"{left.Seconds:00}");
    }

    public TimeSpan GetTimeLeft(long updateTimeLong) => TimeSpan.FromMilliseconds(updateTimeLong - GetTimeStamp());

    public string GetHMSTimeLeft(long updateTimeLong)
    {
        var left = NotNegative(updateTimeLong);
        return Say("time.hms", $"{left.Days * 24 + left.Hours:00}", $"{left.Minutes:00}", $"{left.Seconds:00}");
    }

    public string GetDayHMSTimeLeft(long updateTimeLong) => NotNegative(updateTimeLong) switch
    {
        { Days: 0, Hours: 0 } t => Say("time.ms", t.Minutes, t.Seconds),
        { Days: 0 } t => Say("time.hms", t.Hours, t.Minutes, t.Seconds),
        var t => Say("time.dhms", t.Days, t.Hours, t.Minutes, t.Seconds),
    };

    public string Get_DHM_HMS_TimeLeft(long updateTimeLong) => NotNegative(updateTimeLong) switch
    {
        { Days: 0 } t => Say("time.hms", t.Hours, t.Minutes, t.Seconds),
        var t => Say("time.dhm", t.Days, t.Hours, t.Minutes),
    };

    public string GetDayOrHoursTimes(long endTime) => GetTimeLeft(endTime) switch
    {
        { Days: > 0 } t => Say("time.dh", t.Days, t.Hours),
        var t => $"{t.Hours}:{t.Minutes:00}:{t.Seconds:00}",
    };

    /// <summary>Days and hours, or hours, minutes and seconds on the last day.</summary>
    internal string InDays(TimeSpan left) => left.Days > 0 ? Say("time.dh", left.Days, left.Hours) : InHours(left);

    internal string InHours(TimeSpan left) => left < TimeSpan.Zero ? InHours(TimeSpan.Zero) : Say("time.hms", (int)left.TotalHours, left.Minutes, left.Seconds);

    public string GetFormatSTimeLeft(long updateTimeLong)
    {
        var left = NotNegative(updateTimeLong);
        return $"{(int)left.TotalHours:D2}:{left.Minutes:D2}:{left.Seconds:D2}";
    }

    public string GetTimeStringBySeconds(int seconds)
    {
        var span = TimeSpan.FromSeconds(seconds);
        return seconds > 3599 ? span.ToString("c", CultureInfo.InvariantCulture) : $"{span.Minutes:00}:{span.Seconds:00}";
    }

    /// <summary>A duration in words, in the player's language; empty below a minute.</summary>
    public string GetDayTimeLeft(int updateTimeLong)
    {
        var minutes = updateTimeLong < 61 ? 0 : updateTimeLong / 60;
        if (minutes < 1)
            return "";
        if (minutes <= 60)
            return Minutes(minutes);
        var hours = Say("team.chat.time.hour", minutes / 60);
        return minutes % 60 == 0 ? hours : $"{hours} {Minutes(minutes % 60)}";
    }

    private string Minutes(int count) => Say("team.chat.time.minute", count);

    private TimeSpan NotNegative(long end) => GetTimeLeft(end) is var left && left < TimeSpan.Zero ? TimeSpan.Zero : left;
}
