namespace Vellaro.Tools;

/// Tells the first look on a new day of the device's calendar.
public static class NewDay
{
    /// The key keeps the day of the month, which other readers know; the whole date stands beside it.
    public static bool HasCome(string key)
    {
        var now = Time.UtcNow.LocalDateTime;
        var (date, dateKey) = (now.Year * 10000 + now.Month * 100 + now.Day, key + "_date");
        var isKnown = Preferences.GetInt(key) == now.Day && Preferences.GetInt(dateKey, date) == date;
        Preferences.SetInt(key, now.Day);
        Preferences.SetInt(dateKey, date);
        return !isKnown;
    }
}
