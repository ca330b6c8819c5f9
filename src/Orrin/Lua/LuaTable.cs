using System.Diagnostics.CodeAnalysis;

namespace Orrin.Lua;

/// <summary>A Lua table, read and written in place without copying. Keys go through the table's metatable like any Lua indexing.</summary>
public partial class LuaTable(int reference, LuaEnv env) : LuaBase(reference, env)
{
    /// <summary>The same length as Lua's `#`.</summary>
    public int Length
    {
        get
        {
            using var call = Env.Enter();
            Push(call.State);
            return Env.LengthOf(call.State, -1);
        }
    }

    /// <summary>If the key is absent or holds something else, strings, records and tables are null; numbers, flags and enumerations
    /// throw.</summary>
    public T Get<T>(string key) => Get<string, T>(key);

    public T Get<TKey, T>(TKey key)
    {
        using var call = Env.Enter();
        return Conv<T>.ReadKey(call.State, IndexOf(call, key));
    }

    /// <summary>False when the key is absent.</summary>
    public bool TryGet<T>(string key, [MaybeNullWhen(false)] out T value)
    {
        using var call = Env.Enter();
        var at = IndexOf(call, key);
        var found = !Api.IsNone(call.State, at);
        value = found ? Conv<T>.Read(call.State, at) : default;
        return found;
    }

    public T? GetOr<T>(string key, T? otherwise) => TryGet<T>(key, out var value) ? value : otherwise;

    /// <summary>Null removes the key.</summary>
    public void Set<T>(string key, T value) => Set<string, T>(key, value);

    public void Set<TKey, TValue>(TKey key, TValue value)
    {
        using var call = Env.Enter();
        var l = call.State;
        Push(l);
        Conv<TKey>.Push(l, key);
        Conv<TValue>.Push(l, value);
        Env.SetIndex(l, call.Handler + 1);
    }

    /// <summary>All keys that can be converted to the type, in Lua's own order, which varies from run to run.</summary>
    public List<TKey> Keys<TKey>()
    {
        var keys = new List<TKey>();
        using var call = Env.Enter();
        var l = call.State;
        Push(l);
        Api.PushNil(l);
        while (Api.Next(l, call.Handler + 1))
        {
            if (Conv<TKey>.Fits(l, -2) > 0)
                keys.Add(Conv<TKey>.Read(l, -2)!);
            Api.Pop(l);
        }
        return keys;
    }

    /// <summary>The table as another type: a record over it, a list, or an interface that it implements.</summary>
    public T Cast<T>() => (T)Cast(typeof(T))!;

    public object? Cast(Type type)
    {
        using var call = Env.Enter();
        Push(call.State);
        return Converters.Of(type).ReadAny(call.State, -1);
    }

    public override string ToString() => "table :" + Reference;

    /// <summary>Leaves the value on the stack and returns its index.</summary>
    private int IndexOf<TKey>(in LuaEnv.Entry call, TKey key)
    {
        Push(call.State);
        Conv<TKey>.Push(call.State, key);
        Env.Index(call.State, call.Handler + 1, key);
        return call.Handler + 2;
    }

    internal object? Read(string key, Type type)
    {
        using var call = Env.Enter();
        return Converters.Of(type).ReadAny(call.State, IndexOf(call, key));
    }

    private R? Invoke<TArgs, R>(string name, in TArgs args) where TArgs : struct, ILuaArgs
    {
        if (!Env.IsValid)
            return default;
        using var call = Env.Enter();
        var l = call.State;
        if (Api.IsNone(l, IndexOf(call, name)))
            return default;
        Env.Call(l, args.Push(l), typeof(R) == typeof(Nothing) ? 0 : 1, call.Handler);
        return typeof(R) == typeof(Nothing) ? default : Conv<R>.ReadResult(l, -1);
    }
}
