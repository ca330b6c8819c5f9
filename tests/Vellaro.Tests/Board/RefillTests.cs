/*
 * Checks how columns fill up again after cells have been cleared. Start brings a battle to the
 * point where it takes input; Refill then explodes cells, opens the drop and steps the loop until
 * nothing falls. Tests that must change something between these steps call Explode,
 * OpenDropAndCreate and Settle themselves, in that order. Cell 0 of a column is the top, where new
 * pieces enter.
 */
using Vellaro.Match3;
using Vellaro.Match3.Datas;
using Vellaro.Match3.Services;
using Vellaro.Match3.Utilities;

namespace Vellaro.Tests.Board;

public class RefillTests
{
    private const string Input = "CheckInputState";

    [Fact]
    public void Pieces_above_a_gap_fall_and_new_ones_follow_in_order()
    {
        using var battle = Start(PlayType.NetPlayer);
        var column = battle.Level.CellPresenter.CellColumns[2].Cells;
        // Copied now, because the cells hold other pieces after the refill and a lazy query would
        // read those.
        var above = column.Take(3).Select(c => c.MatchItem).ToArray();
        var below = column.Skip(6).Select(c => c.MatchItem).ToArray();
        var coming = battle.Level.PreCreatedColors[2].Take(3).ToArray();
        Refill(battle, column.Skip(3).Take(3));
        // The first colour of the queue falls deepest: a, b, c in the queue stand as c, b, a from
        // the top.
        Assert.Equal(coming.Reverse(), column.Take(3).Select(c => c.MatchItem!.ColorType));
        // The gap was cells 3 to 5, so the pieces from 0 to 2 now lie there and those from 6 on
        // have not moved.
        Assert.Equal([.. above, .. below], column.Skip(3).Select(c => c.MatchItem));
        Assert.All(column, c => Assert.Equal((c, c.Position), (c.MatchItem!.Cell, c.MatchItem.Position)));
    }

    /// <summary>A locked cell keeps its piece, and the pieces above fall past it.</summary>
    [Fact]
    public void Pieces_fall_past_a_locked_cell()
    {
        using var battle = Start(PlayType.NetPlayer);
        var column = battle.Level.CellPresenter.CellColumns[0].Cells;
        var (held, above) = (column[4].MatchItem, column[3].MatchItem);
        Explode(battle, column.Skip(5).Take(1));
        // The lock is held only during OpenDropAndCreate, which is where the targets of the fall
        // are chosen. The piece of cell 3 passes cell 4 and lands in cell 5.
        column[4].LockCount++;
        battle.Level.CellPresenter.OpenDropAndCreate(false);
        column[4].LockCount--;
        Settle(battle);
        Assert.Equal((held, above), (column[4].MatchItem, column[5].MatchItem));
    }

    /// <summary>Its cell was counted when the match that made it exploded, so a new piece is already waiting for it.</summary>
    [Fact]
    public void A_special_piece_marked_for_removal_makes_room_for_the_waiting_piece()
    {
        using var battle = Start(PlayType.NetPlayer);
        var column = battle.Level.CellPresenter.CellColumns[3].Cells;
        // Asks for one new piece while the column is still full, so the piece has to wait at the
        // entry.
        battle.Level.CellPresenter.Add2StartCellCounts(column[0]);
        battle.Level.CellPresenter.OpenDropAndCreate(false);
        Settle(battle);
        var waiting = Assert.Single(column[0].PrecreateItems!);
        // The mark goes on before the explosion; the empty waiting list at the end shows that no
        // second piece was made for this cell.
        column[5].MatchItem!.IsSpecialCreated = true;
        Refill(battle, [column[5]]);
        Assert.Equal(waiting, column[0].MatchItem);
        Assert.Empty(column[0].PrecreateItems!);
    }

