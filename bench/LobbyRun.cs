using Vellaro.Extensions;
using Vellaro.Match3;
using Vellaro.Match3.Services;

namespace Vellaro.Bench;

/// <summary>The game's lobby, with its own server and player.</summary>
internal static class LobbyRun
{
    private const double LongestWait = 60;
    private const int FirstFreeLevel = 5;

    private const int MillisecondsBetween = 2;

    /// <summary>The clock of game and server when they do not run in real time. While the game waits, it does advance in real time,
    /// so that requests do not time out early.</summary>
    public static SteppedClock? Clock { get; private set; }

    /// <summary>Null when the lobby did not open.</summary>
    public static async Task<TestServer?> Open(string name, TimeProvider? clock = null)
    {
        Clock = clock as SteppedClock;
        Time.Use(clock ?? TimeProvider.System);
        var server = await TestServer.Start(clock ?? TimeProvider.System);
        Folders.Shared = Folders.Data = Directory.CreateTempSubdirectory($"vellaro-{name}-").FullName;
        Log.ToConsole = false;
        Begin(server.Address);
        if (Wait(() => PassLessons() && MainPageController.Instance?.OnBackCheckAction != null))
        {
            // Players look around for longer than these preparations take.
            Preparation.Finish();
            return server;
        }
        Console.Error.WriteLine("the lobby did not open");
        await server.DisposeAsync();
        return null;
    }

    /// <summary>Starts the game with this server in place of its own.</summary>
    public static void Begin(string server)
    {
        Assets.Open(ContentFolder.Find());
        Assets.LoadSceneAsync("MainLoading.orrin");
        // The scene loads the program's settings, and requests its entry a little later.
        Wait(() => VLBuildSettings.appInfo != null);
        VLBuildSettings.appInfo!["entry_url"] = server + "/entry";
    }

    /// <summary>For measurements of something else. Always true; it must run before the lobby opens.</summary>
    public static bool PassLessons()
    {
        if (HttpService.Instance.LoginResult != null && PersistentService.Instance.LoadTutorialLevel() < FirstFreeLevel)
            PersistentService.Instance.SaveTutorialLevel(FirstFreeLevel);
        return true;
    }

    /// <summary>Waits in real time, as the server and the disk answer when they can.</summary>
    public static bool Wait(Func<bool> condition)
    {
        var start = TimeProvider.System.GetTimestamp();
        while (!condition())
        {
            if (TimeProvider.System.GetElapsedTime(start).TotalSeconds > LongestWait)
                return false;
            GameLoop.Step();
            Thread.Sleep(MillisecondsBetween);
            Clock?.Advance(TimeSpan.FromMilliseconds(MillisecondsBetween));
        }
        return true;
    }
}
