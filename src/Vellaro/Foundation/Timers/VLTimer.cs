/*
 * Calls back after a duration or at each interval, on game time or the wall clock. CreateInstance
 * makes the component and starts Run, which checks the listed timers against the clock once per
 * step; StartEndTimer and StartTickTimer fill in a data object and pass it to Add. Times are kept
 * as absolute seconds of the chosen clock, which is why Init drops the timers when it sets the
 * clock. The list is shared without a lock, so calls belong on the main thread.
 */
using System.Collections;

namespace Vellaro.Tools;

/// <summary>Named timers. A new timer replaces one with the same name; a callback may start and cancel others.</summary>
public class VLTimer : Component
{
    private const int _defaultInt = -1;
    private const float _defaultFloat = -1f;

    private static VLTimer? _instance;
    private bool _isTimeScaled = true;

    public List<VLTimerData> VLTimerDatas = [];

    /// <summary>Kept for scripts.</summary>
    public double StartSeconds;

    public static VLTimer? Instance => _instance.OrNone();

    public static VLTimer CreateInstance()
    {
        if (_instance.Alive())
            return _instance;
        _instance = new SceneObject("VLTimer").AddComponent<VLTimer>();
        _instance.Init();
        return _instance;
    }

    public static void DestroyInstance()
    {
        _instance?.Stop();
        _instance = null;
    }

    /// <summary>Drops all timers and chooses the clock: game time, or the local wall clock.</summary>
    public void Init(bool isTimeScaled = true)
    {
        VLTimerDatas.Clear();
        _isTimeScaled = isTimeScaled;
        // Without this a second Init would leave two Run routines, each walking the list in every
        // step.
        StopAllRoutines();
        StartRoutine(Run());
    }

    public VLTimerData StartEndTimer(string timerName, float duration, Action? onComplete, bool isIncludeFirstTime = false)
    {
        var now = GetSeconds(Time.UtcNow.LocalDateTime);
        var timer = new VLTimerData { TimerType = VLTimerType.End, StartSeconds = now, TimeLeft = duration };
        return Add(timer, timerName, duration, onComplete, isIncludeFirstTime);
    }

    public VLTimerTickData StartTickTimer(string timerName, float interval, Action? act, bool isIncludeFirstTime = false,
        int loopCount = _defaultInt, float duration = _defaultFloat)
    {
        var now = GetSeconds(Time.UtcNow.LocalDateTime);
        var timer = new VLTimerTickData
        {
            TimerType = VLTimerType.Tick,
            StartSeconds = now,
            Interval = interval,
            LoopMax = loopCount,
            TimeLeft = interval,
            StepStartSeconds = now,
            StepEndSeconds = now + interval,
        };
        if (MathF.Abs(duration - _defaultFloat) > 0.1f)
            timer.LoopMax = Math.Min(loopCount, (int)MathF.Floor(duration / interval));
        Add(timer, timerName, duration, act, isIncludeFirstTime);
        return timer;
    }

    public bool CancelTimer(string timerName)
    {
        foreach (var timer in VLTimerDatas)
            if (timer.TimerName == timerName)
                timer.OnComplete = null;
        return VLTimerDatas.RemoveAll(t => t.TimerName == timerName) > 0;
    }

    /// <summary>
    /// Compares by reference, so a replacement with the same name is left alone. False for null and
    /// for an End timer that has already called, since Walk removes it first.
    /// </summary>
    public bool CancelTimer(VLTimerData? timerData)
    {
        var at = timerData == null ? -1 : VLTimerDatas.LastIndexOf(timerData);
        if (at < 0)
            return false;
        VLTimerDatas.RemoveAt(at);
        return true;
    }

    public void CancelAllTimers() => VLTimerDatas.Clear();
    public bool IsExist(string timerName) => VLTimerDatas.Exists(t => t.TimerName == timerName);
    public bool IsExist(VLTimerData timerData) => VLTimerDatas.Contains(timerData);
    public double GetSeconds(DateTime time) => _isTimeScaled ? Time.Now : time.Ticks / (double)TimeSpan.TicksPerSecond;

    protected override void OnCreated() => Object.KeepAcrossScenes();

    protected override void OnDestroyed()
    {
        Stop();
        if (_instance == this)
            _instance = null;
    }

    private void Stop()
    {
        CancelAllTimers();
        StopAllRoutines();
    }

    private VLTimerData Add(VLTimerData timer, string name, float duration, Action? onComplete, bool isIncludeFirstTime)
    {
        timer.TimerName = name;
        timer.OnComplete = onComplete;
        // A 5 second timer started at 12 ends at 17. Only End timers are ended by this value; Walk
        // stops tick timers by LoopMax.
        timer.EndSeconds = MathF.Abs(duration - _defaultFloat) < 1e-6f ? -1 : timer.StartSeconds + duration;
        timer.IsIncludeFirstTime = isIncludeFirstTime;
        if (VLTimerDatas.Find(t => t.TimerName == name) is { } old)
            VLTimerDatas.Remove(old);
        VLTimerDatas.Add(timer);
        // This call happens before the caller has the returned timer, and it comes on top of the
        // loops: with loopCount 3 a tick timer calls four times in all.
        if (isIncludeFirstTime)
            Call(timer);
        return timer;
    }

    private IEnumerator Run()
    {
        while (true)
        {
            yield return null;
            if (VLTimerDatas.Count > 0)
                Walk(GetSeconds(Time.UtcNow.LocalDateTime));
        }
    }

    /// <summary>A timer calls at most once per step; intervals missed while the game was stalled are caught up one by one.</summary>
    private void Walk(double now)
    {
        // Half a step of leeway: a duration is a whole number of steps, however its seconds are rounded.
        now += _isTimeScaled ? 0.5 / Time.StepsPerSecond : 0;
        for (var i = 0; i < VLTimerDatas.Count; i++)
        {
            var timer = VLTimerDatas[i];
            if (timer is not VLTimerTickData tick)
            {
                timer.TimeLeft = timer.EndSeconds - now;
                if (now < timer.EndSeconds)
                    continue;
                // Taken out before the call, so the callback can start a timer of the same name;
                // `i--` keeps the next timer from being skipped.
                VLTimerDatas.RemoveAt(i--);
                Call(timer);
                continue;
            }
            tick.TimeLeft = tick.StepEndSeconds - now;
            // Tested before the due time: with LoopMax 2 the timer calls twice and leaves the list
            // in the step after the second call, so IsExist still finds it until then.
            if (tick.LoopMax != _defaultInt && tick.LoopCount >= tick.LoopMax)
            {
                VLTimerDatas.RemoveAt(i--);
                continue;
            }
            if (now < tick.StepEndSeconds)
                continue;
            // The next step counts on from the planned end, not from now, so delays do not add up.
            // With interval 1 and an end at 11, a stall until 13.5 gives calls in three successive
            // steps, for 11, 12 and 13, and then the timer waits for 14.
            tick.StepStartSeconds = tick.StepEndSeconds;
            tick.StepEndSeconds += tick.Interval;
            tick.LoopCount++;
            Call(tick);
        }
    }

    private static void Call(VLTimerData timer)
    {
        // An exception must not leave here: it would break off the walk and end Run, and with it
        // the later calls of the other timers.
        try
        {
            timer.OnComplete?.Invoke();
        }
        catch (Exception e)
        {
            VLDebug.LogWarning($"VLTimer Error Name:{timer.TimerName} type:{timer.TimerType}\nError->{e}");
        }
    }
}
