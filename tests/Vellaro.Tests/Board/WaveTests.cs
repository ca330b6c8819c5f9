using Vellaro.Match3;

namespace Vellaro.Tests.Board;

/// <summary>A chain reaction runs in waves, each with time for its effects.</summary>
public sealed class WaveTests : IDisposable
{
    private readonly HeadlessBattle _battle = new(7, true, level: "Level_1");

    public WaveTests() => Assert.True(_battle.RunTo("CheckInputState"));

    public void Dispose() => _battle.Dispose();

    /// <summary>If a wave has several kinds of piece, the first in a fixed order sets the pause, not the slowest.</summary>
    [Theory]
    [InlineData(0, ItemType.NormalColor)]
    [InlineData(0.2, ItemType.Bomb)]
    [InlineData(0.2, ItemType.HVRocket)]
    [InlineData(0.4, ItemType.Lightning, ItemType.Bomb)]
    [InlineData(0.4, ItemType.Cross)]
    [InlineData(0.2, ItemType.Cross, ItemType.HRocket)]
    [InlineData(0.8, ItemType.Arrow, ItemType.Skull)]
    [InlineData(1, ItemType.Skull)]
    [InlineData(1, ItemType.Shield)]
    [InlineData(1, ItemType.BatNormal)]
    [InlineData(0.5, ItemType.Monster, ItemType.Lightning)]
    public void The_kinds_of_piece_in_a_wave_decide_its_pause(double seconds, params ItemType[] types)
    {
        var cells = types.Select((_, i) => Cell(3 * i, 3)).ToList();
        for (var i = 0; i < types.Length; i++)
            (cells[i].MatchItem!.ItemType, cells[i].MatchItem!.ColorType) = (types[i], ColorType.Color3);
        var start = Time.Step;
        var reached = new List<CellView>();
        _battle.Level.CellPresenter.ExplodeCells(cells, null, true, reached.AddRange);
        Assert.True(_battle.Level.CellPresenter.IsDropping());
        Assert.True(GameLoop.StepUntil(() => reached.Count > 0, 5));
        Assert.Equal(1 + Time.ToSteps(seconds), Time.Step - start);
        Assert.True(_battle.Level.CellPresenter.IsCheckingSpecial);
    }

    /// <summary>A bomb reaches a rocket, whose row follows a wave later. Pieces that are immune to blasts stay.</summary>
    [Fact]
    public void Special_pieces_set_off_other_special_pieces()
    {
        Cell(3, 3).MatchItem!.ItemType = ItemType.Bomb;
        Cell(3, 4).MatchItem!.ItemType = ItemType.HRocket;
        (Cell(4, 3).MatchItem!.ItemType, Cell(6, 4).MatchItem!.ItemType) = (ItemType.Compass, ItemType.Bat);
        var (marked, steps) = (new List<string>(), new List<long>());
        SignalBus.OnPreExplodeItem += Note;
        List<CellView>? reached = null;
        _battle.Level.CellPresenter.ExplodeCell(Cell(3, 3), null, all => reached = all);
        Assert.True(GameLoop.StepUntil(() => reached != null, 5));
        SignalBus.OnPreExplodeItem -= Note;
        Assert.Equal(3, steps.Distinct().Count());
        Assert.Equal("(3,3)", marked[0]);
        Assert.Contains("(0,4)", marked);
        Assert.Empty(marked.Intersect(["(4,3)", "(6,4)"]));
        Assert.Equal(marked.Order(), reached!.Select(c => c.ToString()).Order());

        void Note(ItemView item)
        {
            marked.Add(item.Cell!.ToString());
            steps.Add(Time.Step);
        }
    }

    /// <summary>It appears where the player moved, unless the piece there cannot give way.</summary>
    [Fact]
    public void The_special_piece_of_a_match_appears_where_the_player_moved()
    {
        var cells = _battle.Level.CellPresenter;
        List<CellView> match = [Cell(0, 0), Cell(1, 0), Cell(2, 0), Cell(3, 0)];
        Assert.Equal(match[0], cells.GetTargetCell(match));
        match[3].MatchItem!.WillBeTarget = true;
        Assert.Equal(match[3], cells.GetTargetCell(match));
        cells.OnlySwapCells(match[1], Cell(1, 1), null);
        cells.SetSwapCells(Cell(1, 1), match[1]);
        Assert.Equal(match[1], cells.GetTargetCell(match));
        match[1].MatchItem!.ItemType = ItemType.Treasure;
        Assert.Equal(match[0], cells.GetTargetCell(match));
        match[2].MatchItem!.ItemType = ItemType.Cuttlefish;
        Assert.Equal(match[2], cells.GetTargetCell(match));
    }

    private CellView Cell(int x, int y) => _battle.Level.GridPresenter[x, y]!;
}
