using Orrin.Lua;

namespace Vellaro.Bench;

/// <summary>Opens and closes pages and windows, and notes what goes wrong.</summary>
internal static class Opening
{
    private const int StepsToOpen = 20;
    private const int StepsToClose = 20;

    /// <summary>Fewer openings say nothing about what stays each time: the page behind changes by itself now and then.</summary>
    private const int LeastToCompare = 10;

    public static SortedSet<string> Faults { get; } = [];
    public static SortedSet<string> Leftovers { get; } = [];
    public static List<double> Milliseconds { get; } = [];
    public static (string Name, double Milliseconds) Slowest { get; private set; }
    public static WatchedNetwork Network { get; } = new();

    /// <summary>What is being shown, for the report.</summary>
    public static string At { get; set; } = "the start";

    public static void Hear(string text, string stack, LogKind kind)
    {
        if (kind != LogKind.Info)
            Faults.Add($"{At}: {text.Split('\n')[0]}");
    }

    /// <summary>Waits until the server has answered all requests.</summary>
    public static void ComeToRest()
    {
        do
        {
            SpinWait.SpinUntil(() => Network.IsQuiet);
            GameLoop.Steps(StepsToOpen);
        }
        while (!Network.IsQuiet);
    }

    public static void Repeat(LuaTable walk, string name, string where, int times)
    {
        Dictionary<string, int> first = [];
        for (var i = 0; i < times; i++)
        {
            // The first opening reads pictures from the disk.
            if (!Once(walk, name, where, isOther: false, isMeasured: i > 0))
                return;
            // Leftovers of the first opening may be reused by the next ones.
            if (i == 0)
                first = CountObjects();
        }
        if (times >= LeastToCompare)
            foreach (var (path, count) in CountObjects())
                if (count - first.GetValueOrDefault(path) >= times - 1)
                    Leftovers.Add($"{At}: {path} stays each time");
    }

    /// <summary>`isOther`: with other contents than usual. False if it didn't open.</summary>
    public static bool Once(LuaTable walk, string name, string where, bool isOther, bool isMeasured = false, Action? whileOpen = null)
    {
        At = $"{name} ({where})";
        var start = ThreadClock.Milliseconds;
        walk.CallStaticAction("Open", name, isOther);
        GameLoop.Step();
        if (isMeasured)
            Measure(ThreadClock.Milliseconds - start);
        var hasOpened = IsShown(walk);
        ComeToRest();
        if (!hasOpened && !LobbyRun.Wait(() => IsShown(walk)))
        {
            Faults.Add($"{At}: it did not open over {walk.CallStaticFunc<string>("Shown")}");
            return false;
        }
        // Null when its occasion is over and it has closed by itself.
        if (walk.CallStaticFunc<SceneObject>("Window") is { } window)
        {
            ShownTexts.Check(window, name, where);
            whileOpen?.Invoke();
        }
        walk.CallStaticAction("Close");
        GameLoop.Steps(StepsToClose);
        if (walk.CallStaticFunc<SceneObject>("Window") != null)
            Faults.Add($"{At}: it did not close");
        return true;
    }

    private static bool IsShown(LuaTable walk) => walk.CallStaticFunc<bool>("IsShown");

    /// <summary>The time that the main thread worked for one opening.</summary>
    private static void Measure(double milliseconds)
    {
        Milliseconds.Add(milliseconds);
        if (milliseconds > Slowest.Milliseconds)
            Slowest = (At, milliseconds);
    }

    /// <summary>Counts all existing objects by path.</summary>
    public static Dictionary<string, int> CountObjects()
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
}
