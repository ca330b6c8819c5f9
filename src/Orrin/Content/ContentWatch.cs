/*
 * Polls the folder's "catalog.hash" every 30th call of Update and, when its write time has
 * changed, loads the catalog anew and hands it to Assets.Use.
 */
namespace Orrin;

/// <summary>Picks up content that is repacked while the program runs.</summary>
internal static class ContentWatch
{
    private const int StepsBetweenLooks = 30;
    private static DateTime _seen;
    private static int _steps;
    private static string? _folder;

    public static string? Folder
    {
        get => _folder;
        // Takes the present write time as seen, so content already there isn't loaded again.
        set => (_folder, _seen) = (value, value == null ? default : LastPacked(value));
    }

    public static void Update()
    {
        if (_folder == null || ++_steps % StepsBetweenLooks != 0 || LastPacked(_folder) is var packed && packed == _seen)
            return;
        // Set before the load, so one that fails isn't repeated until the next repack.
        _seen = LastPacked(_folder);
        Guard.Run(() => Assets.Use(ContentCatalog.Load(Path.Combine(_folder, ContentCatalog.FileName)), _folder));
    }

    private static DateTime LastPacked(string folder) => File.GetLastWriteTimeUtc(Path.Combine(folder, "catalog.hash"));
}
