using System.Text;
using System.Text.Json;

namespace Vellaro.Tools;

/// <summary>Small files in the player's folder: the scrambled logs, and records as JSON, one per file.</summary>
[HiddenFromScripts]
public static class VLDataSaver
{
    /// <summary>Added to each 16-bit unit of a log. It must never change, or existing files become unreadable.</summary>
    private const int Offset = 77;

    private const string LogFolder = "vllogs";
    private const string RecordFolder = "data";

    // Plain ASCII on disk: all other characters are escaped.
    private static readonly JsonSerializerOptions Pretty = new() { IncludeFields = true, WriteIndented = true };

    private static string? _persistentDataPath;
    private static bool _cannotLog;

    private static string Root => _persistentDataPath ?? Folders.Data;

    [HiddenFromScripts]
    public static void Init(string persistentDataPath) => _persistentDataPath = persistentDataPath;

    public static string Encode(string text) => Shift(text, Offset);
    public static string Decode(string text) => Shift(text, -Offset);

    /// <summary>Scrambled units aren't valid text, so files hold them raw.</summary>
    public static string DecodeFile(byte[] file) =>
        string.Create(file.Length / 2, file, static (to, from) =>
        {
            for (var i = 0; i < to.Length; i++)
                to[i] = (char)(from[2 * i] + (from[2 * i + 1] << 8) - Offset);
        });

    /// <summary>Appends to a log. A disk error is reported once, not on every try.</summary>
    public static void saveLogData(List<string> texts, string fileName)
    {
        var path = PathOf(LogFolder, fileName);
        var text = string.Concat(texts);
        var bytes = new byte[text.Length * 2];
        for (var i = 0; i < text.Length; i++)
        {
            var unit = (char)(text[i] + Offset);
            (bytes[2 * i], bytes[2 * i + 1]) = ((byte)unit, (byte)(unit >> 8));
        }
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            AppendAllBytes(path, bytes);
            _cannotLog = false;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            if (!_cannotLog)
                Warn("Failed To PlayerInfo Data to: ", path, e);
            _cannotLog = true;
        }
    }

    [HiddenFromScripts]
    public static void AppendAllBytes(string path, byte[] bytes)
    {
        using var file = File.Open(path, FileMode.Append, FileAccess.Write, FileShare.Read);
        file.Write(bytes);
    }

    public static void saveData<T>(T record, string fileName)
    {
        var path = PathOf(RecordFolder, fileName);
        try
        {
            SafeFile.Write(path, JsonSerializer.Serialize(record, Pretty));
            VLDebug.Log("Saved Data to: " + Shown(path));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Warn("Failed To PlayerInfo Data to: ", path, e);
        }
    }

    /// <summary>The type's default when there is no such record.</summary>
    public static T? loadData<T>(string fileName)
    {
        var path = PathOf(RecordFolder, fileName);
        if (!IsThere(path))
            return default;
        try
        {
            var text = File.ReadAllText(path, Encoding.ASCII);
            VLDebug.Log("Loaded Data from: " + Shown(path));
            return JsonSerializer.Deserialize<T>(text, Pretty);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or JsonException)
        {
            Warn("Failed To Load Data from: ", path, e);
            return default;
        }
    }

    public static bool deleteData(string fileName)
    {
        var path = PathOf(RecordFolder, fileName);
        if (!IsThere(path))
            return false;
        try
        {
            File.Delete(path);
            VLDebug.Log("Data deleted from: " + Shown(path));
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            VLDebug.LogWarning("Failed To Delete Data: " + e.Message);
            return false;
        }
    }

    private static string Shift(string text, int by) => string.Create(text.Length, (text, by), static (to, from) =>
    {
        for (var i = 0; i < to.Length; i++)
            to[i] = (char)(from.text[i] + from.by);
    });

    private static string PathOf(string folder, string name) =>
        Folders.Within(Path.Combine(Root, folder), name + ".txt")
        ?? throw new UnauthorizedAccessException($"{name} lies outside the folder {folder}");

    private static bool IsThere(string path)
    {
        if (!Directory.Exists(Path.GetDirectoryName(path)))
            VLDebug.LogWarning("Directory does not exist");
        else if (!File.Exists(path))
            VLDebug.Log("File does not exist");
        else
            return true;
        return false;
    }

    private static void Warn(string what, string path, Exception e)
    {
        VLDebug.LogWarning(what + Shown(path));
        VLDebug.LogWarning("Error: " + e.Message);
    }

    private static string Shown(string path) => path.Replace('/', '\\');
}
