/*
 * Plays battles that run by themselves in a real window and times, on the main thread, each frame
 * from polling to the end of building its drawing. Run starts the scripts, whose startup begins
 * the first battle, and asks for each later one with DoStart. Play steps the game loop until a
 * battle ends and returns its frames, each with a description of what it was doing. The figures go
 * to standard output, the slowest frames to standard error.
 */
using System.Runtime;
using Vellaro.Match3;
using Vellaro.Tools;
using ZEPHEngine.Lua;

namespace Vellaro.Bench;

/// <summary>What the main thread does for each frame of a battle that plays itself, up to the hand-over to the driver: in the busiest
/// second of two battles, and at worst, in a session's first battle, where everything happens for the first time.</summary>
internal static class BattleFrameBench
{
    private const int LongestBattle = 600 * Time.StepsPerSecond;
    private const int LongestStart = 60;
    private const int LongestSettlement = 5 * Time.StepsPerSecond;
    private const int RestBetween = 60;
    private const int SlowOnes = 10;
    private const int PlainBattles = 2;
    private const int AnyBattles = 12;
    private const string Any = "--any";

    /// <summary>Without a graphics card the driver's part, which does not count, would take minutes.</summary>
    private const int PictureEvery = 10;

    /// <summary>With `--any`, battles as `battles --any` draws them: any characters, perks and rules.</summary>
    public static int Run(string[] args)
    {
        if (VirtualDisplay.RunAgain(["frame", .. args]) is { } code)
            return code;
        Log.ToConsole = false;
        GCSettings.LatencyMode = GCLatencyMode.SustainedLowLatency;
        Assets.Open(ContentFolder.Find());
        using var window = GameWindow.Open("battle", 540, 960);
        if (window == null)
            return 1;
        if (args.Contains("events"))
            ReportEvents();
        // Without the option this is -1 and battles get no words. With `--any 7` the seed is 7;
        // where no number follows, as in `--any events`, it is 1.
        var any = Array.IndexOf(args, Any);
        var seed = int.TryParse(args.ElementAtOrDefault(any + 1), out var number) ? number : 1;
        var battles = new List<List<(double Milliseconds, string State)>>();
        var scripts = LuaEnvManager.CreateInstance();
        scripts.Env!.AddLoader(new FileScriptLoader(Path.Combine(AppContext.BaseDirectory, "Pairs"), ".lua").LoadScript);
        // The words are asked for when the callback runs, while the list of battles is still
        // empty, so the first battle gets the seed itself.
        scripts.SwitchLoaderToGameStage(() => scripts.Startup("Game/Battle/Watch", [Words()]), why => throw new InvalidOperationException(why));
        // As for a new player, whose first battle begins while the preparations are still at work.
        battles.Add(Play(window));
        while (battles.Count < (any < 0 ? PlainBattles : AnyBattles))
        {
            GameLoop.Steps(RestBetween);
            scripts.BridgeTable!.CallStaticAction("DoStart", Words());
            // Play would return at once if it met a controller in an end state, so it must not
            // begin before this wait.
            GameLoop.StepUntil(() => Match3Controller.Instance is { IsBattlePlaying: false }, LongestStart);
            battles.Add(Play(window));
        }
        var last = battles[^1];
        Console.WriteLine($"frames: {battles.Sum(b => b.Count)}");
        // The median of the last battle: of 5 sorted frames, the one at place 2.
        Console.WriteLine($"usual-frame-ms: {last.Select(f => f.Milliseconds).Order().ElementAt(last.Count / 2):0.000} ms");
        Console.WriteLine($"frame-ms: {battles.Max(BusiestSecond):0.000} ms");
        Console.WriteLine($"worst-frame-ms: {battles.Max(b => b.Max(f => f.Milliseconds)):0.000} ms");
        if (args.Contains("events"))
            Console.WriteLine($"events: {CountEvents()}");
        foreach (var (i, battle) in battles.Index())
            ShowSlowest($"battle {i + 1}", battle);
        return 0;

        string? Words()
        {
            if (any < 0)
                return null;
            // The seed grows by one with each finished battle: with `--any 7`, the third battle
            // gets 9.
            var words = scripts.RequireAndGetLocalTable("AnyBattle")!.CallStaticFunc<int, string>("Words", seed + battles.Count);
            Console.Error.WriteLine($"battle {battles.Count + 1}: {words}");
            return words;
        }
    }

