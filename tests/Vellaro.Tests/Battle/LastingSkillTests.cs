using Vellaro.Match3;
using Vellaro.Match3.Datas;
using Vellaro.Match3.Views;
using static Vellaro.Tests.Battle.BattleScreen;
using MatchType = Vellaro.Match3.MatchType;

namespace Vellaro.Tests.Battle;

/// <summary>Skills that leave something on the board until the turn ends.</summary>
public sealed class LastingSkillTests : IDisposable
{
    private BattleScreen? _screen;

    private static GridPresenter Grid => Controller.LevelPresenter.GridPresenter;
    private static List<ItemView> Pieces => Controller.LevelPresenter.ItemPresenter.Items;

    public void Dispose() => _screen?.Dispose();

    [Fact]
    public void A_flower_bed_touched_by_a_match_explodes_again()
    {
        Use(121);
        var skill = (CarnationView)Controller.CardPresenter!.UserRole!;
        var bed = Grid.ExistingCells.FindAll(skill.IsInBed);
        Assert.Equal(4, bed.Count);
        var (three, four) = (Match(MatchType.Line3, bed[0]), Match(MatchType.Line4H, bed[3]));
        var away = Match(MatchType.Line4H, Grid.ExistingCells.Find(c => !skill.IsInBed(c))!);

        Assert.Equal((null, null), Answer([away]));
        Assert.Equal(bed, Grid.ExistingCells.FindAll(skill.IsInBed));

        var (cells, taken) = Answer([three, away, four]);
        Assert.Equal([four], taken!);
        Assert.Equal(Grid.ExistingCells.Where(c => bed.Exists(b => b.X == c.X || b.Y == c.Y)).ToHashSet(), cells!.ToHashSet());
        Assert.Equal(cells!.Count, cells.Distinct().Count());
        Assert.Null(SignalBus.OnSkillCarnation);
    }

    [Fact]
    public void The_magnet_adds_three_pieces_and_disappears_after_the_turn()
    {
        Use(127);
        Assert.Equal((1, 3), (Pieces.Count(p => p.ItemType == ItemType.Bomberman), Pieces.Count(p => p is { IsOneTurn: true, ItemType: not ItemType.Bomberman })));
        EndTurn();
        Assert.DoesNotContain(Pieces, p => p.IsOneTurn || p.ItemType == ItemType.Bomberman);
    }

    [Fact]
    public void Bones_fly_on_and_are_skulls_until_the_turn_ends()
    {
        Use(126);
        Assert.Equal(3, Pieces.Count(p => p is { IsOneTurn: true, ItemType: ItemType.Skull }));
        EndTurn();
        Assert.DoesNotContain(Pieces, p => p.ItemType == ItemType.Skull);
    }

    /// <summary>The skill is notified of the swap first, and must hand it back.</summary>
    [Theory]
    [InlineData(114)]
    [InlineData(127)]
    public void A_swap_without_a_match_still_costs_nothing(int card)
    {
        Use(card);
        var steps = BattleInfo.UserInfo!.Step;
        var from = Grid.ExistingCells.Find(c => Colour(c) != ColorType.None && Colour(c) == Colour(c.Right))!;
        var piece = from.MatchItem;
        for (var misses = 1; misses <= 2; misses++)
        {
            Controller.LevelPresenter.ExecSwipe(from, from.Right!);
            Assert.NotEqual("CheckInputState", State);
            Assert.True(GameLoop.StepUntil(() => State == "CheckInputState", 10), State);
            Assert.Equal((piece, steps, misses), (from.MatchItem, BattleInfo.UserInfo.Step, Controller.LevelPresenter.BattleStoredData.MissCount));
        }
    }

    private static ColorType Colour(CellView? cell) =>
        cell?.MatchItem is { ItemType: ItemType.NormalColor, Cover: null } piece ? piece.ColorType : ColorType.None;

    private static MatchCombo Match(MatchType type, CellView cell) => new() { MatchType = type, ComboCells = [cell] };

    private static (List<CellView>?, List<MatchCombo>?) Answer(List<MatchCombo> matches)
    {
        (List<CellView>?, List<MatchCombo>?)? answer = null;
        SignalBus.OnSkillCarnation!(matches, (cells, taken) => answer = (cells, taken));
        Assert.True(GameLoop.StepUntil(() => answer != null, 5));
        return answer!.Value;
    }

    private static void EndTurn()
    {
        var side = BattleInfo.GenInfo!.SidePlayer;
        Assert.True(GameLoop.StepUntil(() => BattleInfo.GenInfo.SidePlayer != side, 60), State);
    }

    private void Use(int card)
    {
        _screen = new BattleScreen(7, $"card={card} energy=1");
        var user = BattleInfo.UserInfo!;
        user.Energy = user.MaxEnergy;
        Controller.LevelPresenter.Card(user.UserId!);
        GameLoop.Steps(2);
        Assert.True(GameLoop.StepUntil(() => State == "CheckInputState", 40), State);
    }
}
