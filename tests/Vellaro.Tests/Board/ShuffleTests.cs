using Vellaro.Match3;
using Vellaro.Match3.Presenters;
using Vellaro.Match3.Utilities;
using Vellaro.Tests.Rules;

namespace Vellaro.Tests.Board;

public class ShuffleTests(BoardFixture board) : IClassFixture<BoardFixture>
{
    private const int Size = BoardFixture.Size;

    private ItemPresenter Pieces => board.Battle.Level.ItemPresenter;

    /// <summary>Besides a playable board, a room can ask for a possible large match, or for none. Some layouts allow neither.</summary>
    [Theory]
    [InlineData(0, 100, 200)]
    [InlineData(1, 285, 300)]
    [InlineData(2, 0, 15)]
    public void A_shuffled_board_holds_the_same_colours_and_can_be_played(int state, int fewestLarge, int mostLarge)
    {
        var random = new Random(state);
        var large = 0;
        for (var i = 0; i < 300; i++)
        {
            var input = new int[Size, Size];
            for (var at = 0; at < input.Length; at++)
                input[at / Size, at % Size] = i % 2 == 0 && random.Next(9) == 0 ? 0 : 2 + at % 5;
            var before = (int[,])input.Clone();
            RandomTool.SetSeed((uint)i + 1);
            var shuffled = Pieces.ShuffleDatas(input, 5, Size, Size, state);
            Assert.Equal(before, input);
            Assert.Equal(All(input).Order(), All(shuffled).Order());
            Assert.All(Enumerable.Range(0, input.Length), at => Assert.Equal(input[at / Size, at % Size] == 0, shuffled[at / Size, at % Size] == 0));
            Assert.Empty(PlainCheck.Matched(shuffled));
            var swaps = PlainCheck.Swaps(shuffled);
            Assert.NotEmpty(swaps);
            large += swaps.Values.Any(s => s >= ComboType.Line4H) ? 1 : 0;

            RandomTool.SetSeed((uint)i + 1);
            Assert.Equal(shuffled, Pieces.ShuffleDatas(input, 5, Size, Size, state));
        }
        Assert.InRange(large, fewestLarge, mostLarge);
    }

    [Fact]
    public void Shuffling_an_unplayable_layout_ends()
    {
        var three = new int[Size, Size];
        (three[0, 0], three[3, 3], three[6, 6]) = (2, 3, 4);
        Assert.Equal(All(three).Order(), All(Pieces.ShuffleDatas(three, 5, Size, Size, 2)).Order());
        var seed = RandomTool.GetSeed();
        Assert.Equal(new int[Size, Size], Pieces.ShuffleDatas(new int[Size, Size], 5, Size, Size, 0));
        Assert.Equal(seed, RandomTool.GetSeed());
    }

    /// <summary>Two of the checks for a possible move look beside the line. Both devices rely on what these let through.</summary>
    [Theory]
    [InlineData("4/5/4/.4", true)]
    [InlineData("4/5/4/4", false)]
    [InlineData("454b", false)]
    [InlineData("232b", true)]
    [InlineData("44/..4", true)]
    [InlineData(".4/4/4", false)]
    public void The_check_for_possible_moves_keeps_its_known_quirks(string rows, bool expected)
    {
        var colours = new int[4, 4];
        var lines = rows.Split('/');
        for (var y = 0; y < lines.Length; y++)
            for (var x = 0; x < lines[y].Length; x++)
                colours[x, y] = lines[y][x] switch { '.' => 0, 'b' => (int)ColorType.Color12, var digit => digit - '0' };
        Assert.Equal(expected, Pieces.HasPreMatched(colours, 4, 4, new ShuffleColor(colours, 4, 4)));
    }

    /// <summary>The pieces themselves change places, and the board is playable.</summary>
    [Fact]
    public void The_boards_pieces_move_to_their_new_places()
    {
        var pieces = board.Battle.Level.GridPresenter.ExistingCells.Select(c => c.MatchItem).ToHashSet();
        board.Write("1/1/2/2");
        var seconds = board.Battle.Level.ShuffleItems(false, 0);
        Assert.True(seconds > 0);
        GameLoop.Steps(Time.ToSteps(seconds) + 1);
        Assert.Equal(pieces, board.Battle.Level.GridPresenter.ExistingCells.Select(c => c.MatchItem).ToHashSet());
        Assert.All(board.Battle.Level.GridPresenter.ExistingCells, c => Assert.Equal((c, c.Position), (c.MatchItem!.Cell, c.MatchItem.Position)));
        Assert.Empty(DetectUtil.CheckMatch()!);
        Assert.True(DetectUtil.DetectAvailableSwaps());
    }

    private static IEnumerable<int> All(int[,] colours) => colours.Cast<int>();
}
