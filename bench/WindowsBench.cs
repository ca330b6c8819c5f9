using Orrin.Lua;
using Vellaro.Match3;
using Vellaro.Match3.Managers;
using Vellaro.Match3.Services;
using Vellaro.Players;
using Vellaro.Tools;
using ZEPHEngine.Lua;

namespace Vellaro.Bench;

/// `windows [NAMES] [--in LANGUAGES] [--later DAYS] [--player NUMBER] [--pictures FOLDER [--silent SECONDS]]`: opens and closes
/// every page and window of the lobby ten times, then twice in each other language and window shape. Then it shows a battle, a
/// victory and a defeat in each of them. Reports errors, leftovers, texts with too little room and texts that are too small to
/// read. With a folder, it saves a picture of each screen instead. Names and languages are separated by commas. `--later` shows
/// events that run on other days, `--player` what one of the players of `fidgets` sees. With `--silent`, only windows that ask the
/// server first are pictured, after this long without an answer.
internal static class WindowsBench
{
    private const int Times = 10;
    private const int TimesAgain = 2;
    private const int StepsToRest = 100;
    private const int StepsToOpen = 20;
    private const int StepsToClose = 20;

    private static readonly (int Width, int Height)[] Shapes = [(540, 960), (720, 960), (411, 960)];

    private static readonly SortedSet<string> Faults = [], Leftovers = [];
    private static readonly List<double> Openings = [];
    private static string _at = "the start";
    private static readonly WatchedNetwork Network = new();
    private static GameWindow? _screen;

    public static int Run(string[] args)
    {
        var pictures = args.Option("--pictures");
        if (pictures == null)
            return RunAsync(args, null).Result;
        if (VirtualDisplay.RunAgain(["windows", .. args]) is { } code)
            return code;
        using (_screen = GameWindow.Open("windows", Shapes.Max(s => s.Width), Shapes.Max(s => s.Height), hidden: true))
            return _screen == null ? 1 : RunAsync(args, pictures).Result;
    }

    private static async Task<int> RunAsync(string[] args, string? pictures)
    {
        HttpExchange.Network = Network;
        await using var server = await LobbyRun.Open("windows", new LaterClock(TimeSpan.FromDays(args.Option("--later", 0))));
        if (server == null)
            return 1;
        Log.Received += Hear;
        using var walk = (LuaTable)LuaEnvManager.GetInstance()!.Env!.DoString(File.ReadAllText(AppContext.BaseDirectory + "/Windows/Walk.lua"))[0]!;
        if (args.Option("--player") is { } number)
        {
            var player = new AnyPlayer(int.Parse(number));
            player.Become(server.Database, long.Parse(HttpService.Instance.Uid), Time.Provider.GetUtcNow());
            Console.Error.WriteLine(player);
        }
        else
            server.Change(long.Parse(HttpService.Instance.Uid), AnyPlayer.PlayForMonths);
        var isKnown = false;
        walk.CallStaticAction<Action>("LogIn", () => isKnown = true);
        LobbyRun.Wait(() => isKnown);
        var languages = args.Option("--in")?.Split(',') ?? [.. Locales.Available];
        var wanted = args.Length > 0 && !args[0].StartsWith("--") ? args[0].Split(',') : [.. walk.CallStaticFunc<string>("Names")!.Split(' '), .. BattleScreens.Names];
        var names = wanted.Except(BattleScreens.Names).ToArray();
        var (worst, slowest, times) = (0.0, "", Times);
        foreach (var language in names.Length > 0 ? languages : [])
        {
            var hasChanged = false;
            walk.CallStaticAction<string, Action>("Speak", language, () => hasChanged = true);
            LobbyRun.Wait(() => hasChanged && MainPageController.Instance?.OnBackCheckAction != null);
            GameLoop.Steps(Time.StepsPerSecond * 2);
            foreach (var (width, height) in Shapes)
            {
                Screen.SetSize(width, height);
                GameLoop.Steps(2);
                foreach (var name in names)
                {
                    if (pictures != null)
                    {
                        TakePicture(walk, name, Path.Combine(pictures, $"{language}-{width}x{height}"), args.Option("--silent"));
                        continue;
                    }
                    var milliseconds = OpenAndClose(walk, name, $"{language} {width}x{height}", times);
                    if (milliseconds > worst)
                        (worst, slowest) = (milliseconds, _at);
                }
                times = TimesAgain;
            }
        }
        Log.Received -= Hear;
        if (BattleScreens.Names.Intersect(wanted).Any())
            foreach (var language in languages)
                foreach (var (width, height) in Shapes)
                    BattleScreens.Show(language, width, height, (name, screen) =>
                    {
                        _at = $"{name} ({language} {width}x{height})";
                        if (!wanted.Contains(name))
                            return;
                        if (pictures != null)
                            Save(Path.Combine(pictures, $"{language}-{width}x{height}"), name);
                        else
                            ShownTexts.Check(screen, name, $"{language} {width}x{height}");
                    }, Hear);
        foreach (var line in Faults.Concat(Leftovers).Concat(ShownTexts.Cut).Concat(ShownTexts.Small))
            Console.Error.WriteLine(line);
        if (pictures != null)
            return Faults.Count == 0 ? 0 : 1;
        Console.Error.WriteLine($"the slowest: {slowest}");
        Console.WriteLine($"windows: {wanted.Length}");
        Console.WriteLine($"faults: {Faults.Count}");
        Console.WriteLine($"leftovers: {Leftovers.Count}");
        Console.WriteLine($"cut-texts: {ShownTexts.Cut.Count}");
        Console.WriteLine($"small-texts: {ShownTexts.Small.Count}");
        Console.WriteLine($"open-ms: {Openings.Order().ElementAtOrDefault(Openings.Count / 2):0.0} ms");
        Console.WriteLine($"worst-open-ms: {worst:0.0} ms");
        return Faults.Count + Leftovers.Count + ShownTexts.Cut.Count + ShownTexts.Small.Count == 0 ? 0 : 1;
    }

