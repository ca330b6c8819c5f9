using System.Collections;

namespace Vellaro.Tools;

/// <summary>Runs routines for code without its own component, and joins several into one task that reports when the last is done.</summary>
public class CoroutineHelper : Component
{
    private static CoroutineHelper? _instance;
    private readonly Dictionary<int, CoroutineTask> _Tasks = [];
    private int _GenTaskID = 1;

    public static CoroutineHelper GetInstance() => _instance.OrNone()!;

    public Routine StartExec(IEnumerator ie) => StartRoutine(ie);
    public void StopExec(IEnumerator? ie) => StopRoutine(ie);

    public int CreateCoroutineTask(Action? onComplete)
    {
        _Tasks[_GenTaskID] = new CoroutineTask { OnComplete = onComplete };
        return _GenTaskID++;
    }

    /// <summary>The step reports its end with `FinishTaskStep`, exactly once and even after a failure.</summary>
    public void AddTaskStep(int taskId, Func<int, IEnumerator> step)
    {
        if (!_Tasks.TryGetValue(taskId, out var task))
            return;
        task.RemainStep++;
        task.Coroutines.Add(StartRoutine(step(taskId)));
    }

    public void FinishTaskStep(int taskId)
    {
        if (!_Tasks.TryGetValue(taskId, out var task) || --task.RemainStep > 0)
            return;
        _Tasks.Remove(taskId);
        task.OnComplete?.Invoke();
    }

    /// <summary>Ends all steps; the completion is never called.</summary>
    public void StopTaskStep(int taskId)
    {
        if (!_Tasks.Remove(taskId, out var task))
            return;
        task.RemainStep = 0;
        foreach (var routine in task.Coroutines)
            routine.Stop();
        task.Coroutines.Clear();
    }

    protected override void OnCreated()
    {
        // A scene that is loaded again brings a second one, which is soon gone.
        _instance = _instance.OrNone() ?? this;
        Object.KeepAcrossScenes();
    }
}

public class CoroutineTask
{
    public Action? OnComplete;
    public int RemainStep;
    public List<Routine> Coroutines = [];
}
