using Vellaro.Server.Store;

namespace Vellaro.Server.Battle;

/// What a battle brought one player, in the client's words.
internal sealed class Settlement
{
    private const int CupsForWin = 25;
    private const int CupsForLoss = -10;
    private const int DrawCode = 7;

    public int myScore { get; init; }
    public int oppositeScore { get; init; }
    public bool win { get; init; }

    /// Which outcome it was; 0 where `win` says all.
    public int result { get; init; }
    public int star { get; init; }
    public int cardId { get; init; }
    public bool isHighScore { get; init; }
    public int rewardCup { get; init; }
    public int cup { get; init; }
    public int totalCup { get; init; }
    public int maxCup { get; init; }
    public int coins { get; init; }
    public int rewardCoins { get; init; }
    public long totalCoin { get; init; }

    /// Gives the player what is due. A draw takes nothing.
    public static Settlement Of(Player player, BattleSide side, int own, int other, bool hasGivenUp)
    {
        (own, other) = (BattleRules.Score(own), BattleRules.Score(other));
        var wins = !hasGivenUp && own > other;
        var loses = hasGivenUp || own < other;
        var stars = !wins ? 0 : own >= other * 2 ? 3 : own * 2 >= other * 3 ? 2 : 1;
        var cups = Math.Max(-player.Cups, wins ? CupsForWin : loses ? CupsForLoss : 0);
        var coins = hasGivenUp ? 0 : wins ? 60 + 20 * stars : 20;

        var isBest = own > player.BestScore;
        player.Battles++;
        player.Wins += wins ? 1 : 0;
        player.WinsInARow = wins ? player.WinsInARow + 1 : 0;
        player.LossesInARow = loses ? player.LossesInARow + 1 : 0;
        player.LongestRow = Math.Max(player.LongestRow, player.WinsInARow);
        player.BestScore = Math.Max(player.BestScore, own);
        player.ScoreInAll += own;
        player.Stars += stars;
        player.Cups += cups;
        player.MaxCups = Math.Max(player.MaxCups, player.Cups);
        player.Coins += coins;
        return new Settlement
        {
            myScore = own,
            oppositeScore = other,
            win = wins,
            result = wins || loses ? 0 : DrawCode,
            star = stars,
            cardId = side.Card,
            isHighScore = isBest,
            rewardCup = cups,
            cup = player.Cups,
            totalCup = player.Cups,
            maxCup = player.MaxCups,
            coins = coins,
            rewardCoins = coins,
            totalCoin = player.Coins,
        };
    }
}
