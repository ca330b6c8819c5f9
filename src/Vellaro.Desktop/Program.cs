using Vellaro.Match3.Services;
using ZEPHEngine.Lua;

namespace Vellaro.Desktop;

internal static class Program
{
    private static int Main(string[] args)
    {
        Options options;
        try
        {
            options = Options.Parse(args);
        }
        catch (FormatException e)
        {
            Console.Error.WriteLine($"{e.Message}\n{Options.Help}");
            return 2;
        }
        using var player = Folders.TakePlayer();
        // The content opens while the window does.
        var content = Task.Run(() => Assets.Open(ContentFolder.Find(), watch: options.Script == null));
        using var window = options.IsHeadless ? null : GameWindow.Open("Vellaro", options.Width, options.Height);
        if (window == null && !options.IsHeadless)
            return 1;
        if (window != null)
            AudioOut.Use(SpeakerDevice.Open());
        if (options.LastStep is { } last)
            Host.Stepped += () => EndAt(last, options.Shot, window);
        content.GetAwaiter().GetResult();
        if (options.Script is { } script)
            RunScript(script);
        else
            StartGame();
        Host.Run(window);
        return 0;
    }

    /// The one place where the game itself comes in: its first scene, its scripts.
    private static void StartGame()
    {
        LocalServer.Folder = AppContext.BaseDirectory.Replace("Vellaro.Desktop", LocalServer.Program);
        _ = LocalServer.Start();
        Assets.LoadSceneAsync("MainLoading.orrin");
    }

    /// For work on one part of the game: no start-up, no log-in, the module in the launcher's place.
    private static void RunScript(string module)
    {
        var scripts = LuaEnvManager.CreateInstance();
        scripts.SwitchLoaderToGameStage(() => scripts.Startup(module, null), why => throw new InvalidOperationException(why));
    }

    private static void EndAt(long step, string? shot, GameWindow? window)
    {
        if (Time.Step < step)
            return;
        if (shot != null)
            window?.Save(shot);
        App.Quit();
    }
}
