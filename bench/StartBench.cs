using System.Diagnostics;

namespace Vellaro.Bench;

/// <summary>How long a player waits, from the start of the process, for the first picture and for a lobby that responds to clicks.
/// Each run has its own server and a new player who has finished the lessons.</summary>
internal static class StartBench
{
    private const int Runs = 5;

    /// <summary>The first player of a new server, by the id that it assigns.</summary>
    private const string Preferences = """{"100001TutorialLevel":5}""";

    private static readonly (string Line, string Name)[] Marks =
        [("First picture", "first-picture-ms"), ("The lobby is open", "lobby-ms")];

    public static int Run(string[] args)
    {
        if (VirtualDisplay.RunAgain(["start", .. args]) is { } code)
            return code;
        var output = AppContext.BaseDirectory.TrimEnd('/', '\\');
        var program = Path.GetFullPath(Path.Combine(output, "../../../../src/Vellaro.Desktop/bin",
            Path.GetFileName(Path.GetDirectoryName(output)!), Path.GetFileName(output), "Vellaro.Desktop.dll"));
        var times = Marks.ToDictionary(mark => mark.Name, _ => new List<double>());
        for (var i = 0; i < Runs; i++)
            Start(program, times);
        if (times.Values.FirstOrDefault(t => t.Count < Runs) is { } few)
        {
            Console.Error.WriteLine($"{program} came that far in {few.Count} of {Runs} runs only");
            return 1;
        }
        foreach (var (name, all) in times)
            Console.WriteLine($"{name}: {all.Order().ElementAt(Runs / 2):0} ms");
        return 0;
    }

    private static void Start(string program, Dictionary<string, List<double>> times)
    {
        var data = Directory.CreateTempSubdirectory().FullName;
        File.WriteAllText(Path.Combine(Directory.CreateDirectory(Path.Combine(data, "Vellaro", "player1")).FullName, "preferences.json"), Preferences);
        var start = Time.Provider.GetTimestamp();
        using var process = Process.Start(new ProcessStartInfo("dotnet", [program, "--steps", "900"])
        {
            RedirectStandardOutput = true,
            Environment = { ["XDG_DATA_HOME"] = data },
        })!;
        var missing = Marks.ToList();
        while (missing.Count > 0 && process.StandardOutput.ReadLine() is { } line)
            if (missing.Find(mark => line.StartsWith(mark.Line, StringComparison.Ordinal)) is { Name: not null } mark)
            {
                times[mark.Name].Add(Time.Provider.GetElapsedTime(start).TotalMilliseconds);
                missing.Remove(mark);
            }
        process.Kill();
        process.WaitForExit();
        Directory.Delete(data, true);
    }
}
