using System.Collections.Concurrent;
using System.Reflection;

namespace Orrin.Lua;

/// <summary>The members that each type declares itself, by name. Reflection would search the type and all its bases for every
/// name.</summary>
internal static class Declared
{
    public const BindingFlags All = BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static readonly ConcurrentDictionary<Type, ILookup<string, MemberInfo>> Known = new();

    public static ILookup<string, MemberInfo> By(Type type) => Known.GetOrAdd(type, static t => t.GetMembers(All).ToLookup(m => m.Name));

    public static bool HasOperators(Type type)
    {
        for (var at = type; at != null; at = at.BaseType)
            if (By(at).Any(named => named.Key.StartsWith("op_", StringComparison.Ordinal)))
                return true;
        return false;
    }

    /// <summary>Nearest first: the type's own members, then the inherited ones.</summary>
    public static IEnumerable<T> Named<T>(Type type, string name, Scope scope) where T : MemberInfo
    {
        for (var at = type; at != null; at = at.BaseType)
            foreach (var member in By(at)[name])
                if (member is T found && IsIn(scope, found) && !Exposed.IsHidden(found))
                    yield return found;
    }

    public static bool IsIn(Scope scope, MemberInfo member)
    {
        var (isStatic, isPublic) = member switch
        {
            MethodBase method => (method.IsStatic, method.IsPublic),
            FieldInfo field => (field.IsStatic, field.IsPublic),
            PropertyInfo property when property.GetAccessors(true) is var accessors => (accessors[0].IsStatic, accessors.Any(a => a.IsPublic)),
            _ => (true, false),
        };
        return isStatic == scope.HasFlag(Scope.Static) && (isPublic || scope.HasFlag(Scope.Private));
    }
}
