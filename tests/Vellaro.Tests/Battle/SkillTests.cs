using Vellaro.Match3;
using Vellaro.Match3.Datas;
using Vellaro.Match3.Services;
using Vellaro.Match3.Views;
using static Vellaro.Tests.Battle.BattleScreen;

namespace Vellaro.Tests.Battle;

/// <summary>The skill that cuts through a row and a column, starting from its button.</summary>
public sealed class SkillTests : IDisposable
{
    private const string Input = "CheckInputState";

    private readonly BattleScreen _screen = new();

    private static PlayerData User => BattleInfo.UserInfo!;
    private static BaseSkillView Skill => Controller.CardPresenter!.UserRole!;
    private static GridPresenter Grid => Controller.LevelPresenter.GridPresenter;
    private static CellView Middle => Grid.ExistingCells.Find(c => c is { X: 3, Y: >= 3 })!;

    public void Dispose() => _screen.Dispose();

    [Fact]
    public void The_skill_clears_a_cross_and_the_turn_continues()
    {
        var target = Middle;
        // A cover takes the hit for its piece.
        var cross = Grid.ExistingCells.Where(c => (c.X == target.X || c.Y == target.Y) && c.MatchItem!.Cover == null).ToHashSet();
        var steps = User.Step;
        Fire();
        InputManager.Instance!.OnDown!(new SceneObject("no cell").Transform);
        Assert.True(Skill.IsCancelAvailable);

        void Strike(ItemView item) => cross.Remove(item.Cell!);
        SignalBus.OnExplodeItem += Strike;
        Tap(target.Position);
        Assert.False(Skill.IsCancelAvailable);
        Assert.True(GameLoop.StepUntil(() => State == Input, 30), State);
        SignalBus.OnExplodeItem -= Strike;
        Assert.Empty(cross);
        Assert.Equal((0, 1, steps, false), (User.Energy, User.RoundSkillCount, User.Step, Skill.IsSkillActivating));
        Assert.True(Net.IsEnergyAvailable && Controller.LevelPresenter.IsExtraMoveAvailable && InputManager.Instance.IsInputAvailable);
    }

    [Fact]
    public void Cancelling_the_skill_costs_nothing_and_frees_the_board()
    {
        Fire();
        Pass(0.3);
        Find("user/blue/cancel").GetComponent<Button>()!.Click();
        Pass(1);
        Assert.Equal((Input, User.MaxEnergy, 0), (State, User.Energy, User.RoundSkillCount));
        Tap(Middle.Position);
        Pass(3);
        Assert.Equal((Input, false), (State, Skill.IsSkillActivating));
        Fire();
        Assert.True(Skill.IsCancelAvailable);
    }

    /// <summary>On the watching device the skill waits for the other side's cell. However the wait ends, the board gets clicks
    /// again.</summary>
    [Theory]
    [InlineData("click")]
    [InlineData("take back")]
    [InlineData("quit")]
    [InlineData("end")]
    public void The_watching_device_stops_waiting_for_a_cell_when_the_skill_ends(string how)
    {
        Net.PlayType = PlayType.NetPlayer;
        BattleInfo.GenInfo!.SidePlayer = BattleInfo.OpInfo!.UserId;
        var (level, skill) = (Controller.LevelPresenter, Skill);
        skill.ExecuteCard();
        Assert.True(level.IsCardUpdateAvailable);
        Net.OnCellClick!(new CellClickData { X = -1, Y = 90 });
        Assert.True(level.IsCardUpdateAvailable);

        if (how == "click")
            Net.OnCellClick(new CellClickData { X = Middle.X, Y = Middle.Y });
        else if (how == "take back")
            skill.CancelCard();
        else if (how == "quit")
            skill.QuitCard();
        else
            EngineObject.DestroyNow(skill.Object);
        Assert.Equal((false, (object)level), (level.IsCardUpdateAvailable, Net.OnCellClick!.Target));
    }

    /// <summary>One second after the skill begins to wait. With nothing to pick it is cancelled, and no random number is drawn.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_computer_picks_a_plain_piece_if_there_is_one(bool hasPlain)
    {
        BattleInfo.GenInfo!.SidePlayer = BattleInfo.OpInfo!.UserId;
        if (!hasPlain)
            Grid.ExistingCells.ForEach(c => c.MatchItem!.ItemType = ItemType.Bomb);
        var struck = new List<ItemView>();
        SignalBus.OnExplodeItem += struck.Add;
        SignalBus.OnSkill!();
        Skill.ExecuteCard();
        var seed = RandomTool.GetSeed();
        Pass(0.9);
        Assert.True(Skill.IsCancelAvailable);
        Pass(0.2);
        Assert.Equal((false, hasPlain, !hasPlain), (Skill.IsCancelAvailable, Skill.IsSkillActivating, seed == RandomTool.GetSeed()));
        if (hasPlain)
            Assert.True(GameLoop.StepUntil(() => struck.Count > 0, 5));
        else
            Assert.Equal(BattleInfo.OpInfo.MaxEnergy, BattleInfo.OpInfo.Energy);
    }

    /// <summary>The end of a battle restores both sides' energy; a skill that finishes later changes nothing.</summary>
    [Fact]
    public void A_skill_that_finishes_after_the_battle_changes_nothing()
    {
        Fire();
        Skill.QuitCard();
        Skill.FinishCard();
        Assert.Equal((User.MaxEnergy, 0), (User.Energy, User.RoundSkillCount));
    }

    private static void Fire()
    {
        User.Energy = User.MaxEnergy;
        Hud.UserView.UpdateEnergy(User.Energy);
        Find("user/blue/energy/button").GetComponent<Button>()!.Click();
        GameLoop.Steps(2);
        Assert.Equal("SkillState", State);
    }
}
