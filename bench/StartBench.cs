using System.Diagnostics;

namespace Vellaro.Bench;

/// How long a player waits for the first picture, from the start of the process.
internal static class StartBench
{
    private const int Runs = 5;

    public static int Run(string[] args)
    {
        if (VirtualDisplay.RunAgain(["start"]) is { } code)
            return code;
        var output = AppContext.BaseDirectory.TrimEnd('/', '\\');
        var program = Path.GetFullPath(Path.Combine(output, "../../../../src/Vellaro.Desktop/bin",
            Path.GetFileName(Path.GetDirectoryName(output)!), Path.GetFileName(output), "Vellaro.Desktop.dll"));
        var times = new List<double>();
        for (var i = 0; i < Runs; i++)
        {
            var start = Stopwatch.GetTimestamp();
            using var process = Process.Start(new ProcessStartInfo("dotnet", [program, "--steps", "30"]) { RedirectStandardOutput = true })!;
            while (process.StandardOutput.ReadLine() is { } line)
                if (line.StartsWith("First picture", StringComparison.Ordinal))
                    times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            process.WaitForExit();
        }
        if (times.Count < Runs)
        {
            Console.Error.WriteLine($"{program} showed a picture in {times.Count} of {Runs} runs");
            return 1;
        }
        times.Sort();
        Console.WriteLine($"first-picture-ms: {times[Runs / 2]:0} ms");
        return 0;
    }
}
