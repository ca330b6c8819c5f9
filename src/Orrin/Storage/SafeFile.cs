namespace Orrin;

/// <summary>Writes files so that a crash leaves either the old or the new content, never a mixture. Only this user can read them.</summary>
[Lua.HiddenFromScripts]
public static class SafeFile
{
    // On Unix and on Windows.
    private const int NoSpace = 28, DiskFull = unchecked((int)0x80070070);

    public static bool IsDiskFull(Exception e) => e is IOException { HResult: NoSpace or DiskFull };

    public static void Write(string path, string text) => Write(path, System.Text.Encoding.UTF8.GetBytes(text));

    /// <summary>Anything outside the game's folders is refused.</summary>
    public static void Write(string path, byte[] bytes)
    {
        path = Folders.ToWrite(path);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        var beside = path + ".new";
        using (var file = File.Create(beside))
        {
            if (!OperatingSystem.IsWindows())
                File.SetUnixFileMode(file.SafeFileHandle, UnixFileMode.UserRead | UnixFileMode.UserWrite);
            file.Write(bytes);
            file.Flush(true);
        }
        File.Move(beside, path, true);
    }
}
