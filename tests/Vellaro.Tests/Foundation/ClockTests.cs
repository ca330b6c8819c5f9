using Vellaro.Tools;

namespace Vellaro.Tests;

public class ClockTests
{
    private const long Day = 86_400_000;

    private static TansyTools Tools => TansyTools.Instance;

    [Theory]
    [InlineData(5 * 3600, "05H 00M 00S", "5H 0M 0S", "5H 0M 0S", "5:00:00", "05:00:00")]
    [InlineData(100 * 3600, "100H 00M 00S", "4D 4H 0M 0S", "4D 4H 0M", "4D 4H", "100:00:00")]
    [InlineData(59.9, "00H 00M 59S", "0M 59S", "0H 0M 59S", "0:00:59", "00:00:59")]
    [InlineData(93784, "26H 03M 04S", "1D 2H 3M 4S", "1D 2H 3M", "1D 2H", "26:03:04")]
    [InlineData(-5, "00H 00M 00S", "0M 0S", "0H 0M 0S", "0:00:-05", "00:00:00")]
    public void Time_left_is_rounded_down(double seconds, string hms, string dayHms, string dhm, string dayOrHours, string digits)
    {
        TestContent.OpenTexts();
        using var clock = new StandingClock("2026-05-01T12:00:00");
        var end = clock.Milliseconds + (long)(seconds * 1000);
        Assert.Equal([hms, dayHms, dhm, dayOrHours, digits], [Tools.GetHMSTimeLeft(end), Tools.GetDayHMSTimeLeft(end),
            Tools.Get_DHM_HMS_TimeLeft(end), Tools.GetDayOrHoursTimes(end), Tools.GetFormatSTimeLeft(end)]);
    }

    [Theory]
    [InlineData(3599, "59:59")]
    [InlineData(3600, "01:00:00")]
    [InlineData(90000, "1.01:00:00")]
    public void Seconds_are_formatted_as_hours_minutes_and_seconds(int seconds, string text) => Assert.Equal(text, Tools.GetTimeStringBySeconds(seconds));

    [Fact]
    public void Days_end_at_midnight_utc()
    {
        using var clock = new StandingClock("2026-05-01T00:00:00");
        var midnight = clock.Milliseconds;
        Assert.Equal(midnight + Day, Tools.GetDayEndTime(0));
        Assert.Equal(midnight + 2 * Day, Tools.GetDayEndTime(1));
        Assert.Equal(midnight, Tools.GetDayEndTimeByServer(midnight + 5, 0));
        Assert.True(Tools.IsOneDay(midnight, midnight + Day - 1));
        Assert.Equal(-1, Tools.CalDays(midnight - 1, midnight));
    }

    [Fact]
    public void The_servers_time_runs_on_independently_of_the_devices_clock()
    {
        using var clock = new StandingClock("2026-05-01T12:00:00.5");
        Tools.SetServerTime(1_700_000_000_000);
        clock.Move(2.5);
        Assert.Equal(1_700_000_002_500UL, Tools.GetServerTimeMillisecond());
        Assert.Equal(1_700_000_002UL, Tools.GetServerTime());
        Assert.Equal(clock.Milliseconds, Tools.GetTimeStamp());
        Assert.Equal(clock.Milliseconds / 1000, Tools.GetTimeStamp(true));
        Assert.Equal(clock.GetUtcNow().LocalDateTime, Tools.GetLocoTime("2026-05-01_12:00:03"));
        Assert.Equal(clock.GetUtcNow().LocalDateTime, Tools.GetUTCDateTime(clock.Milliseconds));
    }

    [Fact]
    public void A_new_day_is_reported_once_even_after_exactly_a_month()
    {
        using var folder = new TestFolder();
        using var clock = new StandingClock("2026-05-01T12:00:00");
        Preferences.SetInt("day", Time.UtcNow.LocalDateTime.Day);
        var log = new List<bool>();
        foreach (var days in new[] { 0, 31, 0, 1, 0 })
        {
            clock.Move(days * 86_400.0);
            log.Add(NewDay.HasCome("day"));
        }
        Assert.Equal([false, true, false, true, false], log);
    }
}