    private static bool IsShown(LuaTable walk) => walk.CallStaticFunc<bool>("IsShown");

    private static void TakePicture(LuaTable walk, string name, string folder, string? silence)
    {
        _at = name;
        if (silence != null)
            Network.BeSilent();
        walk.CallStaticAction("Open", name);
        if (silence == null)
            ComeToRest();
        GameLoop.Steps(silence == null ? StepsToRest : (int)(double.Parse(silence) * Time.StepsPerSecond));
        if (silence == null || !Network.IsQuiet)
            Save(folder, name);
        Network.EndSilence();
        ComeToRest();
        walk.CallStaticAction("Close");
        GameLoop.Steps(StepsToClose);
    }

    private static void Save(string folder, string name)
    {
        Directory.CreateDirectory(folder);
        _screen!.Save(Path.Combine(folder, name + ".png"));
    }

    /// Waits until the server has answered all of the window's requests.
    private static void ComeToRest()
    {
        do
        {
            SpinWait.SpinUntil(() => Network.IsQuiet);
            GameLoop.Steps(StepsToOpen);
        }
        while (!Network.IsQuiet);
    }

    /// The longest time that the main thread worked for one opening.
    private static double OpenAndClose(LuaTable walk, string name, string where, int times)
    {
        _at = $"{name} ({where})";
        var worst = 0.0;
        Dictionary<string, int> first = [];
        for (var i = 0; i < times; i++)
        {
            var start = ThreadClock.Milliseconds;
            walk.CallStaticAction("Open", name);
            GameLoop.Step();
            // The first opening reads pictures from the disk.
            if (i > 0)
                Openings.Add(ThreadClock.Milliseconds - start);
            worst = i > 0 ? Math.Max(worst, Openings[^1]) : 0;
            var hasOpened = IsShown(walk);
            ComeToRest();
            if (!hasOpened && !LobbyRun.Wait(() => IsShown(walk)))
            {
                Faults.Add($"{_at}: it did not open over {walk.CallStaticFunc<string>("Shown")}");
                return worst;
            }
            // Null when its occasion is over and it has closed by itself.
            if (i == 0 && walk.CallStaticFunc<SceneObject>("Window") is { } window)
                ShownTexts.Check(window, name, where);
            walk.CallStaticAction("Close");
            GameLoop.Steps(StepsToClose);
            // Leftovers of the first opening may be reused by the next ones.
            if (i == 0)
                first = CountObjects();
        }
        if (walk.CallStaticFunc<SceneObject>("Window") != null)
            Faults.Add($"{_at}: it did not close");
        // The page behind changes by itself now and then, but not every time.
        if (times == Times)
            foreach (var (path, count) in CountObjects())
                if (count - first.GetValueOrDefault(path) >= Times - 1)
                    Leftovers.Add($"{_at}: {path} stays each time");
        return worst;
    }

    /// Counts all existing objects by path.
    private static Dictionary<string, int> CountObjects()
    {
        var counts = new Dictionary<string, int>();
        foreach (var root in Scenes.All.Append(Scenes.Kept).SelectMany(scene => scene.Roots))
            CountBelow(root.Transform, root.Name, counts);
        return counts;
    }

    private static void CountBelow(Transform at, string path, Dictionary<string, int> counts)
    {
        counts[path] = counts.GetValueOrDefault(path) + 1;
        for (var i = 0; i < at.ChildCount; i++)
            CountBelow(at.GetChild(i), path + "/" + at.GetChild(i).Object.Name, counts);
    }

    private static void Hear(string text, string stack, LogKind kind)
    {
        if (kind != LogKind.Info)
            Faults.Add($"{_at}: {text.Split('\n')[0]}");
    }

    private sealed class LaterClock(TimeSpan by) : TimeProvider
    {
        public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + by;
    }
}
