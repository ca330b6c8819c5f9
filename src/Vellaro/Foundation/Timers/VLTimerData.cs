namespace Vellaro.Tools;

public enum VLTimerType
{
    /// Calls once.
    End,

    /// Calls after every interval.
    Tick,
}

public class VLTimerData
{
    public string TimerName = "";
    public Action? OnComplete;
    public VLTimerType TimerType;
    public bool IsIncludeFirstTime;
    public double StartSeconds;

    /// -1 without a duration.
    public double EndSeconds;
    public double TimeLeft;
}

public class VLTimerTickData : VLTimerData
{
    public double StepStartSeconds;
    public double StepEndSeconds;
    public float Interval;

    /// Calls so far, without the one at the start.
    public int LoopCount;

    /// -1 for ever.
    public int LoopMax;
}
