namespace Vellaro.Tools;

public enum VLTimerType
{
    /// <summary>Calls once.</summary>
    End,

    /// <summary>Calls after every interval.</summary>
    Tick,
}

public class VLTimerData
{
    public string TimerName = "";
    public Action? OnComplete;
    public VLTimerType TimerType;
    public bool IsIncludeFirstTime;
    public double StartSeconds;

    /// <summary>-1 without a duration.</summary>
    public double EndSeconds;
    public double TimeLeft;
}

public class VLTimerTickData : VLTimerData
{
    public double StepStartSeconds;
    public double StepEndSeconds;
    public float Interval;

    /// <summary>Calls so far, without the one at the start.</summary>
    public int LoopCount;

    /// <summary>-1 for ever.</summary>
    public int LoopMax;
}
