using System.Diagnostics.CodeAnalysis;

namespace Orrin;

/// <summary>Anything that lives in a scene and can be destroyed. Members of a destroyed object stay readable.</summary>
public abstract class EngineObject
{
    private static int _lastId;

    /// <summary>Unique among all objects of a run.</summary>
    public int Id { get; } = Interlocked.Increment(ref _lastId);

    public abstract string Name { get; set; }

    /// <summary>Lets the script machine release the object.</summary>
    internal static event Action<EngineObject>? Died;

    public bool Exists
    {
        get;
        internal set
        {
            field = value;
            if (!value)
                Died?.Invoke(this);
        }
    } = true;

    /// <summary>As methods, for scripts.</summary>
    public bool IsNull() => !Exists;
    public bool IsValid() => Exists;

    internal EngineObject Copy() => (EngineObject)MemberwiseClone();

    public override string ToString() => $"{Name} ({GetType().Name})";

    /// <summary>Destroys the object at the end of the current step, or after `delay` seconds of game time.</summary>
    public static void Destroy(EngineObject? o, float delay = 0f)
    {
        if (!o.Alive())
            return;
        if (delay > 0f)
            Routines.Start(DestroyLater(o, delay));
        else
            Lifecycle.DestroyAtStepEnd(o);
    }

    public static void DestroyNow(EngineObject? o)
    {
        if (o.Alive())
            Lifecycle.Destroy(o);
    }

    private static System.Collections.IEnumerator DestroyLater(EngineObject o, float delay)
    {
        yield return Wait.Seconds(delay);
        Destroy(o);
    }
}

public static class Life
{
    /// <summary>The only test for whether an object still exists: null and destroyed objects count alike.</summary>
    public static bool Alive([NotNullWhen(true)] this EngineObject? o) => o is { Exists: true };

    /// <summary>The object itself, or null if it was destroyed: for `?.` and `??`.</summary>
    public static T? OrNone<T>(this T? o) where T : EngineObject => o is { Exists: true } ? o : null;
}

/// <summary>A field that templates and scenes can set even if it is private, and that a bound script receives.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class FieldAttribute : Attribute;
