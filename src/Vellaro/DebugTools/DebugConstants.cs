namespace Vellaro.Common.Debug;

/// <summary>Features that are switched on in developer builds.</summary>
public class DebugConstants
{
    public const bool IsNetDebug = true;
    public const bool IsLoginDebug = true;
    public const bool IsLoggerDebug = true;
    public const bool IsCrashReporting = false;
    public const bool IsDebugMenu = true;

    public static bool IsDebug = true;
}
