namespace Orrin;

/// <summary>Tweens on a shared timeline. An empty sequence completes at the next tween update.</summary>
public sealed class Sequence : Tween
{
    private readonly List<(int At, Tween Tween)> _parts = [];
    private int _end;
    private int _lastStart;

    private Sequence() : base(0, null) { }

    public static Sequence Create() => new();

    protected override int Length => _end;

    /// <summary>Starts after everything added so far.</summary>
    public Sequence Append(Tween tween) => Put(_end, tween);

    /// <summary>Starts together with the part that was added last.</summary>
    public Sequence Join(Tween tween) => Put(_lastStart, tween);

    public Sequence Insert(double seconds, Tween tween) => Put(Time.ToSteps(seconds), tween);

    public Sequence AppendInterval(double seconds)
    {
        _lastStart = _end;
        _end += Time.ToSteps(seconds);
        return this;
    }

    public Sequence AppendCallback(Action action) => Append(After(0, action));

    private Sequence Put(int at, Tween tween)
    {
        tween.Unlist();
        _parts.Add((at, tween));
        _lastStart = at;
        _end = Math.Max(_end, at + tween.TotalSteps);
        return this;
    }

    internal override void KillIfOn(object target, bool complete)
    {
        base.KillIfOn(target, complete);
        foreach (var (_, tween) in _parts)
            tween.KillIfOn(target, complete);
    }

    internal override void Rewind()
    {
        base.Rewind();
        Restart();
    }

    protected override void Restart()
    {
        foreach (var (_, tween) in _parts)
            tween.Rewind();
    }

    protected override void Apply(float t, long steps)
    {
        for (var i = 0; i < _parts.Count && IsActive; i++)
            if (steps >= _parts[i].At)
                _parts[i].Tween.AdvanceTo(steps - _parts[i].At);
        base.Apply(t, steps);
    }

    protected override bool LetGo()
    {
        _parts.Clear();
        return base.LetGo();
    }
}
