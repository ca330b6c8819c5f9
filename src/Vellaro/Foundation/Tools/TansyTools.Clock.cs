using System.Globalization;

namespace Vellaro.Tools;

/// <summary>Two clocks: the device's, for time stamps and countdown texts, and the server's, based on its last answer.</summary>
public partial class TansyTools
{
    private const long DayMilliseconds = 86_400_000;
    private const string UtcPattern = "yyyy-MM-dd_HH:mm:ss";

    private ulong _serverStartMillisecond;
    private ulong _localStartMillisecond;

    private static DateTime LocalNow => Time.UtcNow.LocalDateTime;
    private static ulong RealMilliseconds => (ulong)(Time.RealSinceStart * 1000);

    public void SetServerTime(ulong milliseconds)
    {
        _serverStartMillisecond = milliseconds;
        _localStartMillisecond = RealMilliseconds;
    }

    public ulong GetServerTimeMillisecond() => _serverStartMillisecond + RealMilliseconds - _localStartMillisecond;
    public ulong GetServerTime() => GetServerTimeMillisecond() / 1000;

    /// <summary>Milliseconds since 1970 by the device's clock, or seconds if `bflag` is set.</summary>
    public long GetTimeStamp(bool bflag = false)
    {
        var span = Time.UtcNow - DateTimeOffset.UnixEpoch;
        return (long)Math.Round(bflag ? span.TotalSeconds : span.TotalMilliseconds, MidpointRounding.ToEven);
    }

    public long DateToTicks(DateTime time) => (time.Ticks - DateTime.UnixEpoch.Ticks) / TimeSpan.TicksPerMillisecond;

    public DateTime TicksToDate(string time) =>
        new(long.Parse(time, CultureInfo.InvariantCulture) * TimeSpan.TicksPerMillisecond + DateTime.UnixEpoch.Ticks);

    public string GetNowTicks() => DateToTicks(LocalNow).ToString(CultureInfo.InvariantCulture);
    public string GetUTCTime() => Time.UtcNow.ToString(UtcPattern, CultureInfo.InvariantCulture);

    public DateTime GetLocoTime(string time) =>
        DateTime.ParseExact(time, UtcPattern, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal);

    /// <summary>In local time, with the zone offset of that moment.</summary>
    public DateTime GetUTCDateTime(long unixTimeStamp) => DateTimeOffset.FromUnixTimeMilliseconds(unixTimeStamp).LocalDateTime;

    public string GetUTCTimeBuyTime(long unixTimeStamp) =>
        GetUTCDateTime(unixTimeStamp).ToString("yyyy/MM/dd HH:mm:ss", CultureInfo.InvariantCulture);

    public DateTime GetDataTimeByString(string seconds, bool bflag = false)
    {
        try
        {
            var amount = double.Parse(seconds, CultureInfo.InvariantCulture);
            return new DateTime(DateTime.UnixEpoch.Ticks).Add(bflag ? TimeSpan.FromSeconds(amount) : TimeSpan.FromMilliseconds(amount));
        }
        catch (Exception e)
        {
            VLDebug.LogWarning(e);
            return LocalNow.AddDays(1);
        }
    }

    public string GetTimeNow() => Time.UtcNow.ToLocalTime().ToString("o", CultureInfo.InvariantCulture);
    public int GetSecondsFromNow(DateTime destDateTime) => (int)MathF.Ceiling((float)(destDateTime - LocalNow).TotalSeconds);
    public int GetSecondsTillNow(DateTime fromDateTime) => (int)MathF.Ceiling((float)(LocalNow - fromDateTime).TotalSeconds);
    public float GetSecondsTillNow(DateTime fromDateTime, int dp) => GetSeconds(fromDateTime, LocalNow, dp);

    public float GetSeconds(DateTime fromDateTime, DateTime targetDateTime, int dp)
    {
        var digits = MathF.Pow(10f, dp);
        return MathF.Round((float)(targetDateTime - fromDateTime).TotalSeconds * digits, MidpointRounding.ToEven) / digits;
    }

    public double GetSeconds(DateTime time) => (time - DateTime.MinValue).TotalSeconds;

    /// <summary>UTC midnights between the two moments.</summary>
    public long CalDays(long milliseconds1, long milliseconds2) => DayOf(milliseconds1) - DayOf(milliseconds2);
    public bool IsOneDay(long milliseconds1, long milliseconds2) => CalDays(milliseconds1, milliseconds2) == 0;

    /// <summary>The next UTC midnight, moved by `offset` days.</summary>
    public long GetDayEndTime(int offset) => GetDayEndTimeByServer(GetTimeStamp(), offset + 1);
    public long GetThisDayEndTime() => GetDayEndTime(0);

    public long GetDayEndTimeByServer(long time, int offset = 1) =>
        (time + offset * DayMilliseconds) / DayMilliseconds * DayMilliseconds;

    private static long DayOf(long milliseconds) => (long)Math.Floor(milliseconds / (double)DayMilliseconds);
}
