namespace Orrin.Lua;

/// <summary>A Lua function. Converting the same function again returns the same object while the first is in use, so that delegates
/// made from it are equal. Timers and requests may outlive the machine that started them: calling a function of a machine that
/// has ended does nothing and returns the default.</summary>
public sealed class LuaFunction : LuaBase
{
    internal LuaFunction(int reference, LuaEnv env, nint address) : base(reference, env) => Address = address;

    internal nint Address { get; }

    private Dictionary<Type, Delegate>? _delegates;

    internal Delegate Remembered(Type type, Func<LuaFunction, Delegate> make)
    {
        _delegates ??= [];
        return _delegates.TryGetValue(type, out var known) ? known : _delegates[type] = make(this);
    }

    /// <summary>Calls with separate arguments and returns all results.</summary>
    public object?[] Call(params object?[] values)
    {
        if (!Env.IsValid)
            return [];
        using var call = Env.Enter();
        var l = call.State;
        Push(l);
        Env.Call(l, new Spread(null, values).Push(l), Api.MultipleResults, call.Handler);
        return LuaEnv.ReadResults(l, call.Handler + 1);
    }

    /// <summary>Returns the first result as the requested type.</summary>
    internal R Invoke<TArgs, R>(in TArgs args) where TArgs : struct, ILuaArgs
    {
        if (!Env.IsValid)
            return default!;
        using var call = Env.Enter();
        var l = call.State;
        Push(l);
        Env.Call(l, args.Push(l), typeof(R) == typeof(Nothing) ? 0 : 1, call.Handler);
        return typeof(R) == typeof(Nothing) ? default! : Conv<R>.ReadResult(l, -1);
    }

    // Typed calls without boxing; also the bodies of the delegates made from this function.
    public void Act() => Invoke<Args, Nothing>(default);
    public R Get<R>() => Invoke<Args, R>(default);
    public void Act<T1>(T1 v1) => Invoke<Args<T1>, Nothing>(new(v1));
    public R Get<T1, R>(T1 v1) => Invoke<Args<T1>, R>(new(v1));
    public void Act<T1, T2>(T1 v1, T2 v2) => Invoke<Args<T1, T2>, Nothing>(new(v1, v2));
    public R Get<T1, T2, R>(T1 v1, T2 v2) => Invoke<Args<T1, T2>, R>(new(v1, v2));
    public void Act<T1, T2, T3>(T1 v1, T2 v2, T3 v3) => Invoke<Args<T1, T2, T3>, Nothing>(new(v1, v2, v3));
    public R Get<T1, T2, T3, R>(T1 v1, T2 v2, T3 v3) => Invoke<Args<T1, T2, T3>, R>(new(v1, v2, v3));
    public void Act<T1, T2, T3, T4>(T1 v1, T2 v2, T3 v3, T4 v4) => Invoke<Args<T1, T2, T3, T4>, Nothing>(new(v1, v2, v3, v4));
    public R Get<T1, T2, T3, T4, R>(T1 v1, T2 v2, T3 v3, T4 v4) => Invoke<Args<T1, T2, T3, T4>, R>(new(v1, v2, v3, v4));
    public void Act<T1, T2, T3, T4, T5>(T1 v1, T2 v2, T3 v3, T4 v4, T5 v5) => Invoke<Args<T1, T2, T3, T4, T5>, Nothing>(new(v1, v2, v3, v4, v5));
    public R Get<T1, T2, T3, T4, T5, R>(T1 v1, T2 v2, T3 v3, T4 v4, T5 v5) => Invoke<Args<T1, T2, T3, T4, T5>, R>(new(v1, v2, v3, v4, v5));
    public void Act<T1, T2, T3, T4, T5, T6>(T1 v1, T2 v2, T3 v3, T4 v4, T5 v5, T6 v6) => Invoke<Args<T1, T2, T3, T4, T5, T6>, Nothing>(new(v1, v2, v3, v4, v5, v6));
    public R Get<T1, T2, T3, T4, T5, T6, R>(T1 v1, T2 v2, T3 v3, T4 v4, T5 v5, T6 v6) => Invoke<Args<T1, T2, T3, T4, T5, T6>, R>(new(v1, v2, v3, v4, v5, v6));
    public void Act<T1, T2, T3, T4, T5, T6, T7>(T1 v1, T2 v2, T3 v3, T4 v4, T5 v5, T6 v6, T7 v7) => Invoke<Args<T1, T2, T3, T4, T5, T6, T7>, Nothing>(new(v1, v2, v3, v4, v5, v6, v7));
    public R Get<T1, T2, T3, T4, T5, T6, T7, R>(T1 v1, T2 v2, T3 v3, T4 v4, T5 v5, T6 v6, T7 v7) => Invoke<Args<T1, T2, T3, T4, T5, T6, T7>, R>(new(v1, v2, v3, v4, v5, v6, v7));
    public void Act<T1, T2, T3, T4, T5, T6, T7, T8>(T1 v1, T2 v2, T3 v3, T4 v4, T5 v5, T6 v6, T7 v7, T8 v8) => Invoke<Args<T1, T2, T3, T4, T5, T6, T7, T8>, Nothing>(new(v1, v2, v3, v4, v5, v6, v7, v8));
    public R Get<T1, T2, T3, T4, T5, T6, T7, T8, R>(T1 v1, T2 v2, T3 v3, T4 v4, T5 v5, T6 v6, T7 v7, T8 v8) => Invoke<Args<T1, T2, T3, T4, T5, T6, T7, T8>, R>(new(v1, v2, v3, v4, v5, v6, v7, v8));
}

/// <summary>Stands for "no result".</summary>
internal readonly struct Nothing;
