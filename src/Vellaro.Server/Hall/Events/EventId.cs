namespace Vellaro.Server.Hall;

/// <summary>The client's numbers for events.</summary>
internal static class EventId
{
    public const int League = 1, SeasonPass = 2, StarDays = 7, Streak = 13, Tournament = 15, Ladder = 16, TicketJar = 17, GrandTotal = 18, Sale = 19,
        OtherTotal = 20, TicketDraw = 21, AdvanceRank = 23;
}
