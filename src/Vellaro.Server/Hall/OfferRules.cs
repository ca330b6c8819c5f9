namespace Vellaro.Server.Hall;

/// <summary>The client's numbers for what must have happened before an offer appears.</summary>
internal static class OfferTrigger
{
    public const int Cup = 1, Onfire = 2, CoinMin = 3, BattleFail = 4, SeasonOpen = 5, ActOpen = 6, PerksCount = 7, CardCount = 8, Login = 9,
        Tear = 10, GamePlayed = 11, GameWin = 12;
}

/// <summary>The client's numbers for the players whom an offer is meant for.</summary>
internal static class OfferFilter
{
    public const int PayLevel = 1, CardGrade = 2, CupSection = 3;
}
