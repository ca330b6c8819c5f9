namespace Orrin.Lua;

/// Stops endless scripts from another thread, since a permanent check would slow down every script.
internal sealed class LuaWatch : IDisposable
{
    private const double Every = 0.25;

    private readonly LuaEnv _env;
    private readonly ManualResetEvent _end = new(false);

    public LuaWatch(LuaEnv env)
    {
        _env = env;
        new Thread(Watch) { IsBackground = true, Name = "Lua watch" }.Start();
    }

    public bool HasInterrupted { get; private set; }

    private void Watch()
    {
        var (entry, seen) = (0, 0);
        while (!_end.WaitOne(TimeSpan.FromSeconds(Every)))
        {
            if (_env.Depth == 0 || _env.Entries != entry)
                (entry, seen) = (_env.Entries, 0);
            else if (_env.Natives < _env.Depth && ++seen * Every >= _env.PatienceSeconds)
                Interrupt();
        }
    }

    private void Interrupt()
    {
        lock (_end)
        {
            var l = _env.Running;
            if (_env.Depth == 0 || l == 0)
                return;
            HasInterrupted = true;
            Api.Interrupt(l);
            if (_env.Depth == 0)
                Api.StopInterrupting(l);
        }
    }

    /// Runs once the whole call has ended. An endless coroutine stays interrupted, as it may already be gone.
    public void Calm(nint main)
    {
        lock (_end)
        {
            HasInterrupted = false;
            Api.StopInterrupting(main);
        }
    }

    public void Dispose() => _end.Set();
}
