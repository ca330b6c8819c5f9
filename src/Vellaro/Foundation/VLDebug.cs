namespace Vellaro.Tools;

/// <summary>Which messages reach the console.</summary>
public enum VLLogLevel
{
    Verbose,
    Warning,
    Error,
    None,
}

/// <summary>The game's logger. A message below the threshold goes to the hook of its kind instead of the console, so that the saved log
/// holds each message once. Any thread may log.</summary>
public static class VLDebug
{
    private static VLLogLevel _logLevel = VLLogLevel.Verbose;
    private static int MAXSTRLEN = 1000;

    public static Action<object>? OnLog;
    public static Action<object>? OnWarning;
    public static Action<object>? OnError;

    /// <summary>Messages are cut after `maxStrLen` characters; 0 or less keeps them whole.</summary>
    public static void Init(VLLogLevel logLevel, int maxStrLen = 1000) => (_logLevel, MAXSTRLEN) = (logLevel, maxStrLen);

    public static void Log(object? message) => Write(VLLogLevel.Verbose, GetSubMessage(message));
    public static void LogFormat(string format, params object?[] args) => Write(VLLogLevel.Verbose, string.Format(format, args));
    public static void LogWarning(object? message) => Write(VLLogLevel.Warning, GetSubMessage(message));
    public static void LogWarningFormat(string format, params object?[] args) => Write(VLLogLevel.Warning, string.Format(format, args));
    public static void LogError(object? message) => Write(VLLogLevel.Error, GetSubMessage(message));
    public static void LogErrorFormat(string format, params object?[] args) => Write(VLLogLevel.Error, string.Format(format, args));

    // Kept for scripts and callers; these assertions check nothing.
    public static void Assert(bool condition) { }
    public static void Assert(bool condition, object? message) { }
    public static void Assert(bool condition, string? message) { }
    public static void AssertFormat(bool condition, string format, params object?[] args) { }
    public static void LogAssertion(object? message) { }
    public static void LogAssertionFormat(string format, params object?[] args) { }

    private static string GetSubMessage(object? message)
    {
        var text = message?.ToString() ?? "";
        return MAXSTRLEN > 0 && text.Length > MAXSTRLEN ? text[..MAXSTRLEN] : text;
    }

    private static void Write(VLLogLevel kind, string text)
    {
        switch (kind, toConsole: kind >= _logLevel)
        {
            case (VLLogLevel.Verbose, true):
                Orrin.Log.Info(text);
                break;
            case (VLLogLevel.Warning, true):
                Orrin.Log.Warning(text);
                break;
            case (_, true):
                Orrin.Log.Error(text);
                break;
            case (VLLogLevel.Verbose, _):
                OnLog?.Invoke(text);
                break;
            case (VLLogLevel.Warning, _):
                OnWarning?.Invoke(text);
                break;
            default:
                OnError?.Invoke(text);
                break;
        }
    }
}
