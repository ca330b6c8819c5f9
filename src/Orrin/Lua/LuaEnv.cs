using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Orrin.Lua;

/// <summary>Finds the source of a module by its path; may change the path to the full file name, which error messages then show.</summary>
public delegate byte[]? ScriptLoader(ref string path);

/// <summary>One Lua machine. Scripts run on one thread at a time; calls from other threads wait.</summary>
public sealed unsafe class LuaEnv : IDisposable
{
    private static readonly List<LuaEnv?> Machines = [null];
    internal const int UsesBeforeCompiling = 100;

    private readonly ConcurrentQueue<LuaBase> _dropped = new();
    private readonly List<ScriptLoader> _loaders = [];
    private readonly List<NativeCall> _calls = [];
    private readonly nint _main;
    private readonly int _id;
    private readonly LuaWatch _watch;
    private Exception? _lastError;

    internal readonly Lock Lock = new();

    /// <summary>The machine's own stack, or that of the running coroutine.</summary>
    internal nint State;

    /// <summary>`Entries` counts the calls from outside, `Depth` is how deeply the current one is nested.</summary>
    internal volatile int Entries;
    internal volatile int Depth;

    /// <summary>How many native functions called by scripts are running; equals `Depth` while no script instruction runs.</summary>
    internal volatile int Natives;

    /// <summary>The running coroutine, or the machine's own stack.</summary>
    internal nint Running;

    public LuaEnv()
    {
        lock (Machines)
        {
            _id = Machines.Count;
            Machines.Add(this);
        }
        Running = State = _main = Api.NewState();
        *(nint*)(_main - sizeof(nint)) = _id;
        Api.SetPanic(_main, &Panic);
        Api.NeedStack(_main, 1000);
        Translator = new ObjectTranslator(this);
        using (Lock.EnterScope())
        {
            Api.RawGet(_main, Api.Registry, Api.GlobalsSlot);
            Global = new LuaTable(Api.Reference(_main), this);
            Translator.Open(_main);
            Prelude = new Prelude(this);
            Api.SetTop(_main, 0);
            PushErrorHandler(_main);
        }
        _watch = new LuaWatch(this);
        AddModule("rapidjson", JsonModule.Push);
        AddModule("pb", PbModule.Push);
    }

    public ObjectTranslator Translator { get; }
    internal Prelude Prelude { get; } = null!;
    internal JsonModule Json { get; set; } = null!;
    public LuaTable Global { get; }
    public bool IsValid => State != 0;

    /// <summary>How long a call may work before it is considered endless.</summary>
    public double PatienceSeconds { get; set; } = 10;

    /// <summary>What the panic function returns after logging an unprotected error.</summary>
    public int PanicResult { get; set; }

    public double MemoryKb
    {
        get
        {
            using var call = Enter();
            return Api.MemoryKb(call.State);
        }
    }

    /// <summary>The call stack of the running script; empty if there is none.</summary>
    public string StackTrace
    {
        get
        {
            if (!IsValid)
                return "";
            using var call = Enter();
            Api.PushTraceback(call.State, 0);
            return Api.ToText(call.State, -1);
        }
    }

    /// <summary>Loaders are asked in the order in which they were added.</summary>
    public void AddLoader(ScriptLoader loader) => _loaders.Add(loader);

    /// <summary>Makes `require(name)` return the table that `push` pushes.</summary>
    private void AddModule(string name, Action<LuaEnv> push)
    {
        using var package = Global.Get<LuaTable>("package");
        using var loaded = package.Get<LuaTable>("loaded");
        using var call = Enter();
        push(this);
        using var module = new LuaTable(Api.Reference(State), this);
        loaded.Set(name, module);
    }

    internal void PushModule(nint l, params ReadOnlySpan<(string Name, NativeCall Call)> functions)
    {
        Api.NewTable(l);
        var table = Api.Top(l);
        foreach (var (name, call) in functions)
        {
            PushErrorHandler(l);
            Api.RawGet(l, Api.Registry, Prelude.Wrap);
            PushCall(l, call);
            Call(l, 1, 1, table + 1);
            Api.RawSet(l, table, name);
            Api.SetTop(l, table);
        }
    }

    /// <summary>Runs a chunk and returns its results.</summary>
    public object?[] DoString(string chunk, string chunkName = "chunk", LuaTable? globals = null) =>
        DoBytes(System.Text.Encoding.UTF8.GetBytes(chunk), chunkName, globals);

