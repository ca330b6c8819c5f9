namespace Vellaro.Tools;

/// <summary>Detects the first check on a new day of the device's calendar.</summary>
public static class NewDay
{
    /// <summary>The key holds only the day of the month, as other readers expect; the full date is stored next to it.</summary>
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
