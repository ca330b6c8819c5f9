namespace Orrin;

/// <summary>A clip being played: the current time, the end and the events along the way. Time is counted in steps.</summary>
internal sealed class Playback(Pose pose, Action<ClipEvent>? onEvent)
{
    private double _steps;
    private double _reported = -1;
    private int _starts;

    public Clip? Clip { get; private set; }
    public bool Loops { get; private set; }
    public bool HasEnded { get; private set; }
    public float Weight { get; set; } = 1f;

    public void Start(Clip clip, bool? loops = null)
    {
        if (Clip != null)
            pose.Restore(Clip, clip);
        Clip = clip;
        Loops = loops ?? clip.Loops;
        HasEnded = false;
        (_steps, _reported) = (0, -1);
        _starts++;
        pose.Apply(clip, 0f, Weight);
        Tell();
    }

    /// <summary>Skips the events in between.</summary>
    public void Seek(float share)
    {
        if (Clip is not { } clip)
            return;
        _reported = _steps = share * Math.Max(1, Time.ToSteps(clip.Length));
        HasEnded = false;
        pose.Apply(clip, share * clip.Length, Weight);
    }

    /// <summary>Leaves everything as it is.</summary>
    public void Stop()
    {
        (Clip, HasEnded) = (null, false);
        _starts++;
    }

    /// <summary>True if the clip ended or looped in this step.</summary>
    public bool Advance(float speed)
    {
        if (Clip is not { } clip || HasEnded)
            return false;
        _steps += speed * Time.GameStepsNow;
        var length = Math.Max(1, Time.ToSteps(clip.Length));
        var ends = _steps >= length;
        if (ends && Loops)
        {
            var start = _starts;
            Tell();
            if (_starts != start)
                return false;
            _steps %= length;
            _reported = -1;
        }
        else if (ends)
        {
            _steps = length;
            HasEnded = true;
        }
        pose.Apply(clip, Math.Min(clip.Length, (float)(_steps / Time.StepsPerSecond)), Weight);
        Tell();
        return ends;
    }

    private void Tell()
    {
        if (Clip is not { Events.Count: > 0 } clip)
            return;
        var from = _reported;
        _reported = _steps;
        foreach (var e in clip.Events.ToArray())
            if (Time.ToSteps(e.Time) is var at && at > from && at <= _steps)
                Guard.Run(onEvent, e);
    }
}
