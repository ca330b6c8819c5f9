namespace ZEPHEngine.Lua;

/// Files of the data folder, for scripts.
public static class LuaFile
{
    public static bool IsExist(string? filePath) => !string.IsNullOrEmpty(filePath) && File.Exists(ScriptFolders.Checked(filePath));

    public static bool Delete(string? filePath)
    {
        if (!IsExist(filePath))
            return false;
        File.Delete(ScriptFolders.Checked(filePath!));
        return true;
    }

    /// The empty text when there is no such file.
    public static string ReadContent(string? filePath) => IsExist(filePath) ? File.ReadAllText(ScriptFolders.Checked(filePath!)) : "";

    /// Nothing is written, and false given, for an empty path or content.
    public static bool WriteContent(string? filePath, string? content)
    {
        if (string.IsNullOrEmpty(filePath) || string.IsNullOrEmpty(content))
            return false;
        var path = ScriptFolders.Checked(filePath);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, content);
        return true;
    }
}
