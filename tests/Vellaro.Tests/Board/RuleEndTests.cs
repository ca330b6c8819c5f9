/*
 * Checks that what a rule, perk or special piece does to the board is gone again at the right
 * moment. Start gives a battle at most one mode and runs it to CheckInputState; FlowTests.Paint
 * then lays out a known top row. A swap or a signal sets the battle going, and handlers on
 * SignalBus note values while pieces explode or settle, because they have changed by the time
 * input is possible again. RunTo takes the battle through IsDroppingState and back.
 */
using Vellaro.Match3;
using Vellaro.Match3.Datas;
using Vellaro.Match3.Managers;
using Vellaro.Match3.Tools;
using Vellaro.Match3.Types;
using Vellaro.Tests.Rules;

namespace Vellaro.Tests.Board;

/// <summary>What a battle's rule gives ends when it should: with its match, its move or its perk.</summary>
public class RuleEndTests
{
    private const string Input = "CheckInputState";

    public RuleEndTests() => TestContent.Open();

    /// <summary>A piece saved by its vine stays on the board, and its next match starts from scratch.</summary>
    [Fact]
    public void A_piece_saved_by_its_cover_loses_its_multiplier()
    {
        using var battle = Start(ModeType.RampUp);
        BattleInfo.GenInfo!.Round = 5;
        // Columns 0, 1 and 3 get the same colour, so swapping (3,0) with (2,0) completes three in
        // columns 0 to 2.
        FlowTests.Paint(battle, "11.1");
        var saved = battle.Level.GridPresenter[0, 0]!.MatchItem!;
        new SceneObject("vine").AddComponent<VineCoverView>().Init(saved);
        var paid = 0;
        // Read at the moment the vine breaks, when the piece still has the factor 5 of round 5;
        // afterwards it is back to 1.
        SignalBus.OnExplodeCover += item => paid = item.Multiple;
        Swap(battle, 3, 0, 2, 0);
        Assert.True(battle.RunTo("IsDroppingState") && battle.RunTo(Input));
        Assert.Equal((5, 1, (CoverView?)null), (paid, saved.Multiple, saved.Cover));
    }

    /// <summary>Matches that form after a perk or a merge have nothing to do with the previous move.</summary>
    [Fact]
    public void The_score_ladder_restarts_with_each_move()
    {
        using var battle = Start(ModeType.ScoreLadder);
        // One turn would not be enough: only the second can show a factor carried over from the
        // first.
        for (var turn = 0; turn < 2; turn++)
        {
            FlowTests.Paint(battle, "111");
            // A list for each turn. The handler of the first turn stays subscribed, but goes on
            // filling its own list.
            var factors = new List<int>();
            SignalBus.OnExplodeItem += item => factors.Add(item.Multiple);
            SignalBus.OnSkill!();
            // No swap takes place here, so the flag must be set before OnNext for the painted
            // three to be found as a match.
            battle.Level.IsStraightCheckMatch = true;
            SignalBus.OnNext!();
            Assert.True(battle.RunTo("IsDroppingState"));
            Assert.Equal([1, 1, 1], factors);
            Assert.True(battle.RunTo(Input));
        }
    }

    [Fact]
    public void Diamonds_only_have_colours_that_the_battle_uses()
    {
        using var battle = Start(ModeType.ColorDiamonds);
        var mode = (ModeColorDiamonds)battle.Level.ModeElements.Single();
        // Sixty draws give each colour ample chance to turn up; Distinct and Order then make the
        // sequence of draws irrelevant.
        Assert.Equal([ColorType.Color3, ColorType.Color4, ColorType.Color5],
            Enumerable.Range(0, 60).Select(_ => mode.GetRandomDiamondType()).Distinct().Order());
    }

    [Fact]
    public void On_a_board_with_a_hole_in_the_middle_the_bullseye_lies_beside_it()
    {
        var target = new UnusualData { id = 509, UnusualType = UnusualType.Bullseye, max = 1 };
        using var battle = new HeadlessBattle(7, true, level: "Level_3", rules: new BoardRules(target));
        Assert.True(battle.RunTo(Input));
        // The pattern also fails when there is no centre at all, not only when it lies on a hole
        // or has no piece.
        Assert.True(((UnusualBullseye)battle.Level.UnusualElement!).GetCenter() is { Exists: true, MatchItem: not null });
    }

