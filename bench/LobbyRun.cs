using Server.Tests;
using Vellaro.Extensions;
using Vellaro.Match3;
using Vellaro.Match3.Services;

namespace Vellaro.Bench;

/// The game's lobby, with a server and a player of its own.
internal static class LobbyRun
{
    private const double LongestWait = 60;
    private const int FirstFreeLevel = 5;

    private const int MillisecondsBetween = 2;

    /// What game and server live by when they do not live in real time. While the game waits, it runs as real time does: or requests
    /// would run out of it.
    public static SteppedClock? Clock { get; private set; }

    /// None when the lobby did not open.
    public static async Task<TestServer?> Open(string name, TimeProvider? clock = null)
    {
        Clock = clock as SteppedClock;
        Time.Use(clock ?? TimeProvider.System);
        var server = await TestServer.Start(clock ?? TimeProvider.System);
        Folders.Shared = Folders.Data = Directory.CreateTempSubdirectory($"vellaro-{name}-").FullName;
        Log.ToConsole = false;
        Assets.Open(ContentFolder.Find());
        Assets.LoadSceneAsync("MainLoading.orrin");
        // The scene brings the program's settings, and asks for its entry a little later.
        Wait(() => VLBuildSettings.appInfo != null);
        VLBuildSettings.appInfo!["entry_url"] = server.Address + "/entry";
        if (Wait(() => PassLessons() && MainPageController.Instance?.OnBackCheckAction != null))
        {
            // Players look around longer than it goes on.
            Preparation.Finish();
            return server;
        }
        Console.Error.WriteLine("the lobby did not open");
        await server.DisposeAsync();
        return null;
    }

    /// For who measures something else. Always true; it must run before the lobby opens.
    public static bool PassLessons()
    {
        if (HttpService.Instance.LoginResult != null && PersistentService.Instance.LoadTutorialLevel() < FirstFreeLevel)
            PersistentService.Instance.SaveTutorialLevel(FirstFreeLevel);
        return true;
    }

    /// In real time: server and disk answer when they can.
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
