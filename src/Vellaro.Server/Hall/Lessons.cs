using Vellaro.Server.Players;

namespace Vellaro.Server.Hall;

/// <summary>The first battles, which scripts settle. Each gives a reward once, whether won, lost, or left out to play with a
/// friend.</summary>
internal static class Lessons
{
    private const int Cups = 30;

    /// <summary>The next battle with the guide; after the last one the player is free. So are players who have been in any other
    /// battle, because they began before there were lessons or have played with a friend.</summary>
    public static int Level(Call call)
    {
        var (steps, taken) = (Paths.Steps(call.World.Tables, Paths.Lessons).Count(), Paths.Of(call.Player, Paths.Lessons).Free);
        return call.Player.Battles > taken.Count ? steps + 1 : taken.Count > 0 ? taken.Max() + 1 : 1;
    }

    public static object Settle(Call call)
    {
        var (player, level) = (call.Player, call.Number("level"));
        var state = Paths.Of(player, Paths.Lessons);
        state.Points = int.MaxValue;
        if (state.Free.Contains(level) || Paths.Steps(call.World.Tables, Paths.Lessons).All(step => step.Number("step") != level))
            return Answer(player, 0, 0);
        var coins = Paths.Take(call, state, Paths.Lessons, level, Source.Free).productList.Where(good => good.id == Good.Coin).Sum(good => good.count);
        // A lesson that was left out has no end.
        if (call.Text("endTime") != "")
            Count(player, call.Number("star") > 0, Battle.BattleRules.Score(call.Number("score")));
        player.CupsBefore = player.Cups;
        player.Cups += Cups;
        player.MaxCups = Math.Max(player.MaxCups, player.Cups);
        return Answer(player, Cups, coins);
    }

    private static void Count(Player player, bool isWon, int score)
    {
        player.Battles++;
        if (isWon)
        {
            player.Wins++;
            player.EmptyWins++;
        }
        player.BestScore = Math.Max(player.BestScore, score);
        player.ScoreInAll += score;
    }

    private static object Answer(Player player, int cups, int coins) => new
    {
        rewardCup = cups,
        rewardCoin = coins,
        cup = player.Cups,
        coin = player.Coins,
        maxCup = player.MaxCups,
        rewardList = "",
    };
}
