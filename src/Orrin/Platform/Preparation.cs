using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Orrin.Lua;

namespace Orrin;

/// <summary>Compiles in the background what no build can compile ahead of time: the runtime's generic types used with a program's own
/// value types, and what converts those for scripts. Then it finds the members that scripts may ask for. Otherwise each of
/// them would interrupt the first battle. The program's own preparations come first.</summary>
[HiddenFromScripts]
public static class Preparation
{
    private const int TypeSpecs = 0x1b000000, MethodSpecs = 0x2b000000;

    private static Thread? _work;

    /// <summary>Throws if a library is missing. Otherwise that would come out when it is first used, which may be in the middle of a
    /// battle.</summary>
    public static void LoadLibraries()
    {
        foreach (var (library, user) in new[] { ("lua54", typeof(KeraLua.Lua)), ("libSkiaSharp", typeof(SkiaSharp.SKFont)) })
            NativeLibrary.Load(library, user.Assembly, null);
    }

    internal static bool IsAtWork => _work is { IsAlive: true };

    /// <summary>Runs only once, and only if anything is drawn.</summary>
    public static void Begin(Assembly program, Action? own = null)
    {
        if (_work != null || !Graphics.IsOn)
            return;
        _work = new Thread(() => Run(program, own)) { IsBackground = true, Priority = ThreadPriority.Lowest, Name = "Preparation" };
        _work.Start();
    }

    /// <summary>Waits until the work is done, to measure what comes after it.</summary>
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

    /// <summary>All generic methods that the program's code calls, once for each type they are called with.</summary>
    public static IEnumerable<MethodInfo> GenericCalls(Assembly program) => All(MethodSpecs, program.ManifestModule.ResolveMethod).OfType<MethodInfo>();

    /// <summary>The types that convert enumerations and numbers for scripts, and that find them in tables.</summary>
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

    /// <summary>Everything that the program's code refers to, except where type parameters are still open.</summary>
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
            // It will be compiled if it is ever called.
        }
    }
}
