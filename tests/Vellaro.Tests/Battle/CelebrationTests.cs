using Vellaro.Match3;
using Vellaro.Match3.Types;
using Vellaro.Match3.Views;
using ZEPHEngine.Lua;
using static Vellaro.Tests.Battle.BattleScreen;

namespace Vellaro.Tests.Battle;

/// <summary>What players see and hear of a match, beyond its points.</summary>
public sealed class CelebrationTests : IDisposable
{
    private readonly BattleScreen _screen = new();
    private readonly List<string> _heard = [];

    public CelebrationTests() => SignalBus.OnPlayAudio += _heard.Add;

    public void Dispose()
    {
        SignalBus.OnPlayAudio -= _heard.Add;
        _screen.Dispose();
    }

    [Fact]
    public void A_battle_has_its_own_music() =>
        Assert.True(AudioOut.Find(Assets.Load<AudioClip>("BattleAudios/AL_BGM_game.wav")!, true) is { Loops: true, IsPlaying: true });

    /// <summary>Four in a row become a rocket where the player moved; the others run there, then drop again from their own
    /// columns.</summary>
    [Fact]
    public void The_third_wave_of_a_move_is_praised_and_the_next_move_counts_from_zero()
    {
        var level = Controller.LevelPresenter;
        foreach (var (x, y) in ((int, int)[])[(0, 3), (1, 3), (2, 2), (3, 3)])
            Put(x, y, ColorType.Color3);
        Put(2, 3, ColorType.Color4);
        Put(2, 1, ColorType.Color5);
        // No piece around it extends the match of four.
        for (var x = 0; x < 5; x++)
            foreach (var y in (int[])[2, 4])
                if (level.GetGrid(x, y)!.MatchItem!.ColorType == ColorType.Color3 && (x, y) != (2, 2))
                    Put(x, y, (x + y) % 4 == 0 ? ColorType.Color4 : ColorType.Color5);
        Put(4, 3, ColorType.Color5);
        LuaEnvManager.GetInstance()!.Env!.DoString("require('Game/Battle/Matches').chain = 2");
        var runner = level.GetGrid(0, 3)!.MatchItem!.transform!;

        level.HandleSwipe(level.GetGrid(2, 2)!.transform!, level.GetGrid(2, 3)!.transform!);
        Assert.True(GameLoop.StepUntil(() => _heard.Contains("VS_eliminate_3"), 2));
        Assert.Contains("VS_super_3", _heard);
        Assert.Equal(1, level.BattleStoredData!.UserEvaluateDict![FXType.FX_Nice]);
        Pass(0.15);
        Assert.InRange(runner.Position.X, level.GetGrid(1, 3)!.Position.X, level.GetGrid(2, 3)!.Position.X);

        Assert.True(GameLoop.StepUntil(() => State == "IsDroppingState", 10), State);
        Assert.Equal(ItemType.VRocket, level.GetGrid(2, 3)!.MatchItem!.ItemType);
        Assert.True(GameLoop.StepUntil(() => State == "CheckInputState", 10), State);
        Assert.All(level.GridPresenter.ExistingCells, c => Assert.Equal(c.Position, c.MatchItem!.Position));
        Assert.Equal(0, LuaEnvManager.GetInstance()!.Env!.DoString("return require('Game/Battle/Matches').chain")[0]);
    }

    [Fact]
    public void Words_over_the_top_row_do_not_cover_the_clock()
    {
        var (effects, corner) = (Controller.LevelPresenter.FXPresenter!, Controller.LevelPresenter.GetGrid(0, 0)!);
        effects.ShowExtramove(corner);
        var words = Assert.Single(effects.Transform.Children, c => c.Object.ActiveSelf && c.Object.Name.StartsWith("FX_Extramove"));
        Assert.InRange(words.Position.Y, corner.Position.Y, Controller.UIBattlePresenter!.GetUIBackBottomPos().Y - 0.4f);
    }

    [Fact]
    public void Words_shown_at_the_same_time_do_not_overlap()
    {
        var level = Controller.LevelPresenter;
        level.FXPresenter!.ShowExtramove(level.GetGrid(1, 3)!);
        level.FXPresenter!.ShowExtramove(level.GetGrid(2, 3)!);
        var words = level.FXPresenter!.Transform.Children.Where(c => c.Object.ActiveSelf && c.Object.Name.StartsWith("FX_Extramove")).ToArray();
        Assert.Equal(2, words.Length);
        Assert.InRange(Math.Abs(words[0].Position.Y - words[1].Position.Y), 0.5f, 1f);
    }

    [Fact]
    public void Words_fade_before_the_next_turns_banner()
    {
        var level = Controller.LevelPresenter;
        level.FXPresenter!.ShowMultipleTip("x3", [level.GetGrid(3, 3)!], 5f);
        var tip = level.FXPresenter.Object.GetComponentInChildren<UIFXMultipleText>()!.GetComponent<ClipPlayer>()!;
        LuaEnvManager.GetInstance()!.Env!.DoString(
            "require('Game/Battle/Matches').FadeWords(CS.Vellaro.Match3.Match3Controller.Instance.LevelPresenter)");
        Assert.True(tip.IsPlaying("Hide"));
    }

    private static void Put(int x, int y, ColorType colour)
    {
        var level = Controller.LevelPresenter;
        var cell = level.GetGrid(x, y)!;
        cell.MatchItem!.RemoveItem();
        cell.MatchItem = null;
        level.ItemPresenter.CreateItem(cell, ItemType.NormalColor, colour, CoverType.None, Direction.None, false);
    }
}
