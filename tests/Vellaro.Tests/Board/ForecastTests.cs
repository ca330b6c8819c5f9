using Vellaro.Match3;
using Vellaro.Match3.Utilities;
using Vellaro.Tests.Rules;

namespace Vellaro.Tests.Board;

/// <summary>What a move is expected to score, and what it does.</summary>
public sealed class ForecastTests : IDisposable
{
    private readonly HeadlessBattle _battle;

    public ForecastTests()
    {
        TestContent.Open();
        _battle = new HeadlessBattle(7, true, level: "Level_1");
        Assert.True(_battle.RunTo("CheckInputState"));
    }

    public void Dispose() => _battle.Dispose();

    /// <summary>The piece in the middle is moved up. There are other special pieces in the way of most of them.</summary>
    [Theory]
    [InlineData(ItemType.Bomb, ItemType.Bomb)]
    [InlineData(ItemType.Bomb, ItemType.HRocket)]
    [InlineData(ItemType.VRocket, ItemType.HRocket)]
    [InlineData(ItemType.Cross, ItemType.VRocket)]
    [InlineData(ItemType.Bat, ItemType.NormalColor)]
    [InlineData(ItemType.VRocket, ItemType.Bat)]
    [InlineData(ItemType.Bat, ItemType.Bomb)]
    public void Two_pieces_that_go_off_together_score_what_a_look_told(ItemType moved, ItemType target)
    {
        FlowTests.Paint(_battle, "");
        var (grid, cells) = (_battle.Level.GridPresenter, _battle.Level.ItemPresenter);
        var (from, to) = (grid[3, 3]!, grid[3, 2]!);
        foreach (var (cell, type) in new[] { (from, moved), (to, target), (grid[3, 6]!, ItemType.HRocket), (grid[1, 2]!, ItemType.Bomb) })
        {
            var colour = type == ItemType.Bat ? ColorType.None : cell.MatchItem!.ColorType;
            cell.MatchItem!.RemoveItem();
            cells.CreateItem(cell, type, colour, CoverType.None, Direction.None, true);
        }
        var (board, seed) = (BoardCare.Describe(_battle.Level), RandomTool.GetSeed());
        var look = new ChainLook(_battle.Level, false);
        look.Merge(from, to);
        look.Spread();
        Assert.Equal((board, seed), (BoardCare.Describe(_battle.Level), RandomTool.GetSeed()));

        var points = 0;
        SignalBus.OnExplodeItem += item => points += item.Score * item.Multiple;
        _battle.Level.ExecSwipe(from, to);
        Assert.True(_battle.RunTo("IsDroppingState"));
        Assert.Equal(points, look.Points);
    }
}
