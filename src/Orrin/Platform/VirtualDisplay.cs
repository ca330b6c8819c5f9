using System.ComponentModel;
using System.Diagnostics;
using System.Reflection;

namespace Orrin;

/// <summary>For tools that draw without anyone watching: if there is no display, they run again on a virtual one.</summary>
[Lua.HiddenFromScripts]
public static class VirtualDisplay
{
    /// <summary>The exit code of the second run; null if there is a display and the program can continue itself.</summary>
    public static int? RunAgain(string[] args)
    {
        if (!OperatingSystem.IsLinux() || Environment.GetEnvironmentVariable("DISPLAY") is { Length: > 0 })
            return null;
        var program = Assembly.GetEntryAssembly()!.Location;
        try
        {
            using var run = Process.Start("xvfb-run", ["-a", "-s", "-screen 0 1280x1100x24", "dotnet", program, .. args]);
            run.WaitForExit();
            return run.ExitCode;
        }
        catch (Win32Exception)
        {
            Console.Error.WriteLine("There is no display, and no virtual one either: install xvfb, or run this on a desktop.");
            return 1;
        }
    }
}
