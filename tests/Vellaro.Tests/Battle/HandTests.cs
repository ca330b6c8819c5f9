using Vellaro.Match3;
using Vellaro.Match3.Datas;
using Vellaro.Match3.Views;
using static Vellaro.Tests.Battle.BattleScreen;

namespace Vellaro.Tests.Battle;

/// Pointer input that comes too early, or is not a swipe.
public sealed class HandTests : IDisposable
{
    private readonly BattleScreen _screen = new();

    private static CellView Cell(int x, int y) => Controller.LevelPresenter.GridPresenter[x, y]!;

    public void Dispose() => _screen.Dispose();

    /// A swipe made while pieces are still settling runs as soon as they have landed.
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_swipe_made_too_early_runs_once_the_pieces_have_landed(bool staysSame)
    {
        var swap = Match3.Utilities.DetectUtil.DetectPossibleSwaps().First(s => s.ComboCells!.Append(s.MovedCell!).All(c => c.X < 6));
        var (from, to) = (swap.MovedCell!, swap.NativeCell!);
        var piece = from.MatchItem!;
        Controller.LevelPresenter.CellPresenter.ExplodeCell(Cell(6, 3), SignalBus.OnFinish!, null);
        Assert.True(GameLoop.StepUntil(() => State != "CheckInputState", 2));
        Drag(from.Position, to.Position);
        if (!staysSame)
            (from.MatchItem, Cell(6, 6).MatchItem, piece.Cell, Cell(6, 6).MatchItem!.Cell) = (Cell(6, 6).MatchItem, piece, Cell(6, 6), from);
        var steps = BattleInfo.UserInfo!.Step;
        Pass(1.5);
        Assert.Equal(staysSame ? steps - 1 : steps, BattleInfo.UserInfo.Step);
    }

    [Fact]
    public void Tapping_two_neighbours_shows_how_to_swap_them()
    {
        var hand = Field<FingerView>(Controller.LevelPresenter, "_fingerView");
        Tap(Cell(2, 2).Position);
        Pass(0.5);
        Assert.False(hand.Object.ActiveSelf);
        Tap(Cell(3, 2).Position);
        Pass(0.5);
        Assert.True(hand.Object.ActiveSelf);
        Pass(1);
        Assert.Equal(Cell(3, 2).Position.X, hand.Transform.Position.X, 0.01f);
    }
}