    /// <summary>The second piece of a refill waits two places from its entry.</summary>
    [Theory]
    [InlineData(Direction.Down, 0, 4)]
    [InlineData(Direction.Up, 0, -4)]
    [InlineData(Direction.Left, -4, 0)]
    [InlineData(Direction.Right, 4, 0)]
    public void New_pieces_wait_in_a_row_outside_their_entry(Direction way, int right, int up)
    {
        using var battle = Start(PlayType.NetPlayer);
        var entry = battle.Level.GridPresenter[3, 0]!;
        entry.Direction = way;
        var piece = battle.Level.ItemPresenter.CreateStartColorItem(null, entry, 2, 0, 0, false)!;
        // Two places are 4 units, so one cell measures 2. Down puts the piece above its entry and
        // Up below it, but Left puts it to the left and Right to the right: the two axes follow
        // opposite signs.
        Assert.Equal(entry.Position + new Vector3(right, up, 0), piece.Position);
    }

    public static TheoryData<string> Levels => new(HeadlessBattle.Levels.Value.Select(l => l.Name));

    /// <summary>Against the computer, new pieces never match by luck; any matches were there before or fell together.</summary>
    [Theory]
    [MemberData(nameof(Levels))]
    public void Against_the_computer_new_pieces_match_nothing(string level)
    {
        using var battle = Start(PlayType.LocalAI, level);
        // A fixed seed repeats the same 30 refills, so the round number in a failure message can
        // be reproduced.
        var random = new Random(5);
        for (var i = 0; i < 30; i++)
        {
            // Taken anew in each round, since matches may stay on the board and pieces that were
            // new a round ago are now old.
            var before = battle.Level.ItemPresenter.Items.ToHashSet();
            var at = battle.Level.GridPresenter.ExistingCells[random.Next(battle.Level.GridPresenter.ExistingCells.Count)];
            Refill(battle, at.Cross);
            var ready = DetectUtil.CheckMatch()!.SelectMany(m => m.ComboCells).Where(c => !before.Contains(c.MatchItem!));
            Assert.True(!ready.Any(), $"{i}: {string.Concat(ready)}\n{BoardCare.Describe(battle.Level)}");
        }
    }

    [Fact]
    public void The_queue_of_new_colours_has_no_repeats_and_grows_on_demand()
    {
        using var battle = Start(PlayType.NetPlayer);
        var queue = battle.Level.PreCreatedColors[1];
        var length = queue.Count;
        // Colour values start at 2, so with colorNum = 4 they run from 2 to 5.
        Assert.All(queue, c => Assert.InRange((int)c, 2, BattleInfo.InitInfo.colorNum + 1));
        Assert.All(queue.Zip(queue.Skip(1)), pair => Assert.NotEqual(pair.First, pair.Second));
        // The call has to come first: it lengthens the queue, and only then does the index on the
        // right exist.
        Assert.Equal(battle.Level.DoGetPreCreatedColor(1, length + 5), queue[length + 5]);
        // The queue grows by 1000 colours at a time, not just by the 6 that were missing.
        Assert.Equal(length + 1000, queue.Count);
        // There is no column 99; asking for one gives Color1 instead of an exception.
        Assert.Equal(ColorType.Color1, battle.Level.DoGetPreCreatedColor(99, 0));
    }

    private static HeadlessBattle Start(PlayType playType, string level = "Level_1")
    {
        var battle = new HeadlessBattle(7, true, playType, level: level);
        Assert.True(battle.RunTo(Input));
        return battle;
    }

    private static void Refill(HeadlessBattle battle, IEnumerable<CellView> cells)
    {
        Explode(battle, cells);
        battle.Level.CellPresenter.OpenDropAndCreate(false);
        Settle(battle);
    }

    private static void Explode(HeadlessBattle battle, IEnumerable<CellView> cells)
    {
        var isDone = false;
        battle.Level.CellPresenter.ExplodeCells([.. cells], () => isDone = true, true, null);
        Assert.True(GameLoop.StepUntil(() => isDone, 5));
    }

    private static void Settle(HeadlessBattle battle) =>
        Assert.True(GameLoop.StepUntil(() => !battle.Level.CellPresenter.IsDropping(), 5), BoardCare.Describe(battle.Level));
}
