using System.Text.Json;
using Orrin.Lua;

namespace Orrin;

/// <summary>Small named values that are kept between runs. They are written in the background after the step that changed them, and
/// always when the program ends. A value of another type counts as absent.</summary>
public static class Preferences
{
    private const string FileName = "preferences.json";
    private const int StepsBetweenSaves = 60 * Time.StepsPerSecond;

    private static Dictionary<string, JsonElement>? _values;
    [HiddenFromScripts]
    private static string _folder = "";
    private static bool _isDirty;

    /// <summary>Only values that can wait have changed.</summary>
    private static bool _isAging;
    private static Task _writing = Task.CompletedTask;

    private static Dictionary<string, JsonElement> Values
    {
        get
        {
            if (_values == null || _folder != Folders.Data)
                Open();
            return _values!;
        }
    }

    public static bool HasKey(string key) => Values.ContainsKey(key);
    public static int GetInt(string key, int otherwise = 0) => Number(key) is { } n && n.TryGetInt32(out var v) ? v : otherwise;
    public static float GetFloat(string key, float otherwise = 0f) => Number(key)?.GetSingle() ?? otherwise;

    public static string GetString(string key, string otherwise = "") =>
        Values.TryGetValue(key, out var value) && value.ValueKind == JsonValueKind.String ? value.GetString()! : otherwise;

    public static void SetInt(string key, int value) => Set(key, value);
    public static void SetFloat(string key, float value) => Set(key, value);
    public static void SetString(string key, string value) => Set(key, value);

    /// <summary>For a value that changes all the time: it is written once a minute, with any other change, and at the end.</summary>
    [HiddenFromScripts]
    public static void SetOften<T>(string key, T value)
    {
        Values[key] = JsonSerializer.SerializeToElement(value);
        _isAging = true;
    }

    public static void DeleteKey(string key) => _isDirty |= Values.Remove(key);

    public static void DeleteAll()
    {
        Values.Clear();
        _isDirty = true;
    }

    /// <summary>Waits until all changes are written to disk.</summary>
    public static void Save()
    {
        _isDirty |= _isAging;
        StartSaving();
        _writing.Wait();
    }

    private static void StartSaving()
    {
        _isDirty |= _isAging && Time.Step % StepsBetweenSaves == 0;
        if (!_isDirty || _values == null)
            return;
        _isDirty = _isAging = false;
        var (path, text) = (Path.Combine(_folder, FileName), JsonSerializer.Serialize(_values));
        _writing = _writing.ContinueWith(_ => Write(path, text), TaskScheduler.Default);
    }

    private static void Write(string path, string text)
    {
        try
        {
            SafeFile.Write(path, text);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Preferences were not saved: {e.Message}");
        }
    }

    private static void Open()
    {
        Save();
        var path = Path.Combine(Folders.Data, FileName);
        // An unreadable file must fail here: if it were taken for an empty one, it would be overwritten.
        var text = File.Exists(path) ? File.ReadAllText(path) : "{}";
        (_folder, _values) = (Folders.Data, []);
        try
        {
            _values = JsonSerializer.Deserialize<Dictionary<string, JsonElement>>(text) ?? [];
        }
        catch (JsonException e)
        {
            File.Move(path, path + ".broken", true);
            Log.Warning($"Preferences start afresh, as {path} does not read: {e.Message}");
        }
        GameLoop.Settle -= StartSaving;
        GameLoop.Settle += StartSaving;
        App.Quitting -= Save;
        App.Quitting += Save;
    }

    private static JsonElement? Number(string key) =>
        Values.TryGetValue(key, out var value) && value.ValueKind == JsonValueKind.Number ? value : null;

    private static void Set<T>(string key, T value)
    {
        Values[key] = JsonSerializer.SerializeToElement(value);
        _isDirty = true;
    }
}
