using System.Text.Json;
using Vellaro.Server.Battle;

namespace Server.Tests;

public class BoardTests
{
    [Fact]
    public void Boards_are_plain_at_first_and_then_bring_something_else_each_time()
    {
        Assert.All(Enumerable.Range(1, 50), seed => Assert.Equal(("", ""), (BattleBoard.Of(seed, 1).Element, BattleBoard.Of(seed, 1).Modes)));
        var ids = Enumerable.Range(1, 13).Select(seed => JsonDocument.Parse(BattleBoard.Of(seed, 2).Element).RootElement.GetProperty("id").GetInt32());
        Assert.Equal(Enumerable.Range(501, 13), ids.Order());
    }
}
