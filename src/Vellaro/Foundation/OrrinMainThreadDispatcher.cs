using System.Collections;

namespace Vellaro.Tools;

/// <summary>Runs work from other threads on the main thread, in the next step and in the order it was queued.</summary>
public class OrrinMainThreadDispatcher : Component
{
    private static readonly Queue<Action> _executionQueue = new();
    private static OrrinMainThreadDispatcher? _instance;

    public static OrrinMainThreadDispatcher Instance => _instance.OrNone() ?? throw new InvalidOperationException(
        "OrrinMainThreadDispatcher could not find the OrrinMainThreadDispatcher object. "
        + "Please ensure you have added the MainThreadExecutor Prefab to your scene.");

    public static new bool Exists() => _instance.Alive();

    public void Enqueue(IEnumerator routine)
    {
        lock (_executionQueue)
            _executionQueue.Enqueue(() => StartRoutine(routine));
    }

    public void Enqueue(Action action) => Enqueue(ActionWrapper(action));

    public Task<bool> EnqueueAsync(Action action)
    {
        var done = new TaskCompletionSource<bool>();
        Enqueue(() =>
        {
            try
            {
                action();
                done.TrySetResult(true);
            }
            catch (Exception e)
            {
                done.TrySetException(e);
            }
        });
        return done.Task;
    }

    public IEnumerator ActionWrapper(Action action)
    {
        action();
        yield return null;
    }

    protected override void OnCreated()
    {
        if (_instance.Alive() && _instance != this)
        {
            EngineObject.Destroy(Object);
            return;
        }
        _instance = this;
        Object.KeepAcrossScenes();
    }

    /// <summary>Work that the main thread queues meanwhile runs in the same pass; other threads' work waits for the next one.</summary>
    protected override void OnUpdate()
    {
        lock (_executionQueue)
            while (_executionQueue.TryDequeue(out var item))
                item();
    }

    protected override void OnDestroyed()
    {
        if (_instance == this)
            _instance = null;
    }
}
