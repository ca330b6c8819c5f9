namespace Orrin;

/// <summary>Changes a value over time. All tweens advance in the order in which they were created; the last update applies exactly
/// the end value, then the completion callback runs. A tween can be killed at any time, even in its own callbacks.</summary>
public class Tween : IAwaited
{
    private static readonly List<Tween> All = [];

    /// <summary>While tweens advance: the index of the next one, and of the first that has to wait for the next step.</summary>
    private static int _next, _end;

    private readonly int _steps;
    private Action<float>? _apply;
    private long _startedAt;
    private long _pausedAt = -1;
    private int _delay;
    private int _loops = 1;
    private int _loopsDone;
    private bool _yoyo;
    private bool _unscaled;
    private bool _begun;
    private bool _isFinishing;
    private Ease _ease = Ease.OutQuad;
    private Action? _onStart, _onUpdate, _onLoop, _onComplete, _onKill;
    private EngineObject? _bound;

    protected Tween(double seconds, Action<float>? apply, bool listed = true)
    {
        _steps = Time.ToSteps(seconds);
        _apply = apply;
        _startedAt = Now;
        if (listed)
            All.Add(this);
    }

    private long Now => _unscaled ? Time.Step : Time.GameStep;

    /// <summary>Neither complete nor killed.</summary>
    public bool IsActive { get; private set; } = true;
    public bool IsPlaying => IsActive && _pausedAt < 0;
    public bool IsDone => !IsActive;

    /// <summary>The object by which `Tween.Kill(target)` finds it.</summary>
    public object? Target { get; private set; }

    /// <summary>Calls `apply` with the eased fraction, 0 to 1.</summary>
    public static Tween Run(double seconds, Action<float> apply) => new(seconds, apply);

    /// <summary>Calls back once after the given time; 0 seconds means the next tween update.</summary>
    public static Tween After(double seconds, Action action) => new Tween(seconds, null).OnComplete(action);

    public static Tween Value(float from, float to, double seconds, Action<float> set) =>
        new(seconds, t => set(t >= 1f ? to : from + (to - from) * t));

    /// <summary>Starts from the value that the getter returns when the tween begins.</summary>
    public static Tween To(Func<float> get, Action<float> set, float to, double seconds)
    {
        var from = 0f;
        var tween = new Tween(seconds, t => set(t >= 1f ? to : from + (to - from) * t));
        tween.Begin = () => from = get();
        return tween;
    }

    public Tween SetEase(Ease ease)
    {
        _ease = ease;
        return this;
    }

    public Tween SetDelay(double seconds)
    {
        _delay = Time.ToSteps(seconds);
        return this;
    }

    /// <summary>-1 loops for ever; with `yoyo`, every other loop runs backwards.</summary>
    public Tween SetLoops(int loops, bool yoyo = false)
    {
        (_loops, _yoyo) = (loops, yoyo);
        return this;
    }

    public Tween SetTarget(object? target)
    {
        Target = target;
        return this;
    }

    /// <summary>Uses real time, whatever the speed of the game.</summary>
    public Tween SetUnscaled()
    {
        _unscaled = true;
        _startedAt = Now;
        return this;
    }

    /// <summary>Kills the tween without completing it when the object is destroyed or inactive.</summary>
    public Tween BindTo(EngineObject? owner)
    {
        _bound = owner;
        return this;
    }

    public Tween OnStart(Action action)
    {
        _onStart += action;
        return this;
    }

    public Tween OnUpdate(Action action)
    {
        _onUpdate += action;
        return this;
    }

    /// <summary>Runs at the end of every loop, including the last one.</summary>
    public Tween OnLoop(Action action)
    {
        _onLoop += action;
        return this;
    }

    public Tween OnComplete(Action? action)
    {
        _onComplete += action;
        return this;
    }

    public Tween OnKill(Action action)
    {
        _onKill += action;
        return this;
    }

    public void Pause()
    {
        if (IsPlaying)
            _pausedAt = Now;
    }

    public void Play()
    {
        if (_pausedAt < 0)
            return;
        _startedAt += Now - _pausedAt;
        _pausedAt = -1;
    }

    /// <summary>Ends the tween where it is; with `complete`, it first takes its end value and runs its completion callback.</summary>
    public void Kill(bool complete = false)
    {
        if (!IsActive || complete && _isFinishing)
            return;
        if (complete)
        {
            BeginOnce();
            Finish();
            return;
        }
        IsActive = false;
        Guard.Run(_onKill);
    }

