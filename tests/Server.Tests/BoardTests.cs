using System.Text.Json;
using Vellaro.Server.Battle;

namespace Server.Tests;

public class BoardTests
{
    [Fact]
    public void Boards_are_plain_at_first_and_then_bring_something_else_each_time()
    {
        var seeds = Enumerable.Range(1, BattleBoard.KindCount).ToArray();
        Assert.All(seeds, seed => Assert.Equal(("", ""), (BattleBoard.Of(seed, 1).Element, BattleBoard.Of(seed, 1).Modes)));
        Assert.Equal(seeds.Length, seeds.Select(seed => IdOf(BattleBoard.Of(seed, 2))).Distinct().Count());
    }

    private static int IdOf(BattleBoard board)
    {
        var root = JsonDocument.Parse(board.Element != "" ? board.Element : board.Modes).RootElement;
        return (board.Element != "" ? root : root[0]).GetProperty("id").GetInt32();
    }
}