    public object?[] DoBytes(ReadOnlySpan<byte> chunk, string chunkName = "chunk", LuaTable? globals = null)
    {
        using var call = Enter();
        var l = call.State;
        if (Api.Load(l, chunk, "=" + chunkName) != 0)
            throw TakeError(l);
        if (globals != null)
        {
            globals.Push(l);
            Api.SetUpvalue(l, -2, 1);
        }
        Call(l, 0, Api.MultipleResults, call.Handler);
        return ReadResults(l, call.Handler + 1);
    }

    internal static object?[] ReadResults(nint l, int first)
    {
        var results = new object?[Api.Top(l) - first + 1];
        for (var i = 0; i < results.Length; i++)
            results[i] = Conv<object>.Read(l, first + i);
        return results;
    }

    public LuaTable NewTable()
    {
        using var call = Enter();
        Api.NewTable(call.State);
        return new LuaTable(Api.Reference(call.State), this);
    }

    /// <summary>Regular housekeeping: releases what the program no longer holds.</summary>
    public void Tick()
    {
        using var call = Enter();
        while (_dropped.TryDequeue(out var dropped))
            dropped.Release();
        Translator.ForgetDestroyed();
    }

    public void FullGc()
    {
        using var call = Enter();
        Api.Collect(call.State);
    }

    public void Dispose()
    {
        _watch.Dispose();
        using (Lock.EnterScope())
        {
            if (State == 0)
                return;
            if (Depth > 0)
                throw new InvalidOperationException("a script is running");
            State = 0;
            Hotfix.RemoveAll(this);
            Api.Close(_main);
            Machines[_id] = null;
            Translator.Clear();
        }
    }

    internal static LuaEnv Of(nint l) => Machines[(int)*(nint*)(l - sizeof(nint))]!;

    /// <summary>Must surround any use of the stack. Disposing of the entry restores the stack's height, even after a failure.</summary>
    internal Entry Enter()
    {
        Lock.Enter();
        if (State != 0 && (Depth == 0 || Api.HasStack(State, 32)))
            return new Entry(this);
        Lock.Exit();
        throw State == 0 ? new InvalidOperationException("this lua env had disposed!") : Api.StackIsFull();
    }

    internal readonly ref struct Entry
    {
        private readonly LuaEnv _env;
        private readonly int _top;

        /// <summary>The stack to work on, with room for some values and the error handler on top.</summary>
        public readonly nint State;
        public readonly int Handler;

        public Entry(LuaEnv env)
        {
            _env = env;
            State = env.State;
            if (env.Depth++ == 0)
            {
                env.Entries++;
                _top = Handler = 1;
                return;
            }
            _top = Api.Top(State);
            Handler = _top + 1;
            env.PushErrorHandler(State);
        }

        public void Dispose()
        {
            Api.SetTop(State, _top);
            if (--_env.Depth == 0 && _env._watch.HasInterrupted)
                _env._watch.Calm(_env._main);
            _env.Lock.Exit();
        }
    }

    internal void Drop(LuaBase dropped)
    {
        if (State != 0)
            _dropped.Enqueue(dropped);
    }

    internal void PushErrorHandler(nint l) => Api.RawGet(l, Api.Registry, Prelude.ErrorHandler);

    /// <summary>Calls the function below its arguments on the stack; the error handler is below the function.</summary>
    internal void Call(nint l, int args, int results, int handler)
    {
        if (Api.Call(l, args, results, handler) != 0)
            throw TakeError(l);
    }

    /// <summary>Pops the error from the top of the stack; the handler joined its message and stack trace with a zero byte.</summary>
    internal LuaException TakeError(nint l)
    {
        var text = Api.Kind(l, -1) == LuaKind.String ? Api.ToText(l, -1) : "error object: " + Api.Kind(l, -1).ToString().ToLowerInvariant();
        Api.Pop(l);
        text = text.Replace("\u0003", "stopped, for it does not end");
        var (last, cut) = (_lastError, text.IndexOf('\0'));
        _lastError = null;
        var message = cut < 0 ? text : text[..cut];
        return new LuaException(message, cut < 0 ? "" : text[(cut + 1)..],
            last != null && message.EndsWith(last.Message, StringComparison.Ordinal) ? last : null);
    }

