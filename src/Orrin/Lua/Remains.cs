using System.Collections.Concurrent;
using System.Reflection;

namespace Orrin.Lua;

/// <summary>Copies of destroyed objects, from which scripts can still read plain values. If scripts kept the objects themselves,
/// these would keep everything they refer to, including handlers that belong to scripts, and none of it could ever be freed.</summary>
internal sealed class Remains
{
    private static readonly ConcurrentDictionary<Type, FieldInfo[]> References = new();
    private static readonly Type[] Places = [typeof(Component), typeof(SceneObject), typeof(Transform)];

    /// <summary>Objects that are destroyed together refer to each other's copies.</summary>
    private readonly Dictionary<EngineObject, EngineObject> _copies = new(ReferenceEqualityComparer.Instance);

    public EngineObject Of(EngineObject dead)
    {
        if (_copies.TryGetValue(dead, out var known))
            return known;
        // Computes the position while the parents still exist.
        if (dead is Transform transform)
            _ = transform.ToWorld;
        var copy = _copies[dead] = dead.Copy();
        GC.SuppressFinalize(copy);
        foreach (var field in References.GetOrAdd(dead.GetType(), FindReferences))
            field.SetValue(copy, Places.Contains(field.DeclaringType) ? InPlace(field, dead) : null);
        return copy;
    }

    /// <summary>Keeps its transform, object and parents, but not its children and components.</summary>
    private object? InPlace(FieldInfo field, EngineObject dead) =>
        field.FieldType.IsGenericType ? Activator.CreateInstance(field.FieldType)
        : field.GetValue(dead) is EngineObject { Exists: false } other ? Of(other) : null;

    private static FieldInfo[] FindReferences(Type type)
    {
        var found = new List<FieldInfo>();
        for (var at = type; at != null; at = at.BaseType)
            found.AddRange(at.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
                .Where(f => HoldsReferences(f.FieldType)));
        return [.. found];
    }

    private static bool HoldsReferences(Type type) => type.IsValueType
        ? !type.IsPrimitive && !type.IsEnum && Array.Exists(type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic),
            f => HoldsReferences(f.FieldType))
        : type != typeof(string);
}

/// <summary>What scripts hold in place of a destroyed object.</summary>
internal sealed class Gone(EngineObject remains, string name)
{
    public Type Type => remains.GetType();

    /// <summary>Null for values that depend on objects that no longer exist.</summary>
    public object? Read(MemberInfo member)
    {
        // A component's name is that of its object, which may live on.
        if (member.Name == nameof(EngineObject.Name))
            return name;
        try
        {
            return member is FieldInfo field ? field.GetValue(remains) : ((PropertyInfo)member).GetValue(remains);
        }
        catch (TargetInvocationException)
        {
            return null;
        }
    }

    public override string ToString() => $"{Type.Name} \"{name}\" was destroyed";
}
