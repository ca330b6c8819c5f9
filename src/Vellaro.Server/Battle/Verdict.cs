using Vellaro.Server.Players;

namespace Vellaro.Server.Battle;

/// The outcome of a battle between two players: one of them left or gave up, or the scores decide. All lists here start with
/// the side that moved first.
internal sealed record Verdict(int? Loser, int[] Scores)
{
    private const string Doubts = "doubts";

    /// Players whose reports often differ from those of their rivals are doubted. A single case doesn't count.
    private const int MostDoubts = 1;

    /// `reports`: the scores that each player reported, or null.
    public static Verdict OfReports(Progress progress, int[]?[] reports, Player[] players)
    {
        if (reports[0] is { } scores && reports[1] is { } others && scores.SequenceEqual(others))
        {
            foreach (var player in players)
                player.Ever[Doubts] = Math.Max(0, player.Ever.GetValueOrDefault(Doubts) - 1);
            return new Verdict(null, scores);
        }
        var possible = new[] { 0, 1 }.Where(side => reports[side] is { } report && progress.Allows(report)).ToArray();
        var believed = possible.Length == 1 ? possible[0] : FindHonest(players);
        for (var side = 0; side < 2; side++)
            if (side != believed && reports[side] != null)
                Doubt(players[side]);
        // Without a reason to believe either of them, it's a draw.
        return new Verdict(null, believed is { } honest && reports[honest] is { } truth ? truth : [0, 0]);
    }

    /// Both are silent, and each says that it's the other's turn.
    public static Verdict OfSilence(Progress progress, Player[] players)
    {
        var honest = FindHonest(players);
        for (var side = 0; side < 2; side++)
            if (side != honest)
                Doubt(players[side]);
        return honest is { } winner ? new Verdict(1 - winner, progress.Scores) : new Verdict(null, [0, 0]);
    }

    /// The player who is not doubted while the other one is; null if there is no such difference.
    private static int? FindHonest(Player[] players) => players.Select(player => player.Ever.GetValueOrDefault(Doubts)).ToArray() switch
    {
        [0, > MostDoubts] => 0,
        [> MostDoubts, 0] => 1,
        _ => null,
    };

    private static void Doubt(Player player) => player.Ever[Doubts] = player.Ever.GetValueOrDefault(Doubts) + 1;
}
