using System.Diagnostics;

namespace Vellaro.Bench;

/// Starts this program again for work that needs its own process, as a process plays one battle at a time.
internal static class OwnProcess
{
    /// The program and its first arguments.
    public static string[] Command => Path.GetFileNameWithoutExtension(Environment.ProcessPath) == "dotnet"
        ? [Environment.ProcessPath!, Environment.GetCommandLineArgs()[0]] : [Environment.ProcessPath!];

    public static Process Start(IEnumerable<object> arguments, IReadOnlyDictionary<string, string>? settings = null)
    {
        var start = new ProcessStartInfo(Command[0], [.. Command[1..], .. arguments.Select(argument => $"{argument}")]) { RedirectStandardOutput = true };
        foreach (var (name, value) in settings ?? new Dictionary<string, string>())
            start.Environment[name] = value;
        return Process.Start(start)!;
    }
}