    internal byte[]? FindScript(ref string path)
    {
        foreach (var loader in _loaders)
        {
            var full = path;
            if (loader(ref full) is not { } bytes)
                continue;
            path = full;
            return bytes;
        }
        return null;
    }

    /// <summary>Replaces the key on top of the stack with its value in the table.</summary>
    internal void Index<TKey>(nint l, int table, TKey key)
    {
        if (!Api.PushMetatable(l, table))
        {
            Api.RawGet(l, table);
            return;
        }
        Api.Pop(l);
        Api.PushCopy(l, -1);
        if (Api.RawGet(l, table) != LuaKind.Nil)
        {
            Api.Remove(l, -2);
            return;
        }
        Api.Pop(l);
        var top = Api.Top(l);
        PushErrorHandler(l);
        Api.RawGet(l, Api.Registry, Prelude.Get);
        Api.PushCopy(l, table);
        Api.PushCopy(l, top);
        if (Api.Call(l, 2, 1, top + 1) != 0)
        {
            var error = TakeError(l);
            throw new LuaException($"get field [{key}] error:{error.Message}", error.ScriptTrace, error.InnerException);
        }
        Api.Remove(l, -2);
        Api.Remove(l, -2);
    }

    /// <summary>Stores the value on top of the stack under the key below it.</summary>
    internal void SetIndex(nint l, int table)
    {
        var top = Api.Top(l);
        if (Api.Kind(l, top - 1) is LuaKind.String && !Api.PushMetatable(l, table))
        {
            Api.RawSet(l, table);
            return;
        }
        Api.SetTop(l, top);
        PushErrorHandler(l);
        Api.RawGet(l, Api.Registry, Prelude.Set);
        Api.PushCopy(l, table);
        Api.PushCopy(l, top - 1);
        Api.PushCopy(l, top);
        Call(l, 3, 0, top + 1);
        Api.SetTop(l, top - 2);
    }

    internal int LengthOf(nint l, int table)
    {
        if (!Api.PushMetatable(l, table))
            return (int)Api.RawLength(l, table);
        Api.Pop(l);
        var top = Api.Top(l);
        table = table < 0 ? top + table + 1 : table;
        PushErrorHandler(l);
        Api.RawGet(l, Api.Registry, Prelude.Length);
        Api.PushCopy(l, table);
        Call(l, 1, 1, top + 1);
        var length = Conv<int>.Read(l, -1);
        Api.SetTop(l, top);
        return length;
    }

    /// <summary>Pushes a bare native function. On failure it returns two values: the failure marker and the message.</summary>
    internal void PushCall(nint l, NativeCall call)
    {
        Api.Push(l, (long)_calls.Count);
        _calls.Add(call);
        Api.PushFunction(l, &Dispatch, 1);
    }

    /// <summary>Starts with a call by reflection; a function that is used often is compiled in the background.</summary>
    internal void PushCall(nint l, NativeCall slow, Func<Task<NativeCall>> compile)
    {
        var (at, uses) = (_calls.Count, 0);
        Task<NativeCall>? compiling = null;
        PushCall(l, state =>
        {
            if (compiling is { IsCompletedSuccessfully: true })
                _calls[at] = compiling.GetAwaiter().GetResult();
            else if (++uses == UsesBeforeCompiling)
                compiling = compile();
            return slow(state);
        });
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Dispatch(nint l)
    {
        var env = Of(l);
        var before = env.State;
        env.State = l;
        env.Natives++;
        try
        {
            return env._calls[(int)Api.ToIndex(l, Api.Upvalue(1))](l);
        }
        catch (Exception e)
        {
            return env.Fail(l, e);
        }
        finally
        {
            env.Natives--;
            env.State = before;
        }
    }

    private int Fail(nint l, Exception e)
    {
        e = e is System.Reflection.TargetInvocationException { InnerException: { } inner } ? inner : e;
        _lastError = e;
        Api.SetTop(l, 0);
        Api.PushPointer(l, Prelude.Failure);
        Api.Push(l, e is LuaException ? e.Message : $"{e.GetType().Name}: {e.Message}");
        return 2;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Panic(nint l)
    {
        Log.Error($"unprotected error in call to Lua API ({(Api.Kind(l, -1) == LuaKind.String ? Api.ToText(l, -1) : "")})");
        return Of(l).PanicResult;
    }
}

internal delegate int NativeCall(nint l);
