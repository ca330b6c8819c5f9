using System.Globalization;

namespace Vellaro.Tools;

/// The time left, as text. End times are milliseconds since 1970; fractions are cut off, never rounded up.
public partial class TansyTools
{
    public string GetTimeLeft(string updateTimeStr)
    {
        var left = GetTimeLeft(long.Parse(updateTimeStr, CultureInfo.InvariantCulture));
        return $"{left.Hours:00}H {left.Minutes:00}M {left.Seconds:00}S";
    }

    public TimeSpan GetTimeLeft(long updateTimeLong) => TimeSpan.FromMilliseconds(updateTimeLong - GetTimeStamp());

    public string GetHMSTimeLeft(long updateTimeLong)
    {
        var left = NotNegative(updateTimeLong);
        return $"{left.Days * 24 + left.Hours:00}H {left.Minutes:00}M {left.Seconds:00}S";
    }

    public string GetDayHMSTimeLeft(long updateTimeLong) => NotNegative(updateTimeLong) switch
    {
        { Days: 0, Hours: 0 } t => $"{t.Minutes}M {t.Seconds}S",
        { Days: 0 } t => $"{t.Hours}H {t.Minutes}M {t.Seconds}S",
        var t => $"{t.Days}D {t.Hours}H {t.Minutes}M {t.Seconds}S",
    };

    public string Get_DHM_HMS_TimeLeft(long updateTimeLong) => NotNegative(updateTimeLong) switch
    {
        { Days: 0 } t => $"{t.Hours}H {t.Minutes}M {t.Seconds}S",
        var t => $"{t.Days}D {t.Hours}H {t.Minutes}M",
    };

    public string GetDayOrHoursTimes(long endTime) => GetTimeLeft(endTime) switch
    {
        { Days: > 0 } t => $"{t.Days}D {t.Hours}H",
        var t => $"{t.Hours}:{t.Minutes:00}:{t.Seconds:00}",
    };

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

    /// A duration in words, in the player's language; empty below a minute.
    public string GetDayTimeLeft(int updateTimeLong)
    {
        var minutes = updateTimeLong < 61 ? 0 : updateTimeLong / 60;
        if (minutes < 1)
            return "";
        if (minutes <= 60)
            return Minutes(minutes);
        var hours = string.Format(GetLocalizedString("team.chat.time.hour"), minutes / 60);
        return minutes % 60 == 0 ? hours : $"{hours} {Minutes(minutes % 60)}";
    }

    private string Minutes(int count) => string.Format(GetLocalizedString("team.chat.time.minute"), count);

    private TimeSpan NotNegative(long end) => GetTimeLeft(end) is var left && left < TimeSpan.Zero ? TimeSpan.Zero : left;
}
