using System.Collections.Concurrent;
using System.Reflection;

namespace Orrin.Lua;

/// <summary>Calls a Lua function in place of a native method, with boxed arguments. Pure `out` arguments are not passed; the new
/// values of `ref` and `out` arguments follow the result as additional results.</summary>
internal static class Calls
{
    private sealed record Parameter(Converter Converter, bool IsIn, bool IsOut, Type Type);

    private sealed record Shape(Parameter[] Parameters, Converter? Result, Type ResultType);

    private static readonly ConcurrentDictionary<MethodBase, Shape> Shapes = new();

    public static object? Invoke(LuaFunction function, MethodBase method, object? first, object?[] args)
    {
        var shape = Shapes.GetOrAdd(method, ShapeOf);
        var env = function.Env;
        if (!env.IsValid)
            return Nothing(shape.ResultType);
        using var call = env.Enter();
        var l = call.State;
        Api.NeedStack(l, 32 + args.Length);
        function.Push(l);
        var count = 0;
        if (first != null)
        {
            Conv<object>.Push(l, first);
            count++;
        }
        var results = shape.Result != null ? 1 : 0;
        for (var i = 0; i < args.Length; i++)
        {
            var parameter = shape.Parameters[i];
            if (parameter.IsOut)
                results++;
            if (!parameter.IsIn)
                continue;
            parameter.Converter.PushAny(l, args[i]);
            count++;
        }
        env.Call(l, count, results, call.Handler);
        var at = call.Handler + 1;
        var result = shape.Result == null ? null : Read(l, at++, shape.Result, shape.ResultType);
        for (var i = 0; i < args.Length; i++)
            if (shape.Parameters[i] is { IsOut: true } parameter)
                args[i] = Read(l, at++, parameter.Converter, parameter.Type);
        return result;
    }

    /// <summary>The default value of a type.</summary>
    public static object? Nothing(Type type) => type.IsValueType && type != typeof(void) ? Activator.CreateInstance(type) : null;

    private static object? Read(nint l, int at, Converter converter, Type type) =>
        !Api.IsNone(l, at) ? converter.ReadAny(l, at) : Nothing(type);

    private static Shape ShapeOf(MethodBase method)
    {
        var result = method is MethodInfo { ReturnType: var type } && type != typeof(void) ? Seen(type) : null;
        return new Shape(
            [.. method.GetParameters().Select(p =>
            {
                var seen = Seen(p.ParameterType.IsByRef ? p.ParameterType.GetElementType()! : p.ParameterType);
                return new Parameter(Converters.Of(seen), !p.IsOut || p.IsIn, p.ParameterType.IsByRef && !p.IsIn, seen);
            })],
            result == null ? null : Converters.Of(result), result ?? typeof(void));
    }

    /// <summary>Type parameters can be anything.</summary>
    private static Type Seen(Type type) => type.ContainsGenericParameters ? typeof(object) : type;
}
