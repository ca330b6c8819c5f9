namespace Vellaro.Tools;

/// <summary>Text files and pictures in the player's folder, for native code and scripts. Paths are relative to that folder. Files
/// that came with the program are read-only; others are out of reach. A path without an extension gets the default one.</summary>
public static class FileUtil
{
    private const string Txt = "txt";

    public static string MainDataPath => Folders.Data;

    public static string CheckFilePathExtension(string filePath, string defaultExt) =>
        Path.HasExtension(filePath) ? filePath : $"{filePath}.{defaultExt.TrimStart('.')}";

    public static bool IsFileExists(string filePath, string ext = Txt) => File.Exists(ToRead(filePath, ext));

    public static void WriteFile(string filePath, string data, string ext = Txt) =>
        Try(() => SafeFile.Write(ToWrite(filePath, ext), data));

    /// <summary>Adds a line break at the end.</summary>
    public static void AppendFile(string filePath, string data, string ext = Txt) => Try(() =>
    {
        var path = ToWrite(filePath, ext);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.AppendAllText(path, data + Environment.NewLine);
    });

    /// <summary>Empty when there is no such file.</summary>
    public static string ReadFile(string filePath, string ext = Txt) =>
        ToRead(filePath, ext) is var path && File.Exists(path) ? File.ReadAllText(path) : "";

    public static void DeleteFile(string filePath, string ext = Txt)
    {
        var path = ToWrite(filePath, ext);
        if (File.Exists(path))
            File.Delete(path);
    }

    public static void CreateDir(string dir) => Directory.CreateDirectory(Folders.Writable(dir));

    /// <summary>Whether the folder that contains the path exists.</summary>
    public static bool IsDirectoryExists(string filePath) => Directory.Exists(Path.GetDirectoryName(Folders.Readable(filePath)));

    public static string GetFileName(string filePath) => Path.GetFileName(filePath);

    /// <summary>Leaves subfolders alone.</summary>
    public static void DeleteDirectionFilesPathContainsPattern(string dirPath, string searchPattern) => Try(() =>
    {
        var folder = Folders.Writable(dirPath);
        if (!Directory.Exists(folder))
            return;
        // The pattern may lead outside the player's folder.
        foreach (var file in Directory.GetFiles(folder, searchPattern))
            File.Delete(Folders.Writable(file));
    });

    public static void SaveBytesDataToFile(string filePath, byte[]? bytes)
    {
        if (string.IsNullOrEmpty(filePath) || bytes is not { Length: > 0 })
        {
            Log.Error("arg is error, filePath: " + filePath);
            return;
        }
        Try(() => SafeFile.Write(Folders.Writable(filePath), bytes), "SaveBytesDataToFile: ");
    }

    public static void SaveTextureToPNG(string filePath, Texture? image)
    {
        if (image is { IsDisposed: false })
            SaveBytesDataToFile(filePath, image.ToPng());
    }

    public static void SaveTextureToJPG(string filePath, Texture? image)
    {
        if (image is { IsDisposed: false })
            SaveBytesDataToFile(filePath, image.ToJpeg(100));
    }

    /// <summary>An editable copy.</summary>
    public static Texture? GetDeCompressTexture2D(Texture? image)
    {
        if (image is not { IsDisposed: false })
            return null;
        var copy = new Texture(image.Width, image.Height, image.Name);
        copy.SetPixels(image.GetPixels());
        return copy;
    }

    private static string ToRead(string path, string ext) => Folders.Readable(CheckFilePathExtension(path, ext));
    private static string ToWrite(string path, string ext) => Folders.Writable(CheckFilePathExtension(path, ext));

    private static void Try(Action action, string what = "")
    {
        try
        {
            action();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            VLDebug.LogError(what + e.Message);
        }
    }
}
