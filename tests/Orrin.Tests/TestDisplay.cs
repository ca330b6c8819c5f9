using System.Diagnostics;

namespace Orrin.Tests;

/// A virtual display for tests that need a window, on systems without a display.
internal sealed class TestDisplay : IDisposable
{
    private readonly Process? _server;

    private TestDisplay(Process? server) => _server = server;

    /// `use` makes the display known to native code, which does not see .NET's own environment.
    public static TestDisplay Start(Action<string> use)
    {
        if (!OperatingSystem.IsLinux() || Environment.GetEnvironmentVariable("DISPLAY") is { Length: > 0 })
            return new TestDisplay(null);
        var server = Process.Start(new ProcessStartInfo("Xvfb", ["-displayfd", "1", "-screen", "0", "1280x1024x24"])
            { RedirectStandardOutput = true, RedirectStandardError = true })!;
        var display = ":" + server.StandardOutput.ReadLine();
        use(display);
        Environment.SetEnvironmentVariable("DISPLAY", display);
        return new TestDisplay(server);
    }

    public void Dispose()
    {
        if (_server == null)
            return;
        Environment.SetEnvironmentVariable("DISPLAY", null);
        _server.Kill();
        _server.Dispose();
    }
}
