using System.Collections.Concurrent;
using System.Linq.Expressions;
using System.Reflection;

namespace Orrin.Lua;

/// <summary>Creates native delegates of any type from Lua functions. The same function and type always give equal delegates, so that
/// handlers can be removed again.</summary>
internal static class Delegates
{
    private static readonly ConcurrentDictionary<Type, Func<LuaFunction, Delegate>> Makers = new();

    private static readonly MethodInfo[] Bodies =
        typeof(LuaFunction).GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly);

    public static Delegate From(LuaFunction function, Type type) => Makers.GetOrAdd(type, MakerOf)(function);

    private static Func<LuaFunction, Delegate> MakerOf(Type type)
    {
        var signature = type.GetMethod("Invoke")!;
        var parameters = signature.GetParameters().Select(p => p.ParameterType).ToArray();
        if (parameters.Length > 8 || parameters.Any(p => p.IsByRef))
            return Boxed(type, signature);
        var returns = signature.ReturnType != typeof(void);
        Type[] arguments = returns ? [.. parameters, signature.ReturnType] : parameters;
        var body = Bodies.Single(m => m.Name == (returns ? "Get" : "Act") && m.GetGenericArguments().Length == arguments.Length);
        if (arguments.Length > 0)
            body = body.MakeGenericMethod(arguments);
        return function => body.CreateDelegate(type, function);
    }

    /// <summary>Passes the arguments in an array. Each function remembers its delegate, since compiled ones are never equal.</summary>
    private static Func<LuaFunction, Delegate> Boxed(Type type, MethodInfo signature)
    {
        var function = Expression.Parameter(typeof(LuaFunction));
        var parameters = signature.GetParameters()
            .Select(p => Expression.Parameter(p.ParameterType, p.Name)).ToArray();
        var args = Expression.Variable(typeof(object[]));
        var result = Expression.Variable(typeof(object));
        var steps = new List<Expression>
        {
            Expression.Assign(args, Expression.NewArrayInit(typeof(object), parameters.Select(p => Expression.Convert(p, typeof(object))))),
            Expression.Assign(result, Expression.Call(typeof(Calls), nameof(Calls.Invoke), null,
                function, Expression.Constant(signature, typeof(MethodBase)), Expression.Constant(null), args)),
        };
        for (var i = 0; i < parameters.Length; i++)
            if (parameters[i].IsByRef)
                steps.Add(Expression.Assign(parameters[i],
                    Expression.Convert(Expression.ArrayIndex(args, Expression.Constant(i)), parameters[i].Type)));
        if (signature.ReturnType != typeof(void))
            steps.Add(Expression.Convert(result, signature.ReturnType));
        var inner = Expression.Lambda(type, Expression.Block(signature.ReturnType, [args, result], steps), parameters);
        var make = Expression.Lambda<Func<LuaFunction, Delegate>>(inner, function).Compile();
        return f => f.Remembered(type, make);
    }
}
