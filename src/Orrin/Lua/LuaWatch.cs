namespace Orrin.Lua;

/// <summary>Stops endless scripts from another thread, since a permanent check would slow down every script. Only time in which the program
/// could work counts: on a busy machine, a script may take long because it hardly gets to run.</summary>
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
        var (entry, seconds, before) = (0, 0.0, Environment.CpuUsage.TotalTime);
        while (!_end.WaitOne(TimeSpan.FromSeconds(Every)))
        {
            var now = Environment.CpuUsage.TotalTime;
            // Other threads work too.
            var worked = Math.Min(Every, (now - before).TotalSeconds);
            before = now;
            if (_env.Depth == 0 || _env.Entries != entry)
                (entry, seconds) = (_env.Entries, 0);
            else if (_env.Natives < _env.Depth && (seconds += worked) >= _env.PatienceSeconds)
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

    /// <summary>Runs once the whole call has ended. An endless coroutine stays interrupted, as it may already be gone.</summary>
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
