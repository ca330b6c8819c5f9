using System.Collections;

namespace Orrin;

/// <summary>A part of a scene object. Callbacks run in this order: created (once, when the object is first active), enabled,
/// started (before the first update), update and late update each step, disabled, destroyed.</summary>
public abstract class Component : EngineObject
{
    private bool _enabled = true;

    public SceneObject Object { get; private set; } = null!;
    public Transform Transform => Object.Transform;
    public UIRect? Rect => Object.Rect;

    public override string Name
    {
        get => Object?.Name ?? "";
        set => Object.Name = value;
    }

    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled == value)
                return;
            _enabled = value;
            if (Object is not { ActiveInHierarchy: true })
                return;
            if (value)
                Lifecycle.Activate(this);
            else
                Lifecycle.Deactivate(this);
        }
    }

    /// <summary>Whether the component is enabled, and its object and all parents are active.</summary>
    public bool IsRunning => LifeState.HasFlag(LifeState.Enabled);

    internal LifeState LifeState { get; set; }
    internal void Attach(SceneObject o) => Object = o;

    /// <summary>For the engine's own lists: these run just before `OnEnabled` and `OnDisabled`, whatever a subclass does there.</summary>
    internal virtual void Enter() { }
    internal virtual void Leave() { }

    protected virtual void OnCreated() { }
    protected virtual void OnEnabled() { }
    protected virtual void OnStarted() { }
    protected virtual void OnUpdate() { }
    protected virtual void OnLateUpdate() { }
    protected virtual void OnDisabled() { }
    protected virtual void OnDestroyed() { }
    protected virtual void OnParentChanged() { }

    internal void CallCreated() => OnCreated();
    internal void CallEnabled() => OnEnabled();
    internal void CallStarted() => OnStarted();
    internal void CallUpdate() => OnUpdate();
    internal void CallLateUpdate() => OnLateUpdate();
    internal void CallDisabled() => OnDisabled();
    internal void CallDestroyed() => OnDestroyed();
    internal void CallParentChanged() => OnParentChanged();

    public T? GetComponent<T>() where T : class => Object.GetComponent<T>();

    /// <summary>The routine ends with this component, or when its object becomes inactive.</summary>
    public Routine StartRoutine(IEnumerator body) => Routines.Start(body, this);
    public void StopRoutine(Routine? routine) => routine?.Stop();
    public void StopRoutine(IEnumerator? body) => Routines.Stop(this, body);
    public void StopAllRoutines() => Routines.StopAll(this);
}

[Flags]
internal enum LifeState
{
    None = 0,
    Created = 1,
    Enabled = 2,
    Started = 4,
    WaitsForStart = 8,
    Listed = 16,
}
