namespace Vellaro.Tools;

/// Text files and pictures of the player's folder, for native code and scripts. Paths are seen from that folder; what came
/// with the program can be read, and nothing else is reached. A path without an extension gets the default one.
public static class FileUtil
{
    private const string Txt = "txt";

    public static string MainDataPath => Folders.Data;

    public static string CheckFilePathExtension(string filePath, string defaultExt) =>
        Path.HasExtension(filePath) ? filePath : $"{filePath}.{defaultExt.TrimStart('.')}";

    public static bool IsFileExists(string filePath, string ext = Txt) => File.Exists(ToRead(filePath, ext));

    public static void WriteFile(string filePath, string data, string ext = Txt) =>
        Try(() => SafeFile.Write(ToWrite(filePath, ext), data));

    /// With a line break behind it.
    public static void AppendFile(string filePath, string data, string ext = Txt) => Try(() =>
    {
        var path = ToWrite(filePath, ext);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.AppendAllText(path, data + Environment.NewLine);
    });

    /// The empty text when there is no such file.
    public static string ReadFile(string filePath, string ext = Txt) =>
        ToRead(filePath, ext) is var path && File.Exists(path) ? File.ReadAllText(path) : "";

    public static void DeleteFile(string filePath, string ext = Txt)
    {
        var path = ToWrite(filePath, ext);
        if (File.Exists(path))
            File.Delete(path);
    }

    public static void CreateDir(string dir) => Directory.CreateDirectory(Folders.Writable(dir));

    /// Whether the folder that holds the path is there.
    public static bool IsDirectoryExists(string filePath) => Directory.Exists(Path.GetDirectoryName(Folders.Readable(filePath)));

    public static string GetFileName(string filePath) => Path.GetFileName(filePath);

    /// Not in folders below.
    public static void DeleteDirectionFilesPathContainsPattern(string dirPath, string searchPattern) => Try(() =>
    {
        var folder = Folders.Writable(dirPath);
        if (!Directory.Exists(folder))
            return;
        // The pattern may lead elsewhere.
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

    /// A copy that can be changed.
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
