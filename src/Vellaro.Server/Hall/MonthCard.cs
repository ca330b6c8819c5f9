using Vellaro.Server.Players;

namespace Vellaro.Server.Hall;

/// A month of daily gifts.
internal static class MonthCard
{
    private const long Length = 30 * Calendar.DayLength;

    /// The numbers of month cards at which other players see a better badge.
    private static readonly int[] Levels = [1, 3, 6];

    /// 0 if no card is active.
    public static long End(Call call) => call.Player.Until.GetValueOrDefault(Good.MonthCard) is var end && end > call.Time.Now ? end : 0;

    public static bool IsShareTaken(Call call) => call.Player.Today.ContainsKey(Limits.MonthCardShare);

    public static int Level(Player player, long now) => player.Until.GetValueOrDefault(Good.MonthCard) <= now ? 0
        : Levels.Count(from => player.Goods.GetValueOrDefault(Good.MonthCard) >= from);

    public static object Describe(Call call)
    {
        var end = End(call);
        if (end == 0)
            return new { };
        var start = end - (end - call.Time.Now + Length - 1) / Length * Length;
        return new
        {
            startTime = start,
            endTime = end,
            rewardStep = (call.Time.Now - start) / Calendar.DayLength + 1,
            rewardStatus = IsShareTaken(call) ? 1 : 0,
        };
    }
}
