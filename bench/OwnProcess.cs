using System.Diagnostics;

namespace Vellaro.Bench;

/// <summary>Starts this program again for work that needs its own process, as a process plays one battle at a time.</summary>
internal static class OwnProcess
{
    /// <summary>The program and its first arguments.</summary>
    public static string[] Command => Path.GetFileNameWithoutExtension(Environment.ProcessPath) == "dotnet"
        ? [Environment.ProcessPath!, Environment.GetCommandLineArgs()[0]] : [Environment.ProcessPath!];

    /// <summary>`host`: one of `TwoHosts`, if it runs elsewhere.</summary>
    public static Process Start(IEnumerable<object> arguments, IReadOnlyDictionary<string, string>? settings = null, string? host = null)
    {
        string[] command = [.. host == null ? [] : (string[])["ip", .. TwoHosts.On(host)], .. Command, .. arguments.Select(argument => $"{argument}")];
        var start = new ProcessStartInfo(command[0], command[1..]) { RedirectStandardOutput = true };
        foreach (var (name, value) in settings ?? new Dictionary<string, string>())
            start.Environment[name] = value;
        return Process.Start(start)!;
    }
}
