namespace ZEPHEngine.Lua;

/// Where scripts may read and write files.
[HiddenFromScripts]
public static class ScriptFolders
{
    /// The persistent data folder.
    public static string Data { get; set; } =
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "Vellaro");

    /// The full path when it lies in the data folder; scripts reach no others.
    public static string Checked(string path)
    {
        var root = Path.GetFullPath(Data);
        var full = Path.GetFullPath(path, root);
        return full.StartsWith(root + Path.DirectorySeparatorChar, StringComparison.Ordinal)
            ? full
            : throw new UnauthorizedAccessException($"scripts cannot reach {path}");
    }
}
