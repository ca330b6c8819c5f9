using System.Diagnostics.CodeAnalysis;

namespace Orrin.Lua;

/// A Lua table, read and written in place: nothing is copied. Keys go through the table's metatable like any Lua indexing.
public partial class LuaTable(int reference, LuaEnv env) : LuaBase(reference, env)
{
    /// The length that Lua's `#` gives.
    public int Length
    {
        get
        {
            using (Env.Enter())
            {
                var l = Env.State;
                Push(l);
                var length = Env.LengthOf(l, -1);
                Api.Pop(l);
                return length;
            }
        }
    }

    /// Texts, records and tables read as none when the key is absent; numbers, flags and enumerations fail.
    public T Get<T>(string key) => Get<string, T>(key);

    public T Get<TKey, T>(TKey key)
    {
        TryGet<TKey, T>(key, true, out var value);
        return value!;
    }

    /// False when the key is absent.
    public bool TryGet<T>(string key, [MaybeNullWhen(false)] out T value) => TryGet<string, T>(key, false, out value);

    public T? GetOr<T>(string key, T? otherwise) => TryGet<string, T>(key, false, out var value) ? value : otherwise;

    private bool TryGet<TKey, T>(TKey key, bool convertsNil, [MaybeNullWhen(false)] out T value)
    {
        using (Env.Enter())
        {
            var l = Env.State;
            Api.NeedStack(l, 16);
            var top = Api.Top(l);
            try
            {
                Push(l);
                Conv<TKey>.Push(l, key);
                Env.Index(l, top + 1, key);
                var found = !Api.IsNone(l, -1);
                value = found || convertsNil ? Conv<T>.Read(l, -1) : default;
                return found;
            }
            finally
            {
                Api.SetTop(l, top);
            }
        }
    }

    /// None removes the key.
    public void Set<T>(string key, T value) => Set<string, T>(key, value);

    public void Set<TKey, TValue>(TKey key, TValue value)
    {
        using (Env.Enter())
        {
            var l = Env.State;
            Api.NeedStack(l, 16);
            var top = Api.Top(l);
            try
            {
                Push(l);
                Conv<TKey>.Push(l, key);
                Conv<TValue>.Push(l, value);
                Env.SetIndex(l, top + 1);
            }
            finally
            {
                Api.SetTop(l, top);
            }
        }
    }

    /// All keys that convert to the type, in Lua's own order, which changes from run to run.
    public List<TKey> Keys<TKey>()
    {
        var keys = new List<TKey>();
        using (Env.Enter())
        {
            var l = Env.State;
            Api.NeedStack(l, 16);
            var top = Api.Top(l);
            Push(l);
            Api.PushNil(l);
            while (Api.Next(l, top + 1))
            {
                if (Conv<TKey>.Fits(l, -2) > 0)
                    keys.Add(Conv<TKey>.Read(l, -2)!);
                Api.Pop(l);
            }
            Api.SetTop(l, top);
        }
        return keys;
    }

    /// The table seen as another type: a record over it, a list, an interface that it implements.
    public T Cast<T>() => (T)Cast(typeof(T))!;

    public object? Cast(Type type)
    {
        using (Env.Enter())
        {
            var l = Env.State;
            Push(l);
            try
            {
                return Converters.Of(type).ReadAny(l, -1);
            }
            finally
            {
                Api.Pop(l);
            }
        }
    }

    public override string ToString() => "table :" + Reference;

    private R? Invoke<TArgs, R>(string name, in TArgs args) where TArgs : struct, ILuaArgs
    {
        using (Env.Enter())
        {
            var l = Env.State;
            Api.NeedStack(l, 24);
            var top = Api.Top(l);
            try
            {
                Env.PushErrorHandler(l);
                Push(l);
                Api.Push(l, name);
                Env.Index(l, top + 2, name);
                if (Api.IsNone(l, -1))
                    return default;
                Env.Call(l, args.Push(l), typeof(R) == typeof(Nothing) ? 0 : 1, top + 1);
                return typeof(R) == typeof(Nothing) ? default : Conv<R>.ReadResult(l, -1);
            }
            finally
            {
                Api.SetTop(l, top);
            }
        }
    }
}
