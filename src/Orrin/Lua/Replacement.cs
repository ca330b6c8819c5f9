namespace Orrin.Lua;

/// <summary>What a replaceable method finds in its slot: the script function to run in its place. The weaver generates the calls.</summary>
[HiddenFromScripts]
public sealed class Replacement
{
    /// <summary>The next method that finds this replacement in its slot clears this field and runs its own body.</summary>
    public static Replacement? Skipped;

    private readonly LuaFunction _function;
    private readonly System.Reflection.MethodBase _method;

    internal Replacement(LuaFunction function, System.Reflection.MethodBase method)
    {
        _function = function;
        _method = method;
    }

    /// <summary>For methods with `ref` or many arguments; changed ones are written back to the array. The object comes first.</summary>
    public object? Call(object?[] args) => _method.IsStatic
        ? Calls.Invoke(_function, _method, null, args)
        : CallWith(args[0], args);

    private object? CallWith(object? self, object?[] args)
    {
        var rest = args[1..];
        var result = Calls.Invoke(_function, _method, self, rest);
        rest.CopyTo(args, 1);
        return result;
    }

    /// <summary>A script that returns nothing gives the default; a missing task counts as completed.</summary>
    private static R Checked<R>(R result) =>
        result is null && typeof(R) == typeof(Task) ? (R)(object)Task.CompletedTask : result;

    public void Act() => _function.Act();
    public R Get<R>() => Checked(_function.Get<R>());
    public void Act<T1>(T1 v1) => _function.Act(v1);
    public R Get<T1, R>(T1 v1) => Checked(_function.Get<T1, R>(v1));
    public void Act<T1, T2>(T1 v1, T2 v2) => _function.Act(v1, v2);
    public R Get<T1, T2, R>(T1 v1, T2 v2) => Checked(_function.Get<T1, T2, R>(v1, v2));
    public void Act<T1, T2, T3>(T1 v1, T2 v2, T3 v3) => _function.Act(v1, v2, v3);
    public R Get<T1, T2, T3, R>(T1 v1, T2 v2, T3 v3) => Checked(_function.Get<T1, T2, T3, R>(v1, v2, v3));
    public void Act<T1, T2, T3, T4>(T1 v1, T2 v2, T3 v3, T4 v4) => _function.Act(v1, v2, v3, v4);
    public R Get<T1, T2, T3, T4, R>(T1 v1, T2 v2, T3 v3, T4 v4) => Checked(_function.Get<T1, T2, T3, T4, R>(v1, v2, v3, v4));
    public void Act<T1, T2, T3, T4, T5>(T1 v1, T2 v2, T3 v3, T4 v4, T5 v5) => _function.Act(v1, v2, v3, v4, v5);
    public R Get<T1, T2, T3, T4, T5, R>(T1 v1, T2 v2, T3 v3, T4 v4, T5 v5) => Checked(_function.Get<T1, T2, T3, T4, T5, R>(v1, v2, v3, v4, v5));
    public void Act<T1, T2, T3, T4, T5, T6>(T1 v1, T2 v2, T3 v3, T4 v4, T5 v5, T6 v6) => _function.Act(v1, v2, v3, v4, v5, v6);
    public R Get<T1, T2, T3, T4, T5, T6, R>(T1 v1, T2 v2, T3 v3, T4 v4, T5 v5, T6 v6) => Checked(_function.Get<T1, T2, T3, T4, T5, T6, R>(v1, v2, v3, v4, v5, v6));
    public void Act<T1, T2, T3, T4, T5, T6, T7>(T1 v1, T2 v2, T3 v3, T4 v4, T5 v5, T6 v6, T7 v7) => _function.Act(v1, v2, v3, v4, v5, v6, v7);
    public R Get<T1, T2, T3, T4, T5, T6, T7, R>(T1 v1, T2 v2, T3 v3, T4 v4, T5 v5, T6 v6, T7 v7) => Checked(_function.Get<T1, T2, T3, T4, T5, T6, T7, R>(v1, v2, v3, v4, v5, v6, v7));
    public void Act<T1, T2, T3, T4, T5, T6, T7, T8>(T1 v1, T2 v2, T3 v3, T4 v4, T5 v5, T6 v6, T7 v7, T8 v8) => _function.Act(v1, v2, v3, v4, v5, v6, v7, v8);
    public R Get<T1, T2, T3, T4, T5, T6, T7, T8, R>(T1 v1, T2 v2, T3 v3, T4 v4, T5 v5, T6 v6, T7 v7, T8 v8) => Checked(_function.Get<T1, T2, T3, T4, T5, T6, T7, T8, R>(v1, v2, v3, v4, v5, v6, v7, v8));
}
