using Orrin.Lua;
using Vellaro.Extensions;
using Vellaro.Match3;
using Vellaro.Match3.Services;
using ZEPHEngine.Lua;

namespace Vellaro.Bench;

/// <summary>`memory`: the most that the game uses in its first battle, and what it uses back in the lobby after eight. With software
/// drawing, textures and the driver's buffers are part of the process.</summary>
internal static class MemoryBench
{
    private const int Battles = 8;
    private const int Largest = 12, Look = 5 * Time.StepsPerSecond, LongestWait = 60 * Time.StepsPerSecond, LongestBattle = 900 * Time.StepsPerSecond, FirstFreeLevel = 5;
    private const int StepsBetweenLooks = 10;
    private const double Megabyte = 1 << 20;

    public static int Run(string[] args)
    {
        if (VirtualDisplay.RunAgain(["memory"]) is { } code)
            return code;
        Folders.Shared = Folders.Data = Directory.CreateTempSubdirectory("vellaro-memory-").FullName;
        Log.ToConsole = false;
        Assets.Open(ContentFolder.Find());
        VLBuildSettings.SetBuildSettings(System.Text.Json.Nodes.JsonNode.Parse(Assets.Load<TextAsset>("BuiltIn/app.json")!.Text));
        LocalServer.Folder = AppContext.BaseDirectory;
        LocalServer.ContentVersion = VLBuildSettings.Text("resource_version");
        using var window = GameWindow.Open("memory", 540, 960);
        if (window == null)
            return 1;
        AudioOut.Use(SpeakerDevice.Open());
        System.Runtime.GCSettings.LatencyMode = System.Runtime.GCLatencyMode.SustainedLowLatency;
        Assets.LoadSceneAsync("MainLoading.orrin");
        if (!window.Play(LongestWait, () => PassLessons() && IsInLobby()))
            return 1;
        Preparation.Finish();
        window.Play(Look);
        Explain("lobby");
        var scripts = LuaEnvManager.CreateInstance();
        scripts.Env!.AddLoader(new FileScriptLoader(Path.Combine(AppContext.BaseDirectory, "Pairs"), ".lua").LoadScript);
        var player = scripts.RequireAndGetLocalTable("BattlePlayer")!;
        for (var battle = 1; battle <= Battles; battle++)
        {
            if (PlayBattle(window, player, battle) is not { } most)
                return 1;
            Explain($"lobby after battle {battle}");
            if (battle == 1)
                Console.WriteLine($"first-battle-mb: {most:0} MB");
        }
        Console.WriteLine($"after-{Battles}-battles-mb: {Used("VmRSS:"):0} MB");
        return 0;
    }

    /// <summary>Against the computer, each with other characters and perks, and then back to the lobby. Returns the most megabytes that
    /// were used; null if it didn't come to an end.</summary>
    private static double? PlayBattle(GameWindow window, LuaTable player, int battle)
    {
        player.CallStaticAction("Play", battle, 0, "computer", -1);
        if (!window.Play(LongestWait, () => Match3Controller.Instance is { IsBattlePlaying: true }))
            return null;
        var (most, next, last) = (0.0, 0L, Time.Step + LongestBattle);
        while (!Match3Controller.Instance!.IsEndState())
        {
            if (Time.Step >= last)
                return null;
            if (Time.Step >= next)
                next = Time.Step + player.CallStaticFunc<int>("Act");
            window.Play(StepsBetweenLooks);
            most = Math.Max(most, Used("VmRSS:"));
        }
        Explain($"battle {battle}");
        window.Play(Look);
        player.CallStaticAction("Leave");
        if (!window.Play(LongestWait, IsInLobby))
            return null;
        window.Play(Look);
        return most;
    }

    private static bool IsInLobby() => MainPageController.Instance?.OnBackCheckAction != null;

    /// <summary>As in `LobbyRun`, which would also load the server into this process.</summary>
    private static bool PassLessons()
    {
        if (HttpService.Instance.LoginResult != null && PersistentService.Instance.LoadTutorialLevel() < FirstFreeLevel)
            PersistentService.Instance.SaveTutorialLevel(FirstFreeLevel);
        return true;
    }

    private static void Explain(string place)
    {
        var textures = GlDevice.Held.Values;
        Console.Error.WriteLine($"{place}: {Used("VmRSS:"):0} MB, of it {Used("RssFile:"):0} programs, {GC.GetTotalMemory(false) / Megabyte:0} objects, "
            + $"{LuaEnvManager.CreateInstance().Env!.MemoryKb / 1024:0} scripts, {textures.Sum(texture => texture.Size) / Megabyte:0} textures");
        foreach (var (name, size) in textures.GroupBy(texture => texture.Name).Select(group => (group.Key, group.Sum(texture => texture.Size)))
            .OrderByDescending(group => group.Item2).Take(Largest))
            Console.Error.WriteLine($"  {size / Megabyte:0.0} MB {name}");
    }

    /// <summary>A line of the process's status, in megabytes.</summary>
    private static double Used(string what) => double.Parse(File.ReadLines("/proc/self/status").First(line => line.StartsWith(what, StringComparison.Ordinal))
        .Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries)[1]) / 1024;
}
