using Vellaro.Server.Players;

namespace Vellaro.Server.Battle;

/// How a battle between two players ended: one of them has left or given up, or the scores decide. In all lists here, the
/// side that moved first comes first.
internal sealed record Verdict(int? Loser, int[] Scores)
{
    private const string Doubts = "doubts";

    /// Two players who often tell different stories are not equally honest. Nobody is doubted for a single one.
    private const int MostDoubts = 1;

    /// `told`: the scores that each player reported; null for none.
    public static Verdict OfReports(Progress progress, int[]?[] told, Player[] players)
    {
        if (told[0] is { } scores && told[1] is { } others && scores.SequenceEqual(others))
        {
            foreach (var player in players)
                player.Ever[Doubts] = Math.Max(0, player.Ever.GetValueOrDefault(Doubts) - 1);
            return new Verdict(null, scores);
        }
        var possible = new[] { 0, 1 }.Where(side => told[side] is { } report && progress.Allows(report)).ToArray();
        var believed = possible.Length == 1 ? possible[0] : FindHonest(players);
        for (var side = 0; side < 2; side++)
            if (side != believed && told[side] != null)
                Doubt(players[side]);
        // Without a reason to believe one of them, it is a draw.
        return new Verdict(null, believed is { } honest && told[honest] is { } truth ? truth : [0, 0]);
    }

    /// Both keep silent, and each says that it is the other's turn.
    public static Verdict OfSilence(Progress progress, Player[] players)
    {
        var honest = FindHonest(players);
        for (var side = 0; side < 2; side++)
            if (side != honest)
                Doubt(players[side]);
        return honest is { } winner ? new Verdict(1 - winner, progress.Scores) : new Verdict(null, [0, 0]);
    }

    /// The one who is not doubted, if the other is.
    private static int? FindHonest(Player[] players) => players.Select(player => player.Ever.GetValueOrDefault(Doubts)).ToArray() switch
    {
        [0, > MostDoubts] => 0,
        [> MostDoubts, 0] => 1,
        _ => null,
    };

    private static void Doubt(Player player) => player.Ever[Doubts] = player.Ever.GetValueOrDefault(Doubts) + 1;
}
