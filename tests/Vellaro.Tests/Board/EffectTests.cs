using Vellaro.Match3;
using Vellaro.Match3.Datas;
using Vellaro.Match3.Managers;
using Vellaro.Match3.Presenters;
using Vellaro.Match3.Tools;
using Vellaro.Tools;

namespace Vellaro.Tests.Board;

/// <summary>The board's effects, with their real templates: callers continue at the right moment, and nothing stays behind.</summary>
public sealed class EffectTests : IDisposable
{
    private readonly HeadlessBattle _battle;
    private readonly FXPresenter _effects;
    private readonly long _start;

    public EffectTests()
    {
        TestContent.Open();
        _battle = new HeadlessBattle(7, true, level: "Level_1");
        _effects = new SceneObject("effects", _battle.Level.Transform).AddComponent<FXPresenter>();
        _battle.Level.FXPresenter = _effects;
        Assert.True(_battle.RunTo("CheckInputState"));
        _start = Time.Step;
    }

    public void Dispose()
    {
        _battle.Dispose();
        BattleResourceLoader.Instance.ResetSingleton();
    }

    /// <summary>Each piece that a mushroom reaches is claimed once. The chain waits until the last flyer has landed.</summary>
    [Fact]
    public void Each_flyer_claims_its_target_once()
    {
        List<CellView> targets = [Cell(0, 0), Cell(6, 6), Cell(6, 0)];
        targets[2].MatchItem!.IsSkillSelected = true;
        Assert.Equal(0.9f, SignalBus.OnExplodeMushroom!(Cell(3, 3), targets), 0.001f);
        Assert.Equal(0f, SignalBus.OnExplodeMushroom(Cell(3, 3), targets));
        Assert.True(Cell(3, 3).MatchItem!.HasExternal);
        Assert.False(targets[0].MatchItem!.HasExternal);
        GameLoop.Steps(Time.ToSteps(1));
        Assert.Equal([true, true, false], targets.Select(c => c.MatchItem!.HasExternal));
        GameLoop.Steps(60);
        AssertNothingLeft();
    }

    /// <summary>A piece that has gone in the meantime is no longer lit.</summary>
    [Fact]
    public void A_diamonds_flyer_ignores_a_piece_that_has_gone_in_the_meantime()
    {
        var (one, other) = (Cell(0, 0).MatchItem!, Cell(6, 6).MatchItem!);
        Assert.True(SignalBus.OnExplodeDiamond!(Cell(3, 3), [one, other, null!]) > 0f);
        one.IsExplodeAvailable = false;
        GameLoop.Steps(60);
        Assert.Equal((false, true), (one.HasExternal, other.HasExternal));
    }

    public static TheoryData<string, double> Modes => new()
    {
        { "slash", 0.1 * 10 + 0.8 },
        { "colours", 1 },
        { "crush", 0.08 * 6 + 0.6 + 0.1 },
        { "none", 0 },
    };

    [Theory]
    [MemberData(nameof(Modes))]
    public void A_mode_continues_once_when_its_effect_is_over(string mode, double seconds)
    {
        var ended = 0;
        var (row, column) = (_battle.Level.CellPresenter.CellRows[2].Cells, _battle.Level.CellPresenter.CellColumns[1].Cells);
        Cell(1, 2).MatchItem!.ItemType = ItemType.Bat;
        if (mode == "slash")
            SignalBus.OnArcadeSlashExplode!([row, column, row[..2]], () => ended++);
        else if (mode == "colours")
            SignalBus.OnColorBoomExplode!([Cell(1, 1), Cell(1, 2)], () => ended++);
        else
            SignalBus.OnCrushDownExplode!(mode == "none" ? [] : [Cell(1, 0), Cell(5, 3)], () => ended++);
        Assert.True(GameLoop.StepUntil(() => ended > 0, 5));
        Assert.Equal(seconds, (Time.Step - _start) / 60.0, 0.04);
        Assert.False(Cell(1, 2).MatchItem!.HasExternal);
        Assert.Null(Cell(1, 2).MatchItem!.FXCommonLight);
        GameLoop.Steps(120);
        Assert.Equal(1, ended);
    }

