namespace Orrin;

/// The one clock of the program. Logic runs in steps of 1/60 s; a duration becomes a whole number of steps once, when it
/// starts, so that no result ever depends on how sums of seconds are rounded.
public static class Time
{
    public const int StepsPerSecond = 60;

    private static double _scaleRest;
    private static long _startedAt;

    /// Where "now", waits and time-outs come from, everywhere in the process. Tests put a clock stepped by hand here.
    public static TimeProvider Provider { get; private set; } = TimeProvider.System;

    /// Logic steps since the start.
    public static long Step { get; private set; }

    /// Steps of game time since the start: like Step, but slower, faster or at rest with Scale.
    public static long GameStep { get; private set; }

    /// Steps of game time that belong to the present logic step: 1 at normal speed.
    public static int GameStepsNow { get; private set; } = 1;

    /// Speed of game time; 1 is normal, 0 stands still. Two devices that set it at the same step count alike from then on.
    public static float Scale
    {
        get;
        set => (field, _scaleRest) = (value, 0);
    } = 1f;

    /// Steps since the start in which pictures were drawn.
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
