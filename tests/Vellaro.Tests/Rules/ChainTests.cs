using Vellaro.Match3;
using Vellaro.Match3.Managers;
using Vellaro.Match3.Tools;
using Vellaro.Match3.Utilities;
using Vellaro.Tools;

namespace Vellaro.Tests.Rules;

public class ChainTests : IDisposable
{
    private readonly HeadlessBattle _battle = new(7, true, level: "Level_1");
    private int _completed;

    public ChainTests() => Assert.True(_battle.RunTo("CheckInputState"));

    public void Dispose() => _battle.Dispose();

    [Fact]
    public void A_bomb_sets_off_a_rocket_and_all_go_together()
    {
        Replace(3, 3, ItemType.Bomb);
        Replace(3, 5, ItemType.HRocket);
        ExplodeItemUtil.ExplodeCell(Cell(3, 3), () => _completed++, true);
        Assert.Equal(0, Empty().Count);
        GameLoop.Steps(120);
        Assert.Equal(1, _completed);
        Assert.Equal(Match3Util.GetBombSquare(Cell(3, 3)).Append(Cell(3, 3)).Union(Match3Util.GetRowCells(Cell(3, 5))).ToHashSet(), Empty().ToHashSet());
        Assert.All(Empty(), c => Assert.False(c.IsLocked));
    }

    /// <summary>The end is reported once, whatever the last cell does with its blast.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_end_of_a_chain_is_reported_once_even_if_its_last_piece_is_gone(bool isEmptied)
    {
        List<CellView> cells = [Cell(0, 0), Cell(1, 0), Cell(2, 0)];
        ExplodeItemUtil.ExplodeCells(cells, () => _completed++, true);
        if (isEmptied)
            Cell(2, 0).MatchItem!.IsExplodeAvailable = false;
        GameLoop.Steps(60);
        Assert.Equal(1, _completed);
        ExplodeItemUtil.ExplodeCells([], () => _completed++, true);
        Assert.Equal(2, _completed);
    }

    [Fact]
    public void A_chain_whose_owner_is_destroyed_unlocks_the_board()
    {
        var owner = new SceneObject("skill");
        ExplodeItemUtil.ExplodeCell(Cell(3, 3), () => _completed++, true, owner);
        Assert.True(Cell(3, 3).IsLocked);
        EngineObject.DestroyNow(owner);
        GameLoop.Steps(60);
        Assert.Equal((0, false, ItemState.Normal), (_completed, Cell(3, 3).IsLocked, Cell(3, 3).MatchItem!.ItemState));
    }

    [Theory]
    [InlineData(ItemType.Bomb, ItemType.HRocket, ItemType.HRocketBomb)]
    [InlineData(ItemType.HRocket, ItemType.VRocket, ItemType.HVRocket)]
    [InlineData(ItemType.Lightning, ItemType.Cross, ItemType.LightningCross)]
    public void Two_swapped_special_pieces_merge(ItemType moved, ItemType target, ItemType merged)
    {
        var (a, b) = (Replace(3, 3, moved), Replace(4, 3, target));
        _battle.Level.ExecSwipe(Cell(3, 3), Cell(4, 3));
        Assert.True(GameLoop.StepUntil(() => b.ItemType == merged, 1));
        Assert.Equal(ItemType.NormalColor, a.ItemType);
        Assert.True(_battle.RunTo("CheckInputState"));
    }

    [Theory]
    [InlineData("\"StartPoints\":[0,7,14,21,28,35,42]", "\"StartPoints\":[0,7,99]", "(14,1) lies outside")]
    [InlineData("\"StartPoints\":[0,7,14,21,28,35,42]", "\"StartPoints\":[7,0]", "(0,0) is out of order")]
    [InlineData("[{\"TileBlock\":1,\"Direction\":2}", "[{\"TileBlock\":1,\"Direction\":3}", "(0,0) drops no way")]
    [InlineData("{\"TileBlock\":1,\"Direction\":2},{\"TileBlock\":1,\"Direction\":2}]", "{\"TileBlock\":1,\"Direction\":2},{\"TileBlock\":1,\"Direction\":1}]", "fall in a circle")]
    [InlineData("[{\"TileBlock\":1,\"Direction\":2},{\"TileBlock\":1,\"Direction\":2}", "[{\"TileBlock\":1,\"Direction\":2},{\"TileBlock\":1,\"Direction\":7}", "two ways join below (1,0)")]
    public void A_level_that_cannot_be_played_names_its_cell(string text, string wrong, string expected)
    {
        var level = Json.Write(HeadlessBattle.Levels.Value[0]);
        Assert.Contains(text, level);
        var e = Assert.Throws<FormatException>(() => LevelCheck.Check(Json.Read<BattleLevel>(level.Replace(text, wrong))!));
        Assert.Contains(expected, e.Message);
    }

    private CellView Cell(int x, int y) => _battle.Level.GridPresenter[x, y]!;
    private List<CellView> Empty() => _battle.Level.GridPresenter.ExistingCells.FindAll(c => c.MatchItem == null);

    private ItemView Replace(int x, int y, ItemType type)
    {
        Cell(x, y).MatchItem!.RemoveItem();
        return _battle.Level.ItemPresenter.CreateItem(Cell(x, y), type, ColorType.Color3, CoverType.None, Direction.None, true)!;
    }
}
