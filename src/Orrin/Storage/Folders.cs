namespace Orrin;

/// Where the program keeps and finds its files, with "/" between names.
[Lua.HiddenFromScripts]
public static class Folders
{
    private const int MostPlayers = 99;
    private static string? _data;

    /// What all windows of this user share, such as downloaded content.
    public static string Shared { get; set; } =
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData,
            Environment.SpecialFolderOption.Create), "Vellaro").Replace('\\', '/');

    /// The player's own folder. Set, or taken, before anything is read; otherwise the shared one.
    public static string Data
    {
        get => _data ??= Prepare(Shared);
        set => _data = Prepare(value);
    }

    /// Makes the first player's folder that no other window uses this one's, until what it answers is disposed of.
    public static IDisposable TakePlayer()
    {
        for (var n = 1; ; n++)
            try
            {
                var folder = Prepare($"{Shared}/player{n}");
                var turn = new FileStream(folder + "/.taken", FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
                _data = folder;
                return turn;
            }
            catch (IOException) when (n < MostPlayers)
            {
                // Another window plays there.
            }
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
