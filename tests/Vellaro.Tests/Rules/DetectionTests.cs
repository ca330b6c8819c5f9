using Vellaro.Match3;
using Vellaro.Match3.Utilities;

namespace Vellaro.Tests.Rules;

public class DetectionTests(BoardFixture board) : IClassFixture<BoardFixture>
{
    [Theory]
    [InlineData("111", "Line3(0,0)(1,0)(2,0)")]
    [InlineData("1111", "Line4V(0,0)(1,0)(2,0)(3,0)")]
    [InlineData("1/1/1/1", "Line4H(0,0)(0,1)(0,2)(0,3)")]
    [InlineData("111111", "Line5(0,0)(1,0)(2,0)(3,0)(4,0)(5,0)")]
    [InlineData("1/1/111", "TL(0,2)(1,2)(2,2)(0,0)(0,1)")]
    [InlineData("11111/..1/..1", "Line5(0,0)(1,0)(2,0)(3,0)(4,0)(2,1)(2,2)@(0,0)")]
    [InlineData("111/1/111", "TL(0,0)(1,0)(2,0)(0,1)(0,2)(1,2)(2,2)")]
    [InlineData("11/11", "")]
    [InlineData("11-111", "Line3(3,0)(4,0)(5,0)")]
    [InlineData("..111/1/1/1/....222", "Line3(0,1)(0,2)(0,3) Line3(2,0)(3,0)(4,0) Line3(4,4)(5,4)(6,4)")]
    public void Existing_matches_are_found_with_their_shape_and_target(string rows, string expected)
    {
        board.Write(rows);
        var matches = DetectUtil.CheckMatch()!;
        Assert.Equal(expected, string.Join(' ', matches.Select(m =>
            m.MatchType + BoardFixture.Places(m.ComboCells) + (m.TargetCell == null ? "" : "@" + m.TargetCell))));
    }

    [Theory]
    [InlineData("1/1/.1/1", "Line4V(1,2)>(0,2)", "(0,2)(0,0)(0,1)(0,3)")]
    [InlineData("11.1/..1", "Line4H(2,1)>(2,0)", "(0,0)(1,0)(2,0)(3,0)")]
    [InlineData("1/1/.1/1/1", "Line5V(1,2)>(0,2)", "(0,2)(0,0)(0,1)(0,3)(0,4)")]
    [InlineData(".1/1.1/.1/.1", "Bomb5T(1,0)>(1,1)", "(1,1)(1,2)(1,3)(0,1)(2,1)")]
    [InlineData("..1/11/..1/..1", "Bomb5L(2,0)>(2,1)", "(0,1)(1,1)(2,1)(2,2)(2,3)")]
    [InlineData("..1/11.11/..1/..1", "Line5H(2,0)>(2,1)", "(0,1)(1,1)(2,1)(3,1)(4,1)")]
    [InlineData("1.1/.1", "Line3H(1,1)>(1,0)", "(0,0)(2,0)(1,0)")]
    public void Swaps_are_graded_by_the_match_they_make(string rows, string swap, string cells)
    {
        board.Write(rows);
        DetectUtil.UseNewDetect = true;
        var best = DetectUtil.DetectPossibleSwaps().MaxBy(c => c.ComboType)!;
        Assert.Equal(swap, $"{best.ComboType}{best.MovedCell}>{best.NativeCell}");
        Assert.Equal(cells, BoardFixture.Places(best.ComboCells!));
        Assert.True(DetectUtil.DetectAvailableSwaps());
    }

    [Theory]
    [InlineData("1/1/.1/1", ComboType.Line4H)]
    [InlineData("11.1/..1", ComboType.Line4V)]
    public void The_older_search_swaps_the_names_of_rows_and_columns_of_four(string rows, ComboType expected)
    {
        board.Write(rows);
        DetectUtil.UseNewDetect = false;
        var found = DetectUtil.DetectPossibleSwaps();
        DetectUtil.UseNewDetect = true;
        Assert.Equal(expected, found.Max(c => c.ComboType));
    }

    /// <summary>Plain rules on random boards, with and without gaps, settled or not.</summary>
    [Fact]
    public void Detectors_agree_with_the_plain_rules()
    {
        var random = new Random(1);
        for (var i = 0; i < 1000; i++)
        {
            var colours = new int[BoardFixture.Size, BoardFixture.Size];
            for (var place = 0; place < colours.Length; place++)
                colours[place % BoardFixture.Size, place / BoardFixture.Size] = i % 2 == 0 && random.Next(8) == 0 ? 0 : random.Next(2, 7);
            board.Battle.Lay(colours);
            Assert.Equal(PlainCheck.Matched(colours).Order(), DetectUtil.CheckMatch()!.SelectMany(m => m.ComboCells).Select(c => (c.X, c.Y)).Order());
            Assert.Equal(PlainCheck.Swaps(colours).Values.Order(), DetectUtil.DetectPossibleSwaps().Select(c => c.ComboType).Order());
        }
    }

    [Theory]
    [InlineData(ItemType.Bomb, ItemType.Lightning, 1)]
    [InlineData(ItemType.Bat, ItemType.NormalColor, 1)]
    [InlineData(ItemType.Bat, ItemType.Bat, 0)]
    [InlineData(ItemType.Compass, ItemType.Treasure, 0)]
    [InlineData(ItemType.Bomberman, ItemType.Bat, 0)]
    [InlineData(ItemType.Soccer, ItemType.Soccer, 1)]
    [InlineData(ItemType.Treasure, ItemType.Puffer, 1)]
    [InlineData(ItemType.Bomb, ItemType.NormalColor, 0)]
    public void Two_neighbouring_special_pieces_are_a_possible_swap(ItemType one, ItemType other, int expected)
    {
        // The corner, so that the pair has no further neighbours.
        board.Write("..-/--");
        (board[0, 0].MatchItem!.ItemType, board[1, 0].MatchItem!.ItemType) = (one, other);
        Assert.Equal(expected, DetectUtil.DetectPossibleSwaps().Count(c => c.ComboType == ComboType.SingleSpecial));
        board[0, 0].MatchItem!.Cover = new CoverView();
        Assert.DoesNotContain(DetectUtil.DetectPossibleSwaps(), c => c.ComboType == ComboType.SingleSpecial);
    }

    [Fact]
    public void A_bean_does_not_connect_different_colours()
    {
        board.Write("1b/..2");
        Assert.False(DetectUtil.DetectAvailableSwaps());
        board.Write("1b/..1");
        Assert.True(DetectUtil.DetectAvailableSwaps());
    }

    [Theory]
    [InlineData(".2/1b1/.2", "(0,1)(1,1)(2,1)", ColorType.Color1)]
    [InlineData("bbb22", "(0,0)(1,0)(2,0)(3,0)(4,0)", ColorType.Color2)]
    [InlineData("2b/..2", "", ColorType.Color12)]
    public void Beans_take_the_movers_colour_unless_another_one_matches_more(string rows, string expected, ColorType bean)
    {
        board.Write(rows);
        var beans = board.Battle.Level.GridPresenter.ExistingCells.Select(c => c.MatchItem).Where(i => i?.ItemType == ItemType.Bean).ToList();
        var first = beans[0]!;
        var matches = DetectUtil.CheckBeanMatch(beans!, board.Battle.Level.GridPresenter, true, true);
        Assert.Equal(expected, string.Join(' ', matches.Select(m => BoardFixture.Places(m.ComboCells))));
        Assert.Equal(bean, first.ColorType);
    }
}
