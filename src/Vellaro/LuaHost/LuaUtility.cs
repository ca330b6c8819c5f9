using System.Globalization;

namespace ZEPHEngine.Lua;

/// <summary>Small tools for scripts. Empty or missing texts cause a warning, never an error.</summary>
public static class LuaUtility
{
    private const string ScriptFolder = "Assets/_Project/LuaScripts/";
    private const string ScriptExtension = ".txt";

    private static long _timerSeq;
    private static readonly Dictionary<string, Color> hexColorCache = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Formats only if the text contains "{0}".</summary>
    public static string? StringFormat(string? format, params object?[] args)
    {
        if (string.IsNullOrEmpty(format) || !format.Contains("{0}", StringComparison.Ordinal))
        {
            VLDebug.LogWarning("LuaStringFormatNotFindPlaceholder->" + format);
            return format;
        }
        return string.Format(CultureInfo.InvariantCulture, format, args);
    }

    public static string? StringArrayFormat(string? format, List<string> args) => StringFormat(format, [.. args]);

    public static string? ReplaceString(string? s, string o, string n) => Has(s, "ReplaceString->") ? s!.Replace(o, n) : s;
    public static bool StringContains(string? s, string str) => Has(s, "StringContains->") && s!.Contains(str, StringComparison.Ordinal);
    public static bool StringStartsWith(string? s, string str) => Has(s, "StringStartsWith->") && s!.StartsWith(str, StringComparison.Ordinal);
    public static bool StringEndsWith(string? s, string str) => Has(s, "StringEndsWith->") && s!.EndsWith(str, StringComparison.Ordinal);
    public static string? StringTrim(string? s) => Has(s, "StringTrim->") ? s!.Trim() : s;

    /// <summary>Splits at every character of the separators, and keeps empty pieces.</summary>
    public static string[] StringSplit(string? str, string? separatorStr)
    {
        if (str != null && separatorStr != null)
            return str.Split(separatorStr.ToCharArray());
        VLDebug.LogWarning($"StringSplit args is wrong ->{str} -- {separatorStr}");
        return [];
    }

    private static bool Has(string? s, string warning)
    {
        if (!string.IsNullOrEmpty(s))
            return true;
        VLDebug.LogWarning(warning + s);
        return false;
    }

    public static int StringConvertToInt32(string? text) => Convert.ToInt32(text, CultureInfo.InvariantCulture);
    public static long StringConvertToInt64(string? text) => Convert.ToInt64(text, CultureInfo.InvariantCulture);
    public static int NumberConvertToInt32(int number) => number;
    public static long NumberConvertToInt64(long number) => number;
    public static int ObjectConvertToInt32(object? value) => Convert.ToInt32(value, CultureInfo.InvariantCulture);
    public static long ObjectConvertToInt64(object? value) => Convert.ToInt64(value, CultureInfo.InvariantCulture);

    /// <summary>Six digits, with or without "#".</summary>
    public static Color HexToColor(string hex)
    {
        if (hex.Contains('#'))
            hex = hex[1..];
        hex = hex.ToUpperInvariant();
        if (hexColorCache.TryGetValue(hex, out var known))
            return known;
        if (hex.Length != 6)
            throw new ArgumentException("Invalid length for hex color provided");
        return hexColorCache[hex] = new Color(Part(0), Part(2), Part(4));

        float Part(int at) => byte.Parse(hex.AsSpan(at, 2), NumberStyles.HexNumber, CultureInfo.InvariantCulture) / 255f;
    }

    public static bool Approximately(float a, float b) =>
        MathF.Abs(b - a) < MathF.Max(0.000001f * MathF.Max(MathF.Abs(a), MathF.Abs(b)), float.Epsilon * 8f);

    public static int LayerMaskNameToLayer(string layerName) => Layers.Find(layerName);
    public static string LayerMaskLayerToName(int layer) => Layers.NameOf(layer);

    /// <summary>Milliseconds since 1970 by the device's clock.</summary>
    public static long GetTimeStamp() => (long)Math.Round((Time.UtcNow - DateTimeOffset.UnixEpoch).TotalMilliseconds);

    public static float GetDeltaSecondsFromNow(DateTime date) => (float)(Time.UtcNow.LocalDateTime - date).TotalSeconds;

    /// <summary>Text that isn't a date counts as the earliest date.</summary>
    public static double DateDiffDays(string startDate, string endDate)
    {
        DateTime.TryParse(startDate, CultureInfo.InvariantCulture, out var start);
        DateTime.TryParse(endDate, CultureInfo.InvariantCulture, out var end);
        return (end - start).TotalDays;
    }

    /// <summary>The module path of an asset path.</summary>
    public static string? GetScriptPath(string? assetPath) =>
        string.IsNullOrEmpty(assetPath) ? null : assetPath.Replace('\\', '/').Replace(ScriptFolder, "").Replace(ScriptExtension, "");

    public static string GetScriptAssetPath(string scriptPath) => ScriptFolder + scriptPath + ScriptExtension;

    /// <summary>"Game/UI/" and the last two parts.</summary>
    public static string? GetLuaPath(string? assetPath)
    {
        if (string.IsNullOrEmpty(assetPath))
            return null;
        var parts = assetPath.Split('/');
        return parts.Length < 2 ? throw new ArgumentException($"{assetPath} lies in no folder")
            : $"Game/UI/{parts[^2]}/{parts[^1]}".Replace(ScriptExtension, "");
    }

    /// <summary>Scripts are notified through `SignalBus.OnTimerCallback`, with the handle returned here.</summary>
    public static string CreateTimer(float time, bool loop)
    {
        var handle = "t_" + _timerSeq++;
        if (VLTimer.Instance is { } timer)
        {
            Action fire = () => SignalBus.OnTimerCallback?.Invoke(handle);
            if (loop)
                timer.StartTickTimer(handle, time, fire);
            else
                timer.StartEndTimer(handle, time, fire);
        }
        return handle;
    }

    public static void DestroyTimer(string? handle)
    {
        if (!string.IsNullOrEmpty(handle))
            VLTimer.Instance?.CancelTimer(handle);
    }

    /// <summary>Does nothing by itself; scripts may supply a check.</summary>
    public static void CheckMainThread() { }

    public static void QuitGame() => App.Quit();
    public static bool IsInEditor() => false;
    public static bool IsVLDebug() => false;
    public static int GetVLSymbol() => 3;
    public static int GetVLVersion() => 1;
    public static bool IsFacebookDebug() => false;
}