    /// <summary>The rocket in the match clears the whole row, but that is not a match.</summary>
    [Fact]
    public void Only_columns_with_a_match_count_as_busy()
    {
        using var battle = Start(ModeType.ColumnMania);
        FlowTests.Paint(battle, "11.1");
        // Set after painting, on a piece that belongs to the match, so the match itself sets off
        // the rocket.
        battle.Level.GridPresenter[0, 0]!.MatchItem!.ItemType = ItemType.HRocket;
        Swap(battle, 3, 0, 2, 0);
        Assert.True(battle.RunTo("IsDroppingState"));
        // The rocket reaches column 3 and beyond as well, but only the three matched columns may
        // be in the set.
        Assert.Equal([0, 1, 2], ModeColumnMania.ColumnSet.Order());
    }

    [Fact]
    public void A_perk_counts_as_in_use_until_the_board_has_settled()
    {
        using var battle = Start(ModeType.None);
        var used = false;
        ConfigStateManager.Instance.UsePerks(PerksType.Shuffle);
        // The drop has just ended here, and the perk must still count as in use; back at
        // CheckInputState it must not.
        SignalBus.OnDropNoneStateDone += () => used = ConfigStateManager.Instance.IsPerksUsing(PerksType.Shuffle);
        SignalBus.OnFinish!();
        Assert.True(battle.RunTo("IsDroppingState") && battle.RunTo(Input));
        Assert.Equal((true, false), (used, ConfigStateManager.Instance.IsPerksUsing()));
    }

    /// <summary>It must not keep the board locked when it has to fall.</summary>
    [Fact]
    public void A_shell_that_was_hit_does_not_lock_its_cell()
    {
        using var battle = Start(ModeType.None);
        var cell = battle.Level.GridPresenter[3, 3]!;
        // The shell takes over the transform of the piece it replaces, so this has to happen
        // before that piece is removed.
        var shell = new ConchItemView { transform = cell.MatchItem!.transform };
        cell.MatchItem.RemoveItemFromList();
        shell.Init(cell, ItemType.Conch, ColorType.None, Direction.None);
        var isOver = false;
        battle.Level.CellPresenter.ExplodeCell(cell, () => isOver = true, null);
        Assert.True(GameLoop.StepUntil(() => isOver, 5));
        // The hit does not remove the shell: it is still the cell's piece, in its normal state and
        // without a lock.
        Assert.Equal((ItemState.Normal, 0, (ItemView?)shell), (shell.ItemState, cell.LockCount, cell.MatchItem));
    }

    /// <summary>Hidden until they come out of the hole above their entry.</summary>
    [Theory]
    [InlineData("Level_3", true)]
    [InlineData("Level_1", false)]
    public void New_pieces_below_a_hole_appear_from_the_hole(string level, bool isHidden)
    {
        using var battle = new HeadlessBattle(7, true, level: level);
        Assert.True(battle.RunTo(Input));
        var seen = true;
        var cell = battle.Level.GridPresenter[3, 6]!;
        // The fall starts only from the callback, once the explosion is over.
        battle.Level.CellPresenter.ExplodeCell(cell, () => SignalBus.OnFinish!(), null);
        Assert.True(GameLoop.StepUntil(() => battle.Level.DropManager.DropMovers.Count > 0, 5));
        // One mover with zero scale is enough to make this false, so Level_3 needs at least one
        // hidden piece and Level_1 must have none.
        foreach (var mover in battle.Level.DropManager.DropMovers)
            seen &= mover.Tsfm.LocalScale != Vector3.Zero;
        Assert.Equal(isHidden, !seen);
        Assert.True(battle.RunTo(Input));
        // After a few more steps each piece must have its full size, so none that came through the
        // hole stays hidden.
        GameLoop.Steps(10);
        Assert.All(battle.Level.GridPresenter.ExistingCells, c => Assert.Equal(Vector3.One, c.MatchItem!.transform!.LocalScale));
    }

    private static HeadlessBattle Start(ModeType mode)
    {
        // The value of the enum doubles as the id of the mode; None means a battle without any
        // modes.
        List<ModeData>? modes = mode == ModeType.None ? null : [new ModeData { id = (int)mode, max = 2 }];
        var battle = new HeadlessBattle(7, true, level: "Level_1", rules: new BoardRules(Modes: modes));
        Assert.True(battle.RunTo(Input));
        return battle;
    }

    private static void Swap(HeadlessBattle battle, int x, int y, int toX, int toY) =>
        battle.Level.ExecSwipe(battle.Level.GridPresenter[x, y]!, battle.Level.GridPresenter[toX, toY]!);
}
