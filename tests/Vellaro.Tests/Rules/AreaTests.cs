using Vellaro.Match3;
using Vellaro.Match3.Utilities;

namespace Vellaro.Tests.Rules;

public class AreaTests(BoardFixture board) : IClassFixture<BoardFixture>
{
    private static readonly Dictionary<string, Func<CellView, List<CellView>>> Areas = new()
    {
        ["bomb"] = Match3Util.GetBombSquare,
        ["cross"] = c => Match3Util.GetCrossCells(c, null),
        ["rainbow"] = Match3Util.GetRainbowCells,
        ["sonic"] = Match3Util.GetSonicCells,
        ["skull"] = Match3Util.GetSkullCells,
        ["arrow"] = Match3Util.GetArrowCells,
        ["note"] = Match3Util.GetMusicalNoteExplodeCells,
    };

    [Theory]
    [InlineData("bomb", 0, 0, "(0,1)(1,1)(1,0)(0,2)(2,0)")]
    [InlineData("cross", 3, 3, "(0,3)(1,3)(2,3)(3,3)(4,3)(5,3)(6,3)(3,0)(3,1)(3,2)(3,4)(3,5)(3,6)")]
    [InlineData("sonic", 0, 0, "(0,1)(1,0)(0,2)(1,2)(2,0)(2,1)")]
    [InlineData("arrow", 4, 2, "(2,2)(1,2)(0,2)")]
    [InlineData("note", 6, 6, "(5,5)(4,4)(3,3)")]
    public void Areas_list_their_cells_in_order(string area, int x, int y, string expected)
    {
        board.Write("/");
        board[3, 2].MatchItem = area == "arrow" ? null : board[3, 2].MatchItem;
        board[x, y].MatchItem!.Direction = Direction.Left;
        Assert.Equal(expected, BoardFixture.Places(Areas[area](board[x, y])));
    }

    [Fact]
    public void Lightning_draws_its_random_numbers_in_a_fixed_order()
    {
        board.Write("/");
        Match3Util.ClearPreLightnings();
        RandomTool.SetSeed(99);
        var config = board.Battle.Controller.BattleConfig;
        var count = RandomTool.Range(config.LightningCountMin, config.LightningCountMax);
        var expected = new List<CellView>();
        while (expected.Count < count)
        {
            var row = RandomTool.Range(0, BoardFixture.Size);
            var cell = board[RandomTool.Range(0, BoardFixture.Size), row];
            if (!expected.Contains(cell))
                expected.Add(cell);
        }
        var after = RandomTool.GetSeed();

        RandomTool.SetSeed(99);
        Assert.Equal(expected, Match3Util.GetLightning());
        Assert.Equal(after, RandomTool.GetSeed());
    }

    [Fact]
    public void The_spiral_visits_every_place_once_from_the_middle()
    {
        var points = Match3Util.OrderCyclotronCells()!.ConvertAll(p => (p.X, p.Y));
        Assert.Equal([(3, 3), (4, 3), (4, 4), (3, 4), (2, 4), (2, 3), (2, 2)], points.Take(7));
        Assert.Equal((6, 0), points[^1]);
        Assert.Equal(49, points.Distinct().Count());
    }

    /// <summary>For cells, up means towards row 0; for the direction between two cells it is the other way round.</summary>
    [Fact]
    public void Up_means_the_opposite_for_cells_and_for_directions_between_them()
    {
        Assert.Equal(board[2, 2], Match3Util.GetCellByDirection(board[2, 3], Direction.Up));
        Assert.Equal(Direction.Down, Match3Util.GetDirectionBetweenCells(board[2, 3], board[2, 2]));
        Assert.Equal(Direction.Left, Match3Util.GetDirectionBetweenCells(board[2, 3], board[1, 3]));
        Assert.Equal(Direction.None, Match3Util.GetDirectionBetweenCells(board[2, 3], board[3, 4]));
    }

    [Fact]
    public void A_falling_piece_keeps_its_speed_when_its_path_changes()
    {
        var drops = new SceneObject("drops").AddComponent<DropManager>();
        var piece = new SceneObject("piece").Transform;
        var landed = 0;
        drops.Add2DropMovers(piece, () => landed++, new Vector3(0f, -1f, 0f));
        GameLoop.Steps(5);
        var (speed, at) = (drops.DropMovers[0].CurSpeed, piece.Position);
        drops.ChangeDropMovers(piece, () => landed += 10, new Vector3(0f, -1f, 0f), new Vector3(1f, -1f, 0f));
        Assert.Equal(speed, drops.DropMovers[0].StartSpeed);
        Assert.Equal(at, drops.DropMovers[0].StartPos);
        Assert.True(GameLoop.StepUntil(() => drops.DropMovers.Count == 0, 2));
        Assert.Equal((10, new Vector3(1f, -1f, 0f)), (landed, piece.Position));
    }
}
