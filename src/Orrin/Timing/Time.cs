namespace Orrin;

/// <summary>The program's only clock. Logic runs in steps of 1/60 s; a duration is converted to a whole number of steps once, when it
/// starts, so that results never depend on how sums of seconds are rounded.</summary>
public static class Time
{
    public const int StepsPerSecond = 60;

#pragma warning disable RS0030 // The only place where the game takes a clock from the machine.
    /// <summary>The source of the current time, waits and timeouts for the whole process. Tests use a clock that they step by
    /// hand.</summary>
    public static TimeProvider Provider { get; private set; } = TimeProvider.System;
#pragma warning restore RS0030

    private static double _scaleRest;
    private static long _startedAt = Provider.GetTimestamp();

    /// <summary>Logic steps since the start.</summary>
    public static long Step { get; private set; }

    /// <summary>Steps of game time since the start: like `Step`, but slower, faster or paused depending on `Scale`.</summary>
    public static long GameStep { get; private set; }

    /// <summary>Steps of game time in the current logic step: 1 at normal speed.</summary>
    public static int GameStepsNow { get; private set; } = 1;

    /// <summary>The speed of game time; 1 is normal, 0 is paused. Two devices that set it in the same step stay in sync.</summary>
    public static float Scale
    {
        get;
        set => (field, _scaleRest) = (value, 0);
    } = 1f;

    /// <summary>Frames drawn since the start.</summary>
    public static long Frame { get; internal set; }

    public static float Delta => (float)GameStepsNow / StepsPerSecond;
    public static float UnscaledDelta => 1f / StepsPerSecond;
    public static double Now => (double)GameStep / StepsPerSecond;
    public static double UnscaledNow => (double)Step / StepsPerSecond;
    public static DateTimeOffset UtcNow => Provider.GetUtcNow();
    public static double RealSinceStart => Provider.GetElapsedTime(_startedAt).TotalSeconds;

    public static int ToSteps(double seconds) => (int)Math.Clamp(Math.Ceiling(seconds * StepsPerSecond - 0.001), 0, int.MaxValue);

    public static void Use(TimeProvider provider)
    {
        Provider = provider;
        _startedAt = provider.GetTimestamp();
    }

    internal static void Advance()
    {
        Step++;
        _scaleRest += Math.Max(0f, Scale);
        GameStepsNow = (int)(_scaleRest + 1e-6);
        _scaleRest -= GameStepsNow;
        GameStep += GameStepsNow;
    }
}
