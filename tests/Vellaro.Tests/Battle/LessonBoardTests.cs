using Vellaro.Match3;
using Vellaro.Match3.Datas;
using ZEPHEngine.Lua;
using static Vellaro.Tests.Battle.BattleScreen;

namespace Vellaro.Tests.Battle;

/// <summary>The boards on which the guide explains the game.</summary>
public sealed class LessonBoardTests
{
    /// <summary>With one more random draw before the pieces fall, or a different piece, the guide's moves are no longer there.
    /// Each move is listed with the moves left and the score after it.</summary>
    [Theory]
    [InlineData("TutorialD_1", 2, "three:1:3 four:1:7")]
    [InlineData("Tutorial_2", 2, "corner:2:5 special:1:14")]
    [InlineData("TutorialD_2", 2, "four:2:4 four:2:8")]
    [InlineData("Tutorial_1", 2, "three:1:3 four:1:7")]
    public void Every_move_that_a_lesson_asks_for_exists_and_has_the_announced_effect(string board, int seed, string moves)
    {
        using var screen = new BattleScreen(seed, $"level={board} card=106 energy=5");
        var steps = LuaEnvManager.GetInstance()!.RequireAndGetLocalTable("Game/Tutorial/Steps")!;
        foreach (var (kind, left, score) in moves.Split(' ').Select(m => m.Split(':') is [var k, var l, var s] ? (k, int.Parse(l), int.Parse(s)) : default))
        {
            var swap = steps.CallStaticFunc<string, Combo>("Find", kind)!;
            Drag(swap.MovedCell!.Position, swap.NativeCell!.Position);
            GameLoop.StepUntil(() => State == "CheckRoundState", 10);
            GameLoop.StepUntil(() => State == "CheckInputState", 10);
            Pass(1);
            Assert.Equal((kind, left, score), (kind, BattleInfo.UserInfo!.Step, BattleInfo.UserInfo.Score));
        }
    }
}
