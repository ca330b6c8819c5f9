namespace Orrin;

/// <summary>Finds types of the engine and of the assemblies that use it, by their names in templates.</summary>
public static class TypeNames
{
    private static readonly Dictionary<string, Type> ByName = [];
    private static readonly HashSet<string> Ambiguous = [];
    private static int _seen;

    /// <summary>By simple or full name, among types derived from `baseType`. The engine's own types win when simple names clash.</summary>
    public static Type? Find(string name, Type? baseType = null)
    {
        var assemblies = AppDomain.CurrentDomain.GetAssemblies();
        if (assemblies.Length != _seen)
            Index(assemblies);
        if (Ambiguous.Contains(name))
            throw new FormatException($"there are several types {name}: write the full name");
        return ByName.TryGetValue(name, out var type) && (baseType ?? typeof(object)).IsAssignableFrom(type) ? type : null;
    }

    private static void Index(System.Reflection.Assembly[] assemblies)
    {
        _seen = assemblies.Length;
        ByName.Clear();
        Ambiguous.Clear();
        var engine = typeof(TypeNames).Assembly;
        foreach (var assembly in assemblies)
            if (assembly == engine || Array.Exists(assembly.GetReferencedAssemblies(), a => a.Name == engine.GetName().Name))
                foreach (var type in assembly.GetTypes())
                    if (type is { IsAbstract: false, IsNested: false, IsGenericTypeDefinition: false }
                        && (type.IsSubclassOf(typeof(Component)) || type.IsSubclassOf(typeof(DataAsset))))
                    {
                        if (!ByName.TryAdd(type.Name, type) && type.Assembly != engine && ByName[type.Name].Assembly != engine)
                            Ambiguous.Add(type.Name);
                        else if (type.Assembly == engine)
                            ByName[type.Name] = type;
                        ByName[type.FullName!] = type;
                    }
    }
}
