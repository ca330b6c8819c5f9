using System.Diagnostics.CodeAnalysis;

namespace Orrin;

/// Anything that lives in a scene and can be destroyed. Members of a destroyed object stay readable.
public abstract class EngineObject
{
    private static int _lastId;

    /// Unique among all objects of a run.
    public int Id { get; } = Interlocked.Increment(ref _lastId);

    public abstract string Name { get; set; }

    /// Lets the script machine release the object.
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

    /// As methods, for scripts.
    public bool IsNull() => !Exists;
    public bool IsValid() => Exists;

    internal EngineObject Copy() => (EngineObject)MemberwiseClone();

    public override string ToString() => $"{Name} ({GetType().Name})";

    /// Destroys the object at the end of the current step, or after `delay` seconds of game time.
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
    /// The only test for whether an object still exists: null and destroyed objects count alike.
    public static bool Alive([NotNullWhen(true)] this EngineObject? o) => o is { Exists: true };

    /// The object itself, or null if it was destroyed: for `?.` and `??`.
    public static T? OrNone<T>(this T? o) where T : EngineObject => o is { Exists: true } ? o : null;
}

/// A field that templates and scenes can set even if it is private, and that a bound script receives.
[AttributeUsage(AttributeTargets.Field)]
public sealed class FieldAttribute : Attribute;
