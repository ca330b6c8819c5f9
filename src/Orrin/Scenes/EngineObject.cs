using System.Diagnostics.CodeAnalysis;

namespace Orrin;

/// Whatever lives in a scene and can be destroyed. Members of a destroyed object stay readable.
public abstract class EngineObject
{
    private static int _lastId;

    /// Unique among all objects of the run.
    public int Id { get; } = Interlocked.Increment(ref _lastId);

    public abstract string Name { get; set; }

    /// Tells the script machine, which lets go of the object.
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

    /// For scripts, as methods.
    public bool IsNull() => !Exists;
    public bool IsValid() => Exists;

    public override string ToString() => $"{Name} ({GetType().Name})";

    /// Destroys at the end of the present step, or of the one after so many seconds of game time.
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
    /// The one test whether an object still is there: none and destroyed count alike.
    public static bool Alive([NotNullWhen(true)] this EngineObject? o) => o is { Exists: true };

    /// The object itself, or none when it was destroyed: for `?.` and `??`.
    public static T? OrNone<T>(this T? o) where T : EngineObject => o is { Exists: true } ? o : null;
}

/// A field that object templates and scenes may set although it is private, and that a bound script receives.
[AttributeUsage(AttributeTargets.Field)]
public sealed class FieldAttribute : Attribute;