    [Fact]
    public void Shaken_pieces_come_back_to_their_place()
    {
        var piece = Cell(2, 2).MatchItem!;
        var place = piece.Position;
        var line = _effects.CreateModeLine_424_LaserMatches([Cell(2, 2), Cell(2, 5)])!;
        GameLoop.Steps(5);
        Assert.NotEqual(place, piece.Position);
        GameLoop.Steps(60);
        Assert.Equal(place, piece.Position);
        Assert.Equal(3 * 1.52f, line.GetComponent<FXColorView>()!.Object.Find("line")!.Transform.LocalScale.X, 0.01f);
        Assert.Null(_effects.CreateModeLine_424_LaserMatches([Cell(0, 0)]));
    }

    /// <summary>A rate below 0 means at once.</summary>
    [Theory]
    [InlineData(-1f)]
    [InlineData(0.5f)]
    public void Strengthening_a_shake_does_not_make_it_endless(float rate)
    {
        var shaken = new SceneObject("shaken").AddComponent<ShakenObject>();
        shaken.Shake(new ShakeData { Magnitude = 1f, FadeInTime = 0.1f, HoldTime = 0.1f, FadeOutTime = 0.1f }).MultiplyMagnitude(2f, rate);
        GameLoop.Steps(5);
        Assert.NotEqual(0f, shaken.Transform.LocalPosition.Length(), 0.001f);
        GameLoop.Steps(20);
        Assert.Equal(0f, shaken.Transform.LocalPosition.Length(), 0.001f);
    }

    /// <summary>Above the middle of the cells, but inside the board.</summary>
    [Theory]
    [InlineData(0, 2)]
    [InlineData(3, 3)]
    [InlineData(6, 4)]
    public void A_multiplier_is_shown_above_its_cells_and_inside_the_board(int x, int over)
    {
        _effects.ShowMultipleTip("x5", [Cell(x, 3), Cell(x, 4)], 1f);
        var tip = Assert.Single(Live("FX_Multiplier"));
        Assert.Equal(Cell(over, 3).Position.X, tip.Transform.Position.X, 0.001f);
        Assert.Equal("x5", tip.GetComponentInChildren<WorldText>()!.Text);
        GameLoop.Steps(90);
        AssertNothingLeft();
        Assert.Null(Cell(x, 3).MatchItem!.FXCommonLight);
    }

    [Fact]
    public void Treasures_give_energy_to_the_side_whose_turn_it_is()
    {
        BattleInfo.UserInfo.MaxEnergy = 20;
        SignalBus.OnTreasure!(Cell(3, 3).MatchItem!, 5);
        Assert.Equal((5, 0), (BattleInfo.UserInfo.Energy, BattleInfo.OpInfo.Energy));
        SignalBus.OnMonster!(Cell(3, 3), [Cell(0, 0), null!, Cell(1, 1)]);
        Assert.Equal(2, Live("FX_Monster").Count);
        GameLoop.Steps(240);
        AssertNothingLeft();
    }

    /// <summary>However many there are, each leaves its cell, scores, and raises its side's multiplier by one.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(12)]
    public void Butterflies_in_a_match_fly_off_before_the_rest_explodes(int count)
    {
        SignalBus.OnModeButterflyEffect = _ => 0;
        var cells = _battle.Level.GridPresenter.ExistingCells.Take(count).ToList();
        foreach (var cell in cells)
        {
            cell.MatchItem!.RemoveItem();
            _battle.Level.ItemPresenter.CreateItem(cell, ItemType.Butterfly, ColorType.Color3, CoverType.None, Direction.None, true);
        }
        var (ended, pieces) = (0, cells.ConvertAll(c => c.MatchItem!.transform!.Object));
        _battle.Level.CellPresenter.ExplodeCells([.. cells, Cell(6, 6)], () => ended++, true, null);
        Assert.True(GameLoop.StepUntil(() => ended > 0, 10));
        SignalBus.OnModeButterflyEffect = null;
        Assert.Equal((1 + count, count + 1), (BattleInfo.UserInfo.ScoreMultiple, _battle.Level.GridPresenter.ExistingCells.Count(c => c.MatchItem == null)));
        GameLoop.Steps(180);
        Assert.Equal(1, ended);
        Assert.All(pieces, piece => Assert.False(piece.ActiveInHierarchy));
        Assert.All(cells, c => Assert.False(c.IsLocked));
    }

    private CellView Cell(int x, int y) => _battle.Level.GridPresenter[x, y]!;

    private List<SceneObject> Live(string name) =>
        [.. _effects.Transform.Children.Select(t => t.Object).Where(o => o.ActiveInHierarchy && o.Name.StartsWith(name, StringComparison.Ordinal))];

    private void AssertNothingLeft() => Assert.Empty(Live("").Select(o => o.Name));
}