    /// <summary>Kills all tweens on the target, including those inside sequences.</summary>
    public static void Kill(object target, bool complete = false)
    {
        for (var i = 0; i < All.Count; i++)
            All[i].KillIfOn(target, complete);
    }

    public static void KillAll()
    {
        foreach (var tween in All.ToArray())
            tween.Kill();
    }

    protected Action? Begin { get; set; }

    /// <summary>The length of one loop, in steps.</summary>
    protected virtual int Length => _steps;

    internal int TotalSteps => _loops < 0 ? int.MaxValue / 2 : _delay + Length * _loops;

    internal virtual void KillIfOn(object target, bool complete)
    {
        if (ReferenceEquals(Target, target))
            Kill(complete);
    }

    /// <summary>Prepares the tween to run again, as part of a sequence that loops.</summary>
    internal virtual void Rewind()
    {
        IsActive = true;
        _begun = false;
        _loopsDone = 0;
    }

    internal static void UpdateAll()
    {
        for ((_next, _end) = (0, All.Count); _next < _end;)
            if (All[_next++] is { IsActive: true } tween)
                tween.Update();
        (_next, _end) = (0, 0);
        All.RemoveAll(static t => !t.IsActive && t.LetGo());
    }

    /// <summary>A script may hold on to a finished tween for ever, which must not keep alive everything the tween refers to.</summary>
    protected virtual bool LetGo()
    {
        (_apply, Begin, _bound, Target) = (null, null, null, null);
        (_onStart, _onUpdate, _onLoop, _onComplete, _onKill) = (null, null, null, null, null);
        return true;
    }

    internal static void KillBound(EngineObject o)
    {
        for (var i = 0; i < All.Count; i++)
            if (ReferenceEquals(All[i]._bound, o) || ReferenceEquals(All[i].Target, o))
                All[i].Kill();
    }

    internal void Unlist()
    {
        var at = All.IndexOf(this);
        if (at < 0)
            return;
        All.RemoveAt(at);
        _next -= at < _next ? 1 : 0;
        _end -= at < _end ? 1 : 0;
    }

    private void Update()
    {
        if (_bound != null && !IsRunning(_bound))
        {
            Kill();
            return;
        }
        if (_pausedAt < 0)
            AdvanceTo(Now - _startedAt);
    }

    /// <summary>Moves to a time counted in steps since the start, including the delay.</summary>
    internal void AdvanceTo(long steps)
    {
        steps -= _delay;
        if (steps < 0 || !IsActive)
            return;
        BeginOnce();
        var length = Length;
        while (IsActive && (length == 0 || steps >= (long)length * (_loopsDone + 1)))
        {
            _loopsDone++;
            if (_loops >= 0 && _loopsDone >= _loops)
            {
                Finish();
                return;
            }
            Apply(_yoyo && _loopsDone % 2 == 0 ? 0f : 1f, length);
            Guard.Run(_onLoop);
            Restart();
            if (length == 0)
                return;
        }
        if (!IsActive)
            return;
        var inLoop = steps - (long)length * _loopsDone;
        var t = inLoop / (float)length;
        Apply(_yoyo && _loopsDone % 2 == 1 ? 1f - t : t, inLoop);
    }

    /// <summary>Called before each further loop.</summary>
    protected virtual void Restart() { }

    protected virtual void Apply(float t, long steps)
    {
        try
        {
            _apply?.Invoke(_ease.At(t));
            _onUpdate?.Invoke();
        }
        catch (Exception e)
        {
            Guard.Report(e);
        }
    }

    private void BeginOnce()
    {
        if (_begun)
            return;
        _begun = true;
        Guard.Run(Begin);
        Guard.Run(_onStart);
    }

    private void Finish()
    {
        if (_loops < 0)
        {
            IsActive = false;
            return;
        }
        _isFinishing = true;
        Apply(_yoyo && _loops % 2 == 0 ? 0f : 1f, Length);
        _isFinishing = false;
        if (!IsActive)
            return;
        IsActive = false;
        Guard.Run(_onLoop);
        Guard.Run(_onComplete);
    }

    private static bool IsRunning(EngineObject o) => o.Exists && o switch
    {
        SceneObject s => s.ActiveInHierarchy,
        Component c => c.Object.ActiveInHierarchy,
        Transform t => t.Object.ActiveInHierarchy,
        _ => true,
    };
}
