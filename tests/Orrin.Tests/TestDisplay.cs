using System.ComponentModel;
using System.Diagnostics;

namespace Orrin.Tests;

/// <summary>A virtual display for tests that need a window. The real one is used only if there is no other.</summary>
internal sealed class TestDisplay : IDisposable
{
    private const string Variable = "DISPLAY";

    private readonly Process? _server;
    private readonly string? _before = Environment.GetEnvironmentVariable(Variable);

    private TestDisplay(Process? server) => _server = server;

    /// <summary>`use` makes the display known to native code, which does not see .NET's own environment.</summary>
    public static TestDisplay Start(Action<string> use)
    {
        if (!OperatingSystem.IsLinux() || Open() is not { } server)
            return new TestDisplay(null);
        var display = new TestDisplay(server);
        var name = ":" + server.StandardOutput.ReadLine();
        use(name);
        Environment.SetEnvironmentVariable(Variable, name);
        return display;
    }

    /// <summary>The server ends with the tests. Until then the engine is connected to it to hear of clicks, and a process that loses its
    /// display ends at once, with all tests that are left.</summary>
    public void Dispose()
    {
        if (_server == null)
            return;
        Environment.SetEnvironmentVariable(Variable, _before);
        _server.Dispose();
    }

    private static Process? Open()
    {
        try
        {
            return Process.Start(new ProcessStartInfo("Xvfb", ["-displayfd", "1", "-screen", "0", "1280x1024x24", "-terminate"])
            { RedirectStandardOutput = true, RedirectStandardError = true });
        }
        catch (Win32Exception)
        {
            // It is not installed.
            return null;
        }
    }
}
