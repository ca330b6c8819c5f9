using Orrin.Lua;
using Vellaro.Match3;
using Vellaro.Match3.Views;
using Vellaro.Match3.Services;
using ZEPHEngine.Lua;

namespace Vellaro.Bench;

/// `windows [NAME]`: opens and closes every window of the lobby ten times through the queue, in each language and in three shapes
/// of the program's window. Tells what went wrong, what stayed behind, and which texts have too little room.
internal static class WindowsBench
{
    private const int Times = 10;
    private const int StepsToOpen = 20;
    private const int StepsToClose = 20;

    private static readonly string[] Languages = ["en", "de", "es", "fr", "ja", "ko", "ru-RU", "zh-CN"];
    private static readonly (int Width, int Height)[] Shapes = [(540, 960), (720, 960), (411, 960)];

    private static readonly SortedSet<string> Faults = [], Leftovers = [], CutTexts = [];
    private static readonly List<double> Openings = [];
    private static string _at = "the start";

    public static int Run(string[] args) => RunAsync(args.Length > 0 ? args[0] : null).Result;

    private static async Task<int> RunAsync(string? only)
    {
        await using var server = await LobbyRun.Open("windows");
        if (server == null)
            return 1;
        Log.Received += Hear;
        using var walk = (LuaTable)LuaEnvManager.GetInstance()!.Env!.DoString(File.ReadAllText(AppContext.BaseDirectory + "/Windows/Walk.lua"))[0]!;
        var names = only != null ? [only] : walk.CallStaticFunc<string>("Names")!.Split(' ');
        var (worst, slowest) = (0.0, "");
        foreach (var language in Languages)
        {
            var hasChanged = false;
            walk.CallStaticAction<string, Action>("Speak", language, () => hasChanged = true);
            LobbyRun.Wait(() => hasChanged && MainPageController.Instance?.OnBackCheckAction != null);
            // The page's offers come from the server.
            LobbyRun.Wait(() => MainPageController.Instance!.Object.GetComponentInChildren<UIDoubleGiftButton>(true) != null);
            GameLoop.Steps(Time.StepsPerSecond * 2);
            foreach (var (width, height) in Shapes)
            {
                Screen.SetSize(width, height);
                GameLoop.Steps(2);
                foreach (var name in names)
                {
                    var milliseconds = OpenAndClose(walk, name, $"{language} {width}x{height}");
                    if (milliseconds > worst)
                        (worst, slowest) = (milliseconds, _at);
                }
            }
        }
        Log.Received -= Hear;
        foreach (var line in Faults.Concat(Leftovers).Concat(CutTexts))
            Console.Error.WriteLine(line);
        Console.Error.WriteLine($"the slowest: {slowest}");
        Console.WriteLine($"windows: {names.Length}");
        Console.WriteLine($"faults: {Faults.Count}");
        Console.WriteLine($"leftovers: {Leftovers.Count}");
        Console.WriteLine($"cut-texts: {CutTexts.Count}");
        Console.WriteLine($"open-ms: {Openings.Order().ElementAt(Openings.Count / 2):0.0} ms");
        Console.WriteLine($"worst-open-ms: {worst:0.0} ms");
        return Faults.Count + Leftovers.Count + CutTexts.Count == 0 ? 0 : 1;
    }

    /// The longest that the main thread worked for one opening.
    private static double OpenAndClose(LuaTable walk, string name, string where)
    {
        _at = $"{name} ({where})";
        var (worst, first, last) = (0.0, 0, 0);
        for (var i = 0; i < Times; i++)
        {
            var start = ThreadClock.Milliseconds;
            walk.CallStaticAction("Open", name);
            GameLoop.Step();
            // The first time reads pictures from the disk.
            if (i > 0)
                Openings.Add(ThreadClock.Milliseconds - start);
            worst = i > 0 ? Math.Max(worst, Openings[^1]) : 0;
            GameLoop.Steps(StepsToOpen);
            if (walk.CallStaticFunc<SceneObject>("Window") is not { } window)
            {
                Faults.Add($"{_at}: it did not open");
                return worst;
            }
            if (i == 0)
                FindCutTexts(window, name, where);
            walk.CallStaticAction("Close");
            GameLoop.Steps(StepsToClose);
            // What the first opening leaves may serve the next ones.
            var now = Scenes.All.Append(Scenes.Kept).Sum(scene => scene.Roots.Sum(root => CountBelow(root.Transform)));
            (first, last) = (i == 0 ? now : first, now);
        }
        // The page behind changes by itself now and then, but not each time.
        if (last - first >= Times - 1)
            Leftovers.Add($"{_at}: {(last - first) / (Times - 1)} objects stay each time");
        return worst;
    }

    private static void FindCutTexts(SceneObject window, string name, string where)
    {
        foreach (var label in window.GetComponentsInChildren<Label>())
            if (label.IsCut)
                CutTexts.Add($"{name}: {PathOf(label.Transform, window.Transform)} is cut in {where}: {label.Text}");
    }

    private static string PathOf(Transform at, Transform root) => at.Parent == root || at.Parent == null ? at.Object.Name : PathOf(at.Parent, root) + "/" + at.Object.Name;

    private static int CountBelow(Transform at)
    {
        var count = 1;
        for (var i = 0; i < at.ChildCount; i++)
            count += CountBelow(at.GetChild(i));
        return count;
    }

    private static void Hear(string text, string stack, LogKind kind)
    {
        if (kind != LogKind.Info)
            Faults.Add($"{_at}: {text.Split('\n')[0]}");
    }
}
