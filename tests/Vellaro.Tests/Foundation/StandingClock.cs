using System.Globalization;

namespace Vellaro.Tests;

/// <summary>A clock that only the test moves. Disposing it restores the program's own clock.</summary>
internal sealed class StandingClock : TimeProvider, IDisposable
{
    private DateTimeOffset _now;

    public StandingClock(string utc)
    {
        _now = DateTimeOffset.Parse(utc + "Z", CultureInfo.InvariantCulture);
        Time.Use(this);
    }

    public long Milliseconds => _now.ToUnixTimeMilliseconds();
    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public void Move(double seconds) => _now += TimeSpan.FromSeconds(seconds);
    public override DateTimeOffset GetUtcNow() => _now;
    public override long GetTimestamp() => _now.Ticks;
    public void Dispose() => Time.Use(System);
}

/// <summary>A player's folder for one test.</summary>
internal sealed class TestFolder : IDisposable
{
    private readonly string _before = Folders.Data;

    public TestFolder() => Use(Directory.CreateTempSubdirectory("vellaro-test-").FullName);

    public string this[string name] => Path.Combine(Folders.Data, name);

    public void Dispose()
    {
        var folder = Folders.Data;
        Use(_before);
        try
        {
            Directory.Delete(folder, true);
        }
        catch (IOException)
        {
            // A background task may still be writing its last file.
        }
    }

    private static void Use(string folder)
    {
        Folders.Data = folder;
        // A start-up in another test may have set its own folder.
        Vellaro.Tools.VLDataSaver.Init(folder);
    }
}
