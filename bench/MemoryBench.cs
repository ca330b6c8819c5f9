using Vellaro.Extensions;
using Vellaro.Match3;
using Vellaro.Match3.Services;
using ZEPHEngine.Lua;

namespace Vellaro.Bench;

/// `memory`: the memory that the game uses in the lobby and in a battle, and what it's used for. With software drawing,
/// textures and the driver's buffers are part of the process.
internal static class MemoryBench
{
    private const int Largest = 12, Look = 5 * Time.StepsPerSecond, LongestWait = 60 * Time.StepsPerSecond, LongestBattle = 20 * Time.StepsPerSecond, FirstFreeLevel = 5;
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
        if (!window.Play(LongestWait, () => PassLessons() && MainPageController.Instance?.OnBackCheckAction != null))
            return 1;
        Preparation.Finish();
        window.Play(Look);
        Report("lobby");
        LuaEnvManager.CreateInstance().Env!.DoString("require('Game/Lobby/Lobby').StartBattle(function() error('no battle') end)");
        if (!window.Play(LongestWait, () => Match3Controller.Instance is { IsBattlePlaying: true }))
            return 1;
        window.Play(LongestBattle);
        Report("battle");
        return 0;
    }

    /// As in `LobbyRun`, which would also load the server into this process.
    private static bool PassLessons()
    {
        if (HttpService.Instance.LoginResult != null && PersistentService.Instance.LoadTutorialLevel() < FirstFreeLevel)
            PersistentService.Instance.SaveTutorialLevel(FirstFreeLevel);
        return true;
    }

    private static void Report(string place)
    {
        var status = File.ReadLines("/proc/self/status").Select(line => line.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries)).Where(words => words.Length > 1)
            .ToDictionary(words => words[0], words => words[1]);
        double Kilobytes(string name) => double.Parse(status[name]) / 1024;
        var objects = GC.GetGCMemoryInfo();
        Console.WriteLine($"{place}-mb: {Kilobytes("VmRSS:"):0} MB");
        Console.WriteLine($"{place}-programs-mb: {Kilobytes("RssFile:"):0} MB");
        Console.WriteLine($"{place}-objects-mb: {objects.TotalCommittedBytes / Megabyte:0} MB, {GC.GetTotalMemory(false) / Megabyte:0} MB of it in use");
        Console.WriteLine($"{place}-scripts-mb: {LuaEnvManager.CreateInstance().Env!.MemoryKb / 1024:0} MB");
        Console.WriteLine($"{place}-textures-mb: {GlDevice.Held.Values.Sum(texture => texture.Size) / Megabyte:0} MB");
        foreach (var (name, size) in GlDevice.Held.Values.GroupBy(texture => texture.Name).Select(group => (group.Key, group.Sum(texture => texture.Size)))
            .OrderByDescending(group => group.Item2).Take(Largest))
            Console.Error.WriteLine($"  {size / Megabyte:0.0} MB {name}");
    }
}
