namespace Vellaro.Match3.StateMachine;

/// <summary>Runs a state graph. An event raised from outside has taken effect when `SendEvent` returns; one raised by a state itself
/// waits until that state's callback has returned. Events without a transition from the current state are ignored.</summary>
public class StateMachineOwner : Component
{
    /// <summary>More transitions than any turn needs at once: two states that keep triggering each other would otherwise never
    /// end.</summary>
    private const int MostWaysAtOnce = 1000;

    private readonly Dictionary<string, ActionTask> _tasks = [];
    private readonly Queue<string> _events = new();
    private StateGraph? _graph;
    private StateNode? _current;
    private bool _isBusy;
    private bool _hasBegun;

    [Field] public TextAsset? GraphText;

    /// <summary>The component that the states work for; the machine itself by default.</summary>
    public Component Agent { get => field.OrNone() ?? this; set; } = null!;

    public string CurStateName => _current?.Name ?? "";

    /// <summary>The previous state.</summary>
    public string PreStateName { get; private set; } = "";
    public bool IsPlaying { get; private set; }

    /// <summary>Creates the action of a state; the battle's controller knows the classes.</summary>
    public Func<StateNode, ActionTask?>? CreateTask;

    /// <summary>Raised on every state change.</summary>
    public event Action<string, string>? StateChanged;

    /// <summary>Starts with the graph's first state, or resumes after a pause.</summary>
    public void StartBehaviour()
    {
        if (IsPlaying)
            return;
        _hasBegun = true;
        _graph ??= StateGraph.Read(GraphText?.Text ?? "");
        IsPlaying = true;
        if (!_isBusy)
            Run(false);
    }

    /// <summary>Events raised during a pause take effect after it.</summary>
    public void PauseBehaviour()
    {
        if (!IsPlaying)
            return;
        IsPlaying = false;
        if (_current != null)
            Call(task => task.Pause());
    }

    public void SendEvent(string name)
    {
        _events.Enqueue(name);
        if (!_isBusy)
            Run(false);
    }

    public void EndAction(bool success)
    {
        if (success)
            SendEvent("");
    }

    /// <summary>Starts by itself once everything in its scene has started.</summary>
    protected override void OnUpdate()
    {
        if (_hasBegun)
            Run(true);
        else if (GraphText != null)
            StartBehaviour();
    }

    protected override void OnDestroyed()
    {
        IsPlaying = false;
        _events.Clear();
        foreach (var task in _tasks.Values)
            task.Release();
        _tasks.Clear();
    }

    /// <summary>Events raised in the meantime are queued and handled here.</summary>
    private void Run(bool updates)
    {
        if (!IsPlaying)
            return;
        _isBusy = true;
        if (_current == null)
            Go(_graph!.Start);
        else if (updates)
            Call(task => task.Update());
        for (var ways = 0; IsPlaying && _events.TryDequeue(out var name);)
        {
            if (WayFor(name) is not { } target)
                continue;
            if (++ways > MostWaysAtOnce)
            {
                Log.Error($"The battle's states send each other on without end, now {CurStateName} with {name}");
                _events.Clear();
                break;
            }
            Go(target);
        }
        _isBusy = false;
    }

    private string? WayFor(string name)
    {
        if (name == "")
            return _current!.Then is { Length: > 0 } then ? then : null;
        return _current!.On.TryGetValue(name, out var own) ? own
            : !_current.IsEnd && _graph!.Anywhere.TryGetValue(name, out var common) ? common : null;
    }

    private void Go(string target)
    {
        if (_current != null)
            Call(task => task.Stop());
        PreStateName = CurStateName;
        _current = _graph!.Find(target)!;
        StateChanged?.Invoke(PreStateName, CurStateName);
        Call(task => task.Enter());
    }

    private void Call(Action<ActionTask> callback)
    {
        try
        {
            if (TaskOf(_current!) is { } task)
                callback(task);
        }
        catch (Exception e)
        {
            Log.Error($"{CurStateName}: {e}");
        }
    }

    private ActionTask? TaskOf(StateNode node)
    {
        if (_tasks.TryGetValue(node.Name, out var task))
            return task;
        task = CreateTask?.Invoke(node);
        if (task == null)
        {
            Log.Error($"There is no action {node.Class} for the state {node.Name}");
            return null;
        }
        task.Attach(this, node);
        return _tasks[node.Name] = task;
    }
}
