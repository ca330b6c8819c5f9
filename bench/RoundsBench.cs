using System.Reflection;
using Vellaro.Match3;
using Vellaro.Match3.Services;
using Vellaro.Match3.Views;
using Vellaro.Tools;

namespace Vellaro.Bench;

/// <summary>Lobby, battle, lobby, over and over through the game's own buttons: what stays behind, and whether the numbers are
/// right.</summary>
internal static class RoundsBench
{
    private const int StepsToWait = 60_000;

    public static int Run(string[] args)
    {
        var rounds = args.Length > 0 ? int.Parse(args[0]) : 30;
        var data = Directory.CreateTempSubdirectory().FullName;
        (Folders.Shared, Folders.Data) = (data, data + "/player1");
        var server = TestServer.Start(new GameTime()).GetAwaiter().GetResult();
        Start(server.Address);

        var (coins, first) = (Coins, default(Left));
        for (var i = 1; i <= rounds; i++)
        {
            Play();
            if (i == 2)
                first = Measure();
            if (Coins == coins)
                throw new InvalidOperationException($"round {i} brought nothing");
            coins = Coins;
        }
        var last = Measure();
        Console.WriteLine($"rounds: {rounds} battles");
        Console.WriteLine($"memory-growth: {last.Megabytes - first.Megabytes:0.0} MB");
        Console.WriteLine($"objects-left: {last.Objects - first.Objects} objects");
        Console.WriteLine($"handlers-left: {last.Handlers.Values.Sum() - first.Handlers.Values.Sum()} handlers");
        foreach (var (slot, count) in last.Handlers.Where(h => h.Value > first.Handlers[h.Key]))
            Console.WriteLine($"  {slot}: {first.Handlers[slot]}, then {count}");
        server.DisposeAsync().AsTask().Wait();
        Directory.Delete(data, true);
        return 0;
    }

    private static long Coins => HttpService.Instance.LoginResult?.team?.coin ?? 0;

    private static void Start(string server)
    {
        LobbyRun.Begin(server);
        Until(() => LobbyRun.PassLessons() && Find("home/play") != null, "the lobby");
    }

    private static void Play()
    {
        Press("home/play");
        Until(() => Scenes.FindObject<UIResultView>()?.Object.Find("window/ok") is { ActiveInHierarchy: true }, "the battle's end");
        GameLoop.Steps(120);
        Scenes.FindObject<UIResultView>()!.Object.Find("window/ok")!.GetComponent<Button>()!.Click();
        Until(() => Find("home/play") != null, "the lobby after a battle");
        GameLoop.Steps(120);
    }

    private static SceneObject? Find(string path) => MainPageController.Instance?.Object.Find(path);

    private static void Press(string path) => Find(path)!.GetComponent<Button>()!.Click();

    /// <summary>Battles run as fast as they can. Elsewhere the game waits for the server, which answers in real time.</summary>
    private static void Until(Func<bool> isThere, string what)
    {
        using var pause = new ManualResetEventSlim();
        for (var i = 0; i < StepsToWait; i++)
        {
            if (isThere())
                return;
            GameLoop.Step();
            if (Match3Controller.Instance?.FsmOwner.CurStateName is null or "" or "BattleEndState")
                pause.Wait(1);
        }
        throw new TimeoutException($"{what} does not come");
    }

    private static Left Measure()
    {
        GameLoop.Steps(60);
        VLSceneManager.ForceGC();
        GC.Collect();
        GC.WaitForPendingFinalizers();
        var handlers = typeof(SignalBus).GetFields(BindingFlags.Public | BindingFlags.Static)
            .ToDictionary(f => f.Name, f => (f.GetValue(null) as Delegate)?.GetInvocationList().Length ?? 0);
        var objects = Scenes.All.Append(Scenes.Kept).SelectMany(s => s.Roots).Sum(Count);
        return new Left(GC.GetTotalMemory(true) / 1048576.0, objects, handlers);
    }

    private static int Count(SceneObject o) => 1 + o.Transform.Children.Sum(child => Count(child.Object));

    /// <summary>Battles run faster than real time, so the server's clock follows the game's.</summary>
    private sealed class GameTime : TimeProvider
    {
        public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + TimeSpan.FromSeconds(Time.UnscaledNow);
    }

    private readonly record struct Left(double Megabytes, int Objects, Dictionary<string, int> Handlers);
}
