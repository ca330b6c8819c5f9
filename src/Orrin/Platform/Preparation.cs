using System.Reflection;
using System.Runtime.CompilerServices;
using Orrin.Lua;

namespace Orrin;

/// Compiles beside the game what no build can compile ahead: the runtime's generic types with a program's own values in them, and
/// what carries those to scripts. Then it finds the members that scripts may ask for. Otherwise the first battle stops for each of them.
/// What a program itself prepares comes first.
[HiddenFromScripts]
public static class Preparation
{
    private const int TypeSpecs = 0x1b000000, MethodSpecs = 0x2b000000;

    private static Thread? _work;

    /// Once, and only where somebody watches.
    public static void Begin(Assembly program, Action? own = null)
    {
        if (_work != null || !Graphics.IsOn)
            return;
        _work = new Thread(() => Run(program, own)) { IsBackground = true, Priority = ThreadPriority.Lowest, Name = "Preparation" };
        _work.Start();
    }

    /// For measuring what comes after it.
    internal static void Finish() => _work?.Join();

    internal static void Run(Assembly program, Action? own = null)
    {
        try
        {
            own?.Invoke();
            Assembly[] both = [program, typeof(Preparation).Assembly];
            foreach (var method in GenericCalls(program).Where(m => m.GetGenericArguments().Any(a => a.IsValueType)))
                Prepare(method);
            var mentioned = All(TypeSpecs, program.ManifestModule.ResolveType).Concat(program.GetTypes().SelectMany(t => t.GetFields(Declared.All)).Select(f => f.FieldType));
            foreach (var type in mentioned.Where(HoldsValues).Concat(both.SelectMany(Carriers)).Distinct())
                foreach (var method in type.GetMethods(Declared.All).Concat<MethodBase>(type.GetConstructors(Declared.All)))
                    Prepare(method);
            foreach (var type in both.SelectMany(a => a.GetExportedTypes()).Where(type => !type.ContainsGenericParameters && !type.IsEnum && Exposed.Allows(type)))
                Members.Prepare(type);
        }
        catch (Exception e)
        {
            Log.Warning($"Not everything is compiled ahead: {e.Message}");
        }
    }

    /// Each of the generic methods that the program's code calls, once for each type that it is called with.
    public static IEnumerable<MethodInfo> GenericCalls(Assembly program) => All(MethodSpecs, program.ManifestModule.ResolveMethod).OfType<MethodInfo>();

    /// What brings enumerations and numbers to scripts and back, and finds them in tables.
    private static IEnumerable<Type> Carriers(Assembly program)
    {
        foreach (var type in program.GetExportedTypes().Where(type => type.IsEnum))
        {
            var comparer = typeof(EqualityComparer<>).MakeGenericType(type);
            foreach (var carrier in (Type[])[typeof(Conv<>), typeof(Converter<>), typeof(EnumConverter<>)])
                yield return carrier.MakeGenericType(type);
            yield return comparer;
            yield return comparer.GetProperty(nameof(EqualityComparer<int>.Default))!.GetValue(null)!.GetType();
        }
        foreach (var number in (Type[])[typeof(byte), typeof(short), typeof(long)])
        {
            yield return typeof(Converter<>).MakeGenericType(number);
            yield return typeof(IntegerConverter<>).MakeGenericType(number);
        }
    }

    /// What the program's code mentions, without what is still open there.
    private static IEnumerable<T> All<T>(int table, Func<int, T?> resolve) where T : MemberInfo
    {
        for (var token = table + 1; ; token++)
        {
            T? found;
            try
            {
                found = resolve(token);
            }
            catch (ArgumentOutOfRangeException)
            {
                yield break;
            }
            catch (Exception e) when (e is ArgumentException or BadImageFormatException)
            {
                continue;
            }
            if (found != null)
                yield return found;
        }
    }

    private static bool HoldsValues(Type type) => type is { IsGenericType: true, ContainsGenericParameters: false }
        && type.GetGenericArguments().Any(a => a.IsValueType && !a.IsPrimitive);

    private static void Prepare(MethodBase method)
    {
        if (method.IsAbstract || method.DeclaringType is not { ContainsGenericParameters: false } type || method.ContainsGenericParameters)
            return;
        Type[] arguments = [.. type.GetGenericArguments(), .. method.IsGenericMethod ? method.GetGenericArguments() : []];
        try
        {
            RuntimeHelpers.PrepareMethod(method.MethodHandle, [.. arguments.Select(a => a.TypeHandle)]);
        }
        catch (Exception e) when (e is ArgumentException or PlatformNotSupportedException or TypeLoadException)
        {
            // It is compiled when it is called, if ever.
        }
    }
}
