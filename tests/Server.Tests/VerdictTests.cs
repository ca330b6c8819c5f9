using Vellaro.Server.Battle;
using Vellaro.Server.Players;

namespace Server.Tests;

public class VerdictTests
{
    private const int Rounds = 2, Moves = 2;

    /// Before the last turn, both had reported 30 to 20. Only the second side can score in it.
    [Theory]
    [InlineData("30:50", "30:50", "30:50")]
    [InlineData("30:25", "30:20000", "30:25")]
    [InlineData("20000:0", "30:50", "30:50")]
    [InlineData("45:25", "30:25", "30:25")]
    [InlineData("30:25", "30:50", "0:0")]
    [InlineData("45:25", "31:50", "0:0")]
    public void Earlier_reports_decide_between_two_different_results(string first, string second, string truth)
    {
        var verdict = Verdict.OfReports(Play(10, 30, 50), [Read(first), Read(second)], [new Player(), new Player()]);
        Assert.Equal((null, truth), (verdict.Loser, string.Join(':', verdict.Scores)));
    }

    /// A single false report costs nobody a battle, and players aren't doubted for ever.
    [Fact]
    public void Players_whose_results_often_differ_are_not_believed()
    {
        var liar = new Player();
        string Judge(Player honest) => string.Join(':', Verdict.OfReports(Play(10, 30, 50), [[30, 25], [30, 50]], [honest, liar]).Scores);
        Assert.Equal(["0:0", "0:0", "30:25"], Enumerable.Range(0, 3).Select(_ => Judge(new Player())));
        for (var i = 0; i < 3; i++)
            Verdict.OfReports(Play(), [[30, 25], [30, 25]], [new Player(), liar]);
        Assert.Equal("0:0", Judge(new Player()));
    }

    /// The side that has to act if both fall silent in the second turn, in which the second side moves.
    [Theory]
    [InlineData("", 1)]
    [InlineData("second is ready", 1)]
    [InlineData("first is ready", 1)]
    [InlineData("move, move, second is ready", null)]
    [InlineData("time up, second is ready", 0)]
    public void If_both_sides_fall_silent_the_one_that_has_to_act_loses(string events, int? debtor)
    {
        var progress = new Progress(Rounds, Moves);
        Reach(progress, 1, 0);
        Reach(progress, 2, 0);
        foreach (var happened in events.Split(", "))
            switch (happened)
            {
                case "move":
                    progress.Move(1);
                    break;
                case "time up":
                    progress.RunOutOfTime(1);
                    break;
                case "first is ready" or "second is ready":
                    progress.Reach(happened[0] == 'f' ? 0 : 1, 2, 1, 0);
                    // The turn after that can't be reached yet.
                    progress.Reach(happened[0] == 'f' ? 0 : 1, 2, 2, 0);
                    break;
            }
        Assert.Equal(debtor, progress.FindDebtor());
        Assert.False(progress.IsLastTurn);
    }

    /// `points`: of both sides together, at the beginning of each turn after the first.
    private static Progress Play(params int[] points)
    {
        var progress = new Progress(Rounds, Moves);
        foreach (var (turn, reported) in points.Prepend(0).Index())
            Reach(progress, turn + 1, reported);
        return progress;
    }

    private static void Reach(Progress progress, int turn, int points)
    {
        progress.Reach(0, (turn + 1) / 2, 2 - turn % 2, points);
        progress.Reach(1, (turn + 1) / 2, 2 - turn % 2, points);
    }

    private static int[] Read(string scores) => [.. scores.Split(':').Select(int.Parse)];
}
