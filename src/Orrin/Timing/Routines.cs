using System.Collections;

namespace Orrin;

/// <summary>Anything a routine can wait for, besides the next step (`yield return null`), another routine or another enumerator.</summary>
public interface IAwaited
{
    bool IsDone { get; }
}

/// <summary>A wait as a value: it can be stored and returned any number of times.</summary>
public sealed class Wait
{
    internal readonly int Steps;
    internal readonly bool Unscaled;
    internal readonly Func<bool>? Condition;

    private Wait(int steps, bool unscaled, Func<bool>? condition)
    {
        Steps = steps;
        Unscaled = unscaled;
        Condition = condition;
    }

    /// <summary>In game time; 0 seconds end at the next step.</summary>
    public static Wait Seconds(double seconds) => new(Math.Max(1, Time.ToSteps(seconds)), false, null);
    public static Wait RealSeconds(double seconds) => new(Math.Max(1, Time.ToSteps(seconds)), true, null);
    public static Wait ForSteps(int steps) => new(Math.Max(1, steps), true, null);

    /// <summary>Ends in the first step in which the condition holds, including the current one.</summary>
    public static Wait Until(Func<bool> condition) => new(0, true, condition);
}

/// <summary>A running sequence of steps. Its first part runs before `Start` returns.</summary>
public sealed class Routine : IAwaited
{
    private readonly Stack<IEnumerator> _bodies = new();
    internal readonly IEnumerator Body;
    internal readonly bool EndsWhenInactive;
    private IAwaited? _awaited;
    private Func<bool>? _condition;
    private bool _isAdvancing;

    internal Routine(IEnumerator body, EngineObject? owner, bool endsWhenInactive)
    {
        Body = body;
        _bodies.Push(body);
        Owner = owner;
        EndsWhenInactive = endsWhenInactive;
    }

    public EngineObject? Owner { get; }
    public bool IsDone { get; private set; }

    /// <summary>Ends the routine where it is and runs its `finally` blocks. One that stops itself still runs up to its next
    /// yield.</summary>
    public void Stop()
    {
        if (IsDone)
            return;
        IsDone = true;
        Routines.Forget(this);
        if (!_isAdvancing)
            CleanUp();
    }

    private void CleanUp()
    {
        while (_bodies.TryPop(out var body))
            if (body is IDisposable own)
                Guard.Run(own.Dispose);
    }

    internal void Advance()
    {
        if (IsDone)
            return;
        if (!OwnerAllows())
        {
            Stop();
            return;
        }
        _isAdvancing = true;
        try
        {
            while (!IsDone)
            {
                if (_awaited is { IsDone: false } || _condition is { } condition && !condition())
                {
                    Routines.Schedule(this, 1, true);
                    return;
                }
                _awaited = null;
                _condition = null;
                if (!_bodies.TryPeek(out var body))
                {
                    Stop();
                    return;
                }
                if (!body.MoveNext())
                {
                    if (IsDone)
                        return;
                    _bodies.Pop();
                    (body as IDisposable)?.Dispose();
                    continue;
                }
                if (IsDone || !HandleYield(body.Current))
                    return;
            }
        }
        catch (Exception e)
        {
            Guard.Report(e);
            Stop();
        }
        finally
        {
            _isAdvancing = false;
            if (IsDone)
                CleanUp();
        }
    }

    /// <summary>False if the routine now sleeps until its next turn.</summary>
    private bool HandleYield(object? value)
    {
        switch (value)
        {
            case Wait { Condition: { } condition }:
                _condition = condition;
                return true;
            case Wait wait:
                Routines.Schedule(this, wait.Steps, wait.Unscaled);
                return false;
            case IAwaited awaited:
                _awaited = awaited;
                return true;
            case IEnumerator inner:
                _bodies.Push(inner);
                return true;
            default:
                Routines.Schedule(this, 1, true);
                return false;
        }
    }

    private bool OwnerAllows() => Owner switch
    {
        null => true,
        _ when !Owner.Exists => false,
        SceneObject o => !EndsWhenInactive || o.ActiveInHierarchy,
        Component c => !EndsWhenInactive || c.Object.ActiveInHierarchy,
        _ => true,
    };
}

/// <summary>All running routines. Those due in the same step run in the order in which they were suspended.</summary>
public static class Routines
{
    private static readonly PriorityQueue<Routine, (long Due, long Order)> ByStep = new();
    private static readonly PriorityQueue<Routine, (long Due, long Order)> ByGameStep = new();
    private static readonly Dictionary<EngineObject, List<Routine>> ByOwner = new(ReferenceEqualityComparer.Instance);
    private static long _order;

    /// <summary>With an owner, the routine ends when that object is destroyed or, by default, becomes inactive.</summary>
    public static Routine Start(IEnumerator body, EngineObject? owner = null, bool endsWhenInactive = true)
    {
        var routine = new Routine(body, owner, endsWhenInactive);
        if (owner != null)
        {
            if (!ByOwner.TryGetValue(owner, out var list))
                ByOwner[owner] = list = [];
            list.Add(routine);
        }
        routine.Advance();
        return routine;
    }

    public static void StopAll(EngineObject owner)
    {
        if (!ByOwner.TryGetValue(owner, out var list))
            return;
        foreach (var routine in list.ToArray())
            routine.Stop();
    }

    /// <summary>Stops the routine that runs `body`. Compares by value, since a script's coroutine has a new handle each time.</summary>
    public static void Stop(EngineObject owner, IEnumerator? body)
    {
        if (ByOwner.TryGetValue(owner, out var list))
            list.Find(r => Equals(r.Body, body))?.Stop();
    }

    /// <summary>Routines end for good when their owner becomes inactive, even for a moment.</summary>
    internal static void EndInactive(EngineObject owner)
    {
        if (!ByOwner.TryGetValue(owner, out var list))
            return;
        foreach (var routine in list.ToArray())
            if (routine.EndsWhenInactive)
                routine.Stop();
    }

    internal static void Forget(Routine routine)
    {
        if (routine.Owner == null || !ByOwner.TryGetValue(routine.Owner, out var list))
            return;
        list.Remove(routine);
        if (list.Count == 0)
            ByOwner.Remove(routine.Owner);
    }

    internal static void Schedule(Routine routine, int steps, bool unscaled)
    {
        if (unscaled)
            ByStep.Enqueue(routine, (Time.Step + steps, _order++));
        else
            ByGameStep.Enqueue(routine, (Time.GameStep + steps, _order++));
    }

    internal static void Update()
    {
        var last = _order;
        while (true)
        {
            var a = Next(ByStep, Time.Step, last);
            var b = Next(ByGameStep, Time.GameStep, last);
            if (a == long.MaxValue && b == long.MaxValue)
                return;
            (a < b ? ByStep : ByGameStep).Dequeue().Advance();
        }
    }

    private static long Next(PriorityQueue<Routine, (long Due, long Order)> queue, long now, long last) =>
        queue.TryPeek(out _, out var at) && at.Due <= now && at.Order < last ? at.Order : long.MaxValue;
}
