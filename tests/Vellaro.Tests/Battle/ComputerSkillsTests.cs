using Orrin.Lua;
using Vellaro.Match3;
using Vellaro.Match3.Datas;
using ZEPHEngine.Lua;

namespace Vellaro.Tests.Battle;

public class ComputerSkillsTests
{
    /// <summary>On a board of both sides' colours, with this many leaves from the top left corner, none next to another.</summary>
    [Theory]
    [InlineData(110, 0, true)]
    [InlineData(103, 3, false)]
    [InlineData(103, 5, true)]
    [InlineData(104, 0, false)]
    [InlineData(104, 1, true)]
    [InlineData(128, 1, false)]
    [InlineData(128, 2, true)]
    [InlineData(132, 1, false)]
    [InlineData(132, 2, true)]
    public void A_skill_waits_until_it_has_something_to_do(int card, int leaves, bool isTime)
    {
        using var battle = Start(20);
        var left = leaves;
        foreach (var cell in battle.Level.GridPresenter.ExistingCells.OrderBy(c => c.Y).ThenBy(c => c.X))
        {
            var isLeaf = left > 0 && (cell.X + cell.Y) % 2 == 0;
            left -= isLeaf ? 1 : 0;
            cell.MatchItem!.ColorType = isLeaf ? ColorType.Color3 : cell.X % 2 == 0 ? ColorType.Color1 : ColorType.Color2;
        }
        Assert.Equal(isTime, Skills.CallStaticFunc<int, GridPresenter, bool>("IsTime", card, battle.Level.GridPresenter));
    }

    /// <summary>The rocket adds its row to the column that is cleared, but nothing to its own row. A weaker computer takes the third
    /// such cell.</summary>
    [Theory]
    [InlineData(20, 0)]
    [InlineData(10, 2)]
    public void The_computer_aims_a_blast_at_special_pieces(byte strength, int row)
    {
        using var battle = Start(strength);
        battle.Level.GridPresenter[3, 3]!.MatchItem!.ItemType = ItemType.HRocket;
        var cell = Skills.CallStaticFunc<int, GridPresenter, CellView>("BestCell", 110, battle.Level.GridPresenter)!;
        Assert.Equal((3, row), (cell.X, cell.Y));
    }

    /// <summary>The computer needs the card to know what to aim at.</summary>
    [Theory]
    [InlineData(107)]
    [InlineData(123)]
    public void Native_and_scripted_roles_know_their_card(int card)
    {
        using var screen = new BattleScreen(cast: $"rivalCard={card}");
        Assert.Equal(card, BattleScreen.Controller.CardPresenter!.OpRole!.CardId);
    }

    private static LuaTable Skills => LuaEnvManager.GetInstance()!.RequireAndGetLocalTable("Game/Battle/ComputerSkills")!;

    private static HeadlessBattle Start(byte strength)
    {
        var battle = new HeadlessBattle(1, true, level: "Level_1");
        BattleInfo.InitInfo.robotLevel = strength;
        Assert.True(battle.RunTo("CheckInputState"));
        return battle;
    }
}
