/*
 * Feeds pointer positions to a headless battle and checks which two cells the board takes as a
 * move and what it records for the other device. The constructor adds a camera and an InputManager
 * and runs the battle to CheckInputState, where every test begins. Press and Release set the
 * static Pointer and step the game loop, so a drag is a series of Press calls on one cell with
 * growing offsets. Tests about refusals, lessons and brushes skip the pointer and call the level,
 * the InputManager or the CellPresenter directly. Screen and Pointer are static, so Dispose sets
 * them again for whatever test runs next.
 */
using Vellaro.Match3;
using Vellaro.Match3.Utilities;

namespace Vellaro.Tests.Board;

/// <summary>From the finger on the glass to the move on the board.</summary>
public sealed class MoveTests : IDisposable
{
    private const int X = 3;
    private const int Y = 3;

    private readonly HeadlessBattle _battle = new(7, true, level: "Level_1");
    private readonly SceneObject _devices = new("devices");
    private readonly Camera _camera;

    public MoveTests()
    {
        Screen.SetSize(1080, 1920);
        _camera = _devices.AddComponent<Camera>();
        _devices.AddComponent<InputManager>();
        // The pointer must start released, or a press left by another test could count as the
        // start of a drag.
        Pointer.Feed(Vector2.Zero, false);
        Assert.True(_battle.RunTo("CheckInputState"));
    }

    public void Dispose()
    {
        EngineObject.DestroyNow(_devices);
        _battle.Dispose();
        Screen.SetSize(540, 960);
        Pointer.Feed(Vector2.Zero, false);
    }

    /// <summary>Into the next cell, or just far enough towards it.</summary>
    [Theory]
    [InlineData(0, 1, 0, -1)]
    [InlineData(0, -1, 0, 1)]
    [InlineData(1, 0, 1, 0)]
    [InlineData(-1, 0, -1, 0)]
    public void Dragging_a_piece_moves_it_in_the_direction_of_the_pointer(int right, int up, int columns, int rows)
    {
        foreach (var pixels in (int[])[70, 152])
        {
            // The first pass has already made a move, so the second has to wait until the battle
            // takes input again.
            Assert.True(_battle.RunTo("CheckInputState"));
            // Clears the pair of the previous pass; otherwise the null check after the 20 pixel
            // drag would see old cells.
            _battle.Level.CellPresenter.ResetMovedCells();
            Press(Cell(X, Y), Vector2.Zero);
            Press(Cell(X, Y), new Vector2(right, up) * 20f);
            Assert.Null(_battle.Level.CellPresenter.MovedCell0);
            Press(Cell(X, Y), new Vector2(right, up) * pixels);
            // Rows are counted from the top while up is positive on screen: up = 1 goes with rows
            // = -1, so the drag leads from (3,3) to (3,2).
            Assert.Equal((Cell(X, Y), Cell(X + columns, Y + rows)), (_battle.Level.CellPresenter.MovedCell0, _battle.Level.CellPresenter.MovedCell1));
            Assert.Equal((X, Y, X + columns, Y + rows), Sent());
            Release();
        }
    }

    /// <summary>A move that this board refuses must not run on the other one.</summary>
    [Fact]
    public void A_move_that_cannot_run_is_not_sent()
    {
        // Three refusals follow: a locked target, a diagonal neighbour and a step off the board.
        Cell(X + 1, Y).LockCount++;
        var operations = BattleRecord.Current.Operations.Count;
        _battle.Level.HandleSwipe(Cell(X, Y).transform!, Cell(X + 1, Y).transform!);
        _battle.Level.HandleSwipe(Cell(X, Y).transform!, Cell(X + 1, Y + 1).transform!);
        // For swipes Direction.Down lowers the row number, so from row 0 it points to row -1. The
        // lesson test shows the same: Up leads from (2,1) to (2,2).
        _battle.Level.HandleSwipe(Cell(X, 0).transform!, Direction.Down);
        Assert.Equal(operations, BattleRecord.Current.Operations.Count);
        Assert.Null(_battle.Level.CellPresenter.MovedCell0);
    }

