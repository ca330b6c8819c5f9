namespace Vellaro.Server.Hall;

/// <summary>The day, week and season of a moment. Days are in UTC, as on the client; weeks begin on Monday; a season has four
/// weeks.</summary>
internal readonly record struct Calendar(long Now)
{
    public const long DayLength = 86_400_000;
    public const int SeasonWeeks = 4;
    private const long FirstWeek = 2923;

    public long Day => Now / DayLength;
    public long Tomorrow => (Day + 1) * DayLength;
    public long Week => (Day + 3) / 7;

    /// <summary>1 for Monday.</summary>
    public int Weekday => (int)((Day + 3) % 7) + 1;

    public long Season => SeasonOf(Week);

    /// <summary>1 to 4.</summary>
    public int WeekOfSeason => (int)((Week - FirstWeek) % SeasonWeeks) + 1;

    public static long SeasonOf(long week) => (week - FirstWeek) / SeasonWeeks + 1;
    public static long StartOfWeek(long week) => (week * 7 - 3) * DayLength;
    public static long StartOfSeason(long season) => StartOfWeek(FirstWeek + (season - 1) * SeasonWeeks);
}
