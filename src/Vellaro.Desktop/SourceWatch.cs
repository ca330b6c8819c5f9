using System.ComponentModel;
using System.Diagnostics;

namespace Vellaro.Desktop;

/// <summary>Where the game was built, packs the content again when some of it is saved; `Assets` then shows it. The system reports the
/// changes, so until then nothing runs.</summary>
internal static class SourceWatch
{
    /// <summary>A save may take several steps, and other versions arrive as many files.</summary>
    private static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(200);

    private static FileSystemWatcher? _watcher;

    /// <summary>`own`: this program's folder. `packed`: the folder of the packed content.</summary>
    public static void Begin(string own, string packed)
    {
        var packer = Path.Combine(own.Replace(Path.Combine("src", "Vellaro.Desktop"), Path.Combine("tools", "ContentPacker")), "ContentPacker.dll");
        var sources = Path.GetFullPath(Path.Combine(packed, "../../content"));
        if (!File.Exists(packer) || !Directory.Exists(sources))
            return;
        var timer = Time.Provider.CreateTimer(_ => Pack(packer), null, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
        void Notice(object sender, EventArgs e) => timer.Change(Pause, Timeout.InfiniteTimeSpan);
        try
        {
            _watcher = new FileSystemWatcher(sources) { IncludeSubdirectories = true };
            _watcher.Changed += Notice;
            _watcher.Created += Notice;
            _watcher.Deleted += Notice;
            _watcher.Renamed += Notice;
            // Too many changes at once.
            _watcher.Error += Notice;
            _watcher.EnableRaisingEvents = true;
        }
        catch (IOException e)
        {
            Log.Warning($"Changed content will only show after the next start: {e.Message}");
        }
    }

    /// <summary>It reports mistakes in the content on the console. If another one is still at work, it waits for its turn.</summary>
    private static void Pack(string packer)
    {
        try
        {
            Process.Start("dotnet", [packer]).Dispose();
        }
        catch (Win32Exception e)
        {
            Log.Warning($"The changed content was not packed: {e.Message}");
        }
    }
}
