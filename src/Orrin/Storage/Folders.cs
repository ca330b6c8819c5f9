namespace Orrin;

/// Where the program keeps and finds its files, with "/" between names.
[Lua.HiddenFromScripts]
public static class Folders
{
    private static string? _data;

    /// The player's own folder. Set before anything is read; otherwise a folder of the user's.
    public static string Data
    {
        get => _data ??= Prepare(Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "Vellaro"));
        set => _data = Prepare(value);
    }

    /// What came with the program; read only.
    public static string Package { get; set; } = AppContext.BaseDirectory.Replace('\\', '/');

    /// The full path, seen from the player's folder, of a file that may be written; anything outside is refused.
    public static string Writable(string path) => Within(Data, path) ?? throw Outside(path);

    /// The same, or one of the program's own files.
    public static string Readable(string path) => Within(Data, path) ?? Within(Package, path) ?? throw Outside(path);

    /// None when the path leads out of the folder.
    public static string? Within(string folder, string path)
    {
        var root = Path.GetFullPath(folder).TrimEnd(Path.DirectorySeparatorChar);
        var full = Path.GetFullPath(path, root);
        return full == root || full.StartsWith(root + Path.DirectorySeparatorChar, StringComparison.Ordinal) ? full : null;
    }

    private static UnauthorizedAccessException Outside(string path) => new($"{path} lies outside the game's folders");

    private static string Prepare(string folder)
    {
        Directory.CreateDirectory(folder);
        return Path.GetFullPath(folder).Replace('\\', '/').TrimEnd('/');
    }
}
