namespace Vellaro.Server.Hall;

/// <summary>The client's numbers for where goods come from.</summary>
internal static class Source
{
    public const int TrophyRoad = 1, Shop = 2, Character = 3, Characters = 4, Wheel = 5, Film = 6, SuperWheel = 7, League = 9, SeasonPass = 10,
        FivePerks = 11, TwentyPerks = 12, Item = 13, TeamCard = 15, Offer = 16, Stages = 17, Code = 19, RankOfDays = 20, Stickers = 23, SignIn = 24,
        Back = 28, NewTrophyRoad = 30, Streak = 32, GrandTotal = 34, TicketJar = 41, MonthCard = 43, Free = 50, Invite = 54, AdvanceRank = 57, Like = 58;
}
