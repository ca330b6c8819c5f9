using Vellaro.Match3;
using Vellaro.Match3.Datas;
using Vellaro.Match3.Views;
using static Vellaro.Tests.Battle.BattleScreen;

namespace Vellaro.Tests.Battle;

/// <summary>The skill that shoots at cells away from the border, used by the computer.</summary>
public sealed class FireworksTests : IDisposable
{
    private const int Shots = 8;

    private readonly BattleScreen _screen = new();
    private readonly List<ItemView> _struck = [];

    private static GridPresenter Grid => Controller.LevelPresenter.GridPresenter;
    private static FireworksView Skill => (FireworksView)Controller.CardPresenter!.OpRole!;
    private static List<CellView> FireCells => Field<List<CellView>>(Skill, "_fireCells");
    private static List<CellView> Inner =>
        Grid.ExistingCells.FindAll(c => c.X > 0 && c.Y > 0 && c.X < Grid.Width - 1 && c.Y < Grid.Height - 1);

    public void Dispose() => _screen.Dispose();

    /// <summary>Treasures are never shot at. Fewer targets mean fewer shots, and without any no random number is drawn.</summary>
    [Theory]
    [InlineData(25)]
    [InlineData(6)]
    [InlineData(2)]
    [InlineData(0)]
    public void Each_shot_hits_a_different_inner_cell(int targets)
    {
        Inner.Skip(targets).ToList().ForEach(c => c.MatchItem!.ItemType = ItemType.Treasure);
        var (seed, isOver) = (RandomTool.GetSeed(), false);
        SignalBus.OnSkillFinish += () =>
        {
            isOver = true;
            Assert.All(Grid.TotalCells, c => Assert.Equal(0, c.LockCount));
            Assert.Equal(targets == 0, seed == RandomTool.GetSeed());
        };
        Fire();
        var aimed = new Dictionary<CellView, ItemView>();
        var done = GameLoop.StepUntil(() =>
        {
            foreach (var cell in FireCells)
                aimed.TryAdd(cell, cell.MatchItem!);
            return isOver;
        }, 15);
        Assert.True(done, $"{Field<int>(Skill, "_openShots")} shots are still open at {string.Join(' ', FireCells.Select(c => $"{c.X},{c.Y}:{c.MatchItem?.ItemType}"))}; {_struck.Count} struck");
        Assert.Equal(Math.Min(targets, Shots), FireCells.Count);
        Assert.Distinct(FireCells);
        Assert.Subset(Inner.Take(targets).ToHashSet(), FireCells.ToHashSet());
        Assert.Subset(_struck.ToHashSet(), aimed.Values.ToHashSet());
        Assert.Equal(1, BattleInfo.OpInfo!.RoundSkillCount);
    }

    /// <summary>The end of a battle removes the bullseye; a shot already fired still hits, and no other follows.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    public void Ending_the_skill_early_leaves_no_effects_behind(int shots)
    {
        Fire();
        Assert.True(GameLoop.StepUntil(() => FireCells.Count == shots, 10));
        var last = FireCells[^1].MatchItem!;
        Pass(0.1);
        Skill.QuitCard();
        Pass(3);
        Assert.Equal((shots, shots > 1, 0), (FireCells.Count, _struck.Contains(last), BattleInfo.OpInfo!.RoundSkillCount));
        foreach (var name in (string[])["bullseye", "hole"])
            Assert.All(Skill.Transform.Children.Where(t => t.Object.Name.StartsWith(name)), t => Assert.False(t.Object.ActiveSelf));
    }

    private void Fire()
    {
        BattleInfo.GenInfo!.SidePlayer = BattleInfo.OpInfo!.UserId;
        SignalBus.OnExplodeItem += _struck.Add;
        SignalBus.OnSkill!();
        Skill.ExecuteCard();
    }
}
