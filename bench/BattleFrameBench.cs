using Vellaro.Match3;
using ZEPHEngine.Lua;

namespace Vellaro.Bench;

/// What the main thread does for each picture of a battle that plays itself, up to the hand-over to the driver: in the busiest
/// second, and at worst. The first battle compiles the program as it goes, so the second one counts.
internal static class BattleFrameBench
{
    private const int LongestBattle = 600 * Time.StepsPerSecond;
    private const int LongestStart = 60;
    private const int LongestSettlement = 5 * Time.StepsPerSecond;
    private const int RestBetween = 60;
    private const int SlowOnes = 10;

    /// Without a graphics card the driver's part, which does not count, would take minutes.
    private const int PictureEvery = 10;

    public static int Run()
    {
        if (VirtualDisplay.RunAgain(["frame", "battle"]) is { } code)
            return code;
        Log.ToConsole = false;
        System.Runtime.GCSettings.LatencyMode = System.Runtime.GCLatencyMode.SustainedLowLatency;
        Assets.Open(ContentFolder.Find());
        using var window = GameWindow.Open("battle", 540, 960);
        if (window == null)
            return 1;
        var scripts = LuaEnvManager.CreateInstance();
        scripts.SwitchLoaderToGameStage(() => scripts.Startup("Game/Battle/Watch", []), why => throw new InvalidOperationException(why));
        var first = Play(window);
        GameLoop.Steps(RestBetween);
        scripts.BridgeTable!.CallStaticAction("DoStart");
        GameLoop.StepUntil(() => Match3Controller.Instance is { IsBattlePlaying: false }, LongestStart);
        var frames = Play(window);
        var second = Enumerable.Range(0, frames.Count - Time.StepsPerSecond)
            .Select(from => frames.Skip(from).Take(Time.StepsPerSecond)).MaxBy(f => f.Sum(frame => frame.Milliseconds))!.ToArray();
        Console.WriteLine($"frames: {frames.Count}");
        Console.WriteLine($"usual-frame-ms: {frames.Select(f => f.Milliseconds).Order().ElementAt(frames.Count / 2):0.000} ms");
        Console.WriteLine($"frame-ms: {second.Average(f => f.Milliseconds):0.000} ms");
        Console.WriteLine($"worst-frame-ms: {frames.Max(f => f.Milliseconds):0.000} ms");
        Console.WriteLine($"first-battle-worst-frame-ms: {first.Max(f => f.Milliseconds):0.000} ms");
        foreach (var (place, frame) in frames.Index().OrderByDescending(f => f.Item.Milliseconds).Take(SlowOnes))
            Console.Error.WriteLine($"step {place}: {frame.Milliseconds:0.0} ms in {frame.State}");
        return 0;
    }

    private static List<(double Milliseconds, string State)> Play(GameWindow window)
    {
        var frames = new List<(double, string)>();
        var still = 0;
        for (var i = 0; i < LongestBattle && Match3Controller.Instance?.IsEndState() != true && still < LongestSettlement; i++)
        {
            // Before, the loading picture covers everything.
            var battle = Match3Controller.Instance is { IsBattlePlaying: true } playing ? playing : null;
            var (collections, allocated) = (GC.CollectionCount(0), GC.GetAllocatedBytesForCurrentThread());
            var start = ThreadClock.Milliseconds;
            window.Poll();
            GameLoop.Step();
            Graphics.Build();
            var built = ThreadClock.Milliseconds;
            if (i % PictureEvery == 0)
                window.Present();
            if (battle == null)
                continue;
            var state = battle.FsmOwner.CurStateName;
            still = state == "CheckRoundState" ? still + 1 : 0;
            frames.Add((built - start, $"{state}, {GC.GetAllocatedBytesForCurrentThread() - allocated >> 10} KB new, {GC.CollectionCount(0) - collections} collections"));
        }
        return frames;
    }
}