    /// <summary>As for a player who has given consent.</summary>
    private static void ReportEvents()
    {
        Folders.Shared = Folders.Data = Directory.CreateTempSubdirectory("vellaro-frames-").FullName;
        Defines.HttpVal.CountryCode = "DE";
        Consent.IsGiven = true;
        VLSDKManager.Instance.Init();
    }

    private static int CountEvents()
    {
        EventLog.Save();
        return Directory.GetFiles(EventLog.Folder).Sum(file => File.ReadLines(file).Count());
    }

    /// <summary>
    /// Slides a window of one second over the frames and takes the highest mean, so that a single
    /// slow frame counts for little. It needs more frames than one second holds, as Max throws when
    /// there is no window.
    /// </summary>
    private static double BusiestSecond(List<(double Milliseconds, string State)> frames) =>
        Enumerable.Range(0, frames.Count - Time.StepsPerSecond)
            .Max(from => frames.Skip(from).Take(Time.StepsPerSecond).Average(f => f.Milliseconds));

    private static void ShowSlowest(string battle, List<(double Milliseconds, string State)> frames)
    {
        // The place is given before sorting, so it is the position among the recorded frames, not
        // among all steps since Play began.
        foreach (var (place, frame) in frames.Index().OrderByDescending(f => f.Item.Milliseconds).Take(SlowOnes))
            Console.Error.WriteLine($"{battle}, step {place}: {frame.Milliseconds:0.0} ms in {frame.State}");
    }

    /// <summary>
    /// Steps until the controller reports an end state, the battle stays in CheckRoundState too
    /// long or the limit is reached. A missing controller counts as not ended, since null differs
    /// from true. Frames before the battle plays are run but not recorded.
    /// </summary>
    private static List<(double Milliseconds, string State)> Play(GameWindow window)
    {
        var frames = new List<(double, string)>();
        var still = 0;
        for (var i = 0; i < LongestBattle && Match3Controller.Instance?.IsEndState() != true && still < LongestSettlement; i++)
        {
            // Until then, the loading picture covers everything.
            var battle = Match3Controller.Instance is { IsBattlePlaying: true } playing ? playing : null;
            var (collections, allocated) = (GC.CollectionCount(0), GC.GetAllocatedBytesForCurrentThread());
            var compiled = JitInfo.GetCompilationTime(currentThread: true);
            var start = ThreadClock.Milliseconds;
            window.Poll();
            GameLoop.Step();
            var stepped = ThreadClock.Milliseconds;
            Graphics.Build();
            // Read before the picture is presented, which keeps that out of the time. The
            // compiling, allocation and collection figures are read later and include it.
            var built = ThreadClock.Milliseconds;
            if (i % PictureEvery == 0)
                window.Present();
            if (battle == null)
                continue;
            var state = battle.FsmOwner.CurStateName;
            still = state == "CheckRoundState" ? still + 1 : 0;
            // Subtraction binds tighter than the shift, so the difference is divided by 1024: 5000
            // new bytes show as 4 KB.
            frames.Add((built - start, $"{state}, {built - stepped:0.0} ms drawing, {(JitInfo.GetCompilationTime(currentThread: true) - compiled).TotalMilliseconds:0.0} ms compiling, "
                + $"{GC.GetAllocatedBytesForCurrentThread() - allocated >> 10} KB new, {GC.CollectionCount(0) - collections} collections"));
        }
        return frames;
    }
}