    [Fact]
    public void No_move_can_start_after_the_last_second()
    {
        Assert.True(InputManager.Instance!.IsInputAvailable);
        SignalBus.OnShowTimeup!();
        SignalBus.OnFinish!();
        // Passing IsDroppingState first makes sure that the battle has gone round once and is not
        // simply still in the CheckInputState it started from.
        Assert.True(_battle.RunTo("IsDroppingState") && _battle.RunTo("CheckInputState"));
        Assert.False(InputManager.Instance.IsInputAvailable);
    }

    [Fact]
    public void Two_quick_taps_count_as_a_double_click()
    {
        var log = new List<string>();
        InputManager.Instance!.OnDown = cell => log.Add(cell.Name);
        InputManager.Instance.OnDoubleClick = cell => log.Add("double " + cell.Name);
        // The second number is the pause after the tap. Ten steps after the first tap the second
        // is a double click, though it hits another cell; after twenty steps the third is a single
        // tap again.
        foreach (var (x, steps) in ((int, int)[])[(1, 10), (2, 20), (4, 1)])
        {
            Press(Cell(x, 0), Vector2.Zero);
            Release();
            GameLoop.Steps(steps);
        }
        Assert.Equal(["Cell_(1,0)", "double Cell_(2,0)", "Cell_(4,0)"], log);
    }

    /// <summary>A lesson allows one swipe, from either end.</summary>
    [Theory]
    [InlineData(2, 1, Direction.Up, true)]
    [InlineData(2, 2, Direction.Down, true)]
    [InlineData(2, 1, Direction.Down, false)]
    [InlineData(3, 1, Direction.Up, false)]
    public void A_lesson_accepts_only_the_swipe_it_asks_for(int x, int y, Direction way, bool expected)
    {
        var count = 0;
        var input = InputManager.Instance!;
        input.SetOnlySwipes(Cell(2, 1).transform!, Cell(2, 2).transform!);
        input.OnSwipeDir = (_, _) => count++;
        input.SwipeDir(Cell(x, y).transform!, way);
        Assert.Equal(expected ? 1 : 0, count);
    }

    /// <summary>A brush needs a coloured piece to move into and a place behind it; nothing is moved into a brush.</summary>
    [Theory]
    [InlineData(3, 2, 3, 1, false)]
    [InlineData(3, 1, 3, 0, true)]
    [InlineData(3, 1, 4, 0, false)]
    [InlineData(5, 3, 6, 3, true)]
    [InlineData(4, 3, 5, 3, false)]
    public void A_brush_can_only_move_where_it_can_paint(int fromX, int fromY, int toX, int toY, bool isRefused)
    {
        // From (3,2) to (3,1) there is still row 0 behind the target. From (3,1) to (3,0) the
        // place behind would be row -1, so the move is refused.
        Cell(fromX, fromY).MatchItem!.ItemType = ItemType.ChineseBrush;
        _battle.Controller.ClearFSMSignalbs();
        var cells = _battle.Level.CellPresenter;
        cells.SetSwapCells(Cell(fromX, fromY), Cell(toX, toY));
        Assert.Equal(isRefused, cells.IsMovedItemCannotMatch());
        // The same two cells the other way round: now the ordinary piece moves into the brush,
        // which is refused in each row of the theory.
        cells.SetSwapCells(Cell(toX, toY), Cell(fromX, fromY));
        Assert.True(cells.IsMovedItemCannotMatch());
    }

    private CellView Cell(int x, int y) => _battle.Level.GridPresenter[x, y]!;

    /// <summary>
    /// The var pattern matches whatever it gets and only names the last operation, so at least one
    /// must have been recorded.
    /// </summary>
    private static (int, int, int, int) Sent() => BattleRecord.Current.Operations[^1] is var o ? (o.A, o.B, o.C, o.D) : default;

    private void Press(CellView cell, Vector2 pixels)
    {
        // The offset is added after the conversion, so it counts screen pixels from the cell's
        // position, not board units.
        Pointer.Feed(_camera.WorldToScreen(cell.Position) + pixels, true);
        GameLoop.Step();
    }

    private static void Release()
    {
        Pointer.Feed(Pointer.Position, false);
        GameLoop.Step();
        Pointer.Feed(Pointer.Position, false);
    }
}
