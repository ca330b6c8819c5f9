/*
 * Drives a Lua coroutine through IEnumerator: MoveNext resumes it until the next yield, and
 * Current holds what it yielded. From keeps a reference to the coroutine's thread, making the
 * thread first if it got a function. While the coroutine runs, the environment's State and Running
 * point at its thread and are put back afterwards. After a return or an error the routine disposes
 * itself, and MoveNext returns false from then on.
 */
using System.Collections;

namespace Orrin.Lua;

/// <summary>A Lua coroutine that the program runs as a routine. The routine waits for whatever the coroutine yields.</summary>
internal sealed class LuaRoutine : LuaBase, IEnumerator
{
    private readonly nint _thread;
    private readonly nint _function;
    private bool _ended;

    private LuaRoutine(int reference, LuaEnv env, nint thread, nint function = 0) : base(reference, env) =>
        (_thread, _function) = (thread, function);

    public object? Current { get; private set; }

    /// <summary>Takes a coroutine, or creates one from a function.</summary>
    public static LuaRoutine From(nint l, int i)
    {
        if (Api.Kind(l, i) == LuaKind.Thread)
        {
            Api.PushCopy(l, i);
            return new LuaRoutine(Api.Reference(l), LuaEnv.Of(l), Api.ToThread(l, i));
        }
        var function = Api.ToPointer(l, i);
        Api.PushCopy(l, i);
        var thread = Api.NewThread(l);
        // The new thread lies above the function. Swapping them lets Move take the function to the
        // thread's own stack and leaves the thread on top for Reference.
        Api.Insert(l, -2);
        Api.Move(l, thread, 1);
        return new LuaRoutine(Api.Reference(l), LuaEnv.Of(l), thread, function);
    }

    /// <summary>Routines made from the same function are equal, so that scripts can stop a routine by passing its function.</summary>
    public override bool Equals(object? other) =>
        _function != 0 && other is LuaRoutine { _function: not 0 } routine ? routine._function == _function : base.Equals(other);

    public override int GetHashCode() => _function != 0 ? _function.GetHashCode() : base.GetHashCode();

    public bool MoveNext()
    {
        if (_ended || Reference == 0 || !Env.IsValid)
            return false;
        using var call = Env.Enter();
        // One coroutine may resume another, so the earlier value is restored, not cleared.
        var running = Env.Running;
        Env.State = Env.Running = _thread;
        var status = Api.Resume(_thread, call.State, 0, out var results);
        (Env.State, Env.Running) = (call.State, running);
        // Lua's status is 0 for a return, 1 for a yield and higher for an error.
        if (status > 1)
        {
            _ended = true;
            var message = Api.Kind(_thread, -1) == LuaKind.String ? Api.ToText(_thread, -1) : "error in a coroutine";
            Api.PushTraceback(call.State, _thread);
            var trace = Api.ToText(call.State, -1);
            Dispose();
            throw new LuaException(message, trace);
        }
        // Only the first value is kept: after a yield of 7 and 8, results is 2 and index -2 holds
        // 7.
        Current = results > 0 ? Conv<object>.Read(_thread, -results) : null;
        Api.Pop(_thread, results);
        if (status == 1)
            return true;
        _ended = true;
        Dispose();
        return false;
    }

    public void Reset() => throw new NotSupportedException("a coroutine runs once");
}
