namespace Orrin.Lua;

/// <summary>Keeps one Lua value alive for the program. `Dispose` releases it at once; a handle that is simply dropped is released at
/// the next `LuaEnv.Tick`.</summary>
public abstract class LuaBase : IDisposable
{
    private int _reference;

    protected LuaBase(int reference, LuaEnv env)
    {
        _reference = reference;
        Env = env;
    }

    ~LuaBase() => Env.Drop(this);

    public LuaEnv Env { get; }
    internal int Reference => _reference;

    public void Dispose()
    {
        GC.SuppressFinalize(this);
        if (!Env.IsValid)
            return;
        using var call = Env.Enter();
        Release();
    }

    /// <summary>The caller must hold the lock.</summary>
    internal void Release()
    {
        var reference = Interlocked.Exchange(ref _reference, 0);
        if (reference == 0)
            return;
        if (this is LuaFunction function)
            Env.Translator.Forget(function);
        Api.Release(Env.State, reference);
    }

    internal void Push(nint l)
    {
        if (_reference == 0)
            Api.PushNil(l);
        else
            Api.RawGet(l, Api.Registry, _reference);
    }

    /// <summary>Equal if both have the same class and refer to the same Lua value.</summary>
    public override bool Equals(object? other)
    {
        if (ReferenceEquals(this, other))
            return true;
        if (other is not LuaBase b || b.GetType() != GetType() || b.Env != Env || !Env.IsValid)
            return false;
        using var call = Env.Enter();
        Push(call.State);
        b.Push(call.State);
        return Api.RawEqual(call.State, -1, -2);
    }

    public override int GetHashCode()
    {
        if (!Env.IsValid)
            return 0;
        using var call = Env.Enter();
        Push(call.State);
        return Api.ToPointer(call.State, -1).GetHashCode();
    }
}
