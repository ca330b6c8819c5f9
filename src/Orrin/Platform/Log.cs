namespace Orrin;

public enum LogKind
{
    Info,
    Warning,
    Error,
    Exception,
}

/// <summary>The engine's log. Every line goes to the console and to all listeners, on the thread that logs it.</summary>
public static class Log
{
    /// <summary>Text, call stack (empty for plain lines) and kind.</summary>
    public static event Action<string, string, LogKind>? Received;

    public static bool ToConsole { get; set; } = true;

    public static void Info(string text) => Write(text, "", LogKind.Info);
    public static void Warning(string text) => Write(text, "", LogKind.Warning);
    public static void Error(string text) => Write(text, "", LogKind.Error);
    public static void Exception(Exception e) => Write($"{e.GetType().Name}: {e.Message}", e.ToString(), LogKind.Exception);

    private static void Write(string text, string stack, LogKind kind)
    {
        if (ToConsole)
            (kind == LogKind.Info ? Console.Out : Console.Error).WriteLine(stack.Length > 0 ? stack : text);
        Received?.Invoke(text, stack, kind);
    }
}
