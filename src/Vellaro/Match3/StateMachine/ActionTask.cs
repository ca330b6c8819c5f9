namespace Vellaro.Match3.StateMachine;

/// <summary>What a state does. The machine calls `OnInit` until it succeeds once, `OnExecute` on entry, `OnUpdate` in every step and
/// `OnStop` on exit.</summary>
public abstract class ActionTask
{
    public StateMachineOwner Owner { get; private set; } = null!;
    public StateNode Node { get; private set; } = null!;

    /// <summary>The component that the states of this machine work for.</summary>
    public Component Agent => Owner.Agent;
    public bool IsInitialised { get; private set; }

    /// <summary>Null on success, otherwise what is missing.</summary>
    protected virtual string? OnInit() => null;
    protected virtual void OnExecute() { }
    protected virtual void OnUpdate() { }
    protected virtual void OnStop() { }
    protected virtual void OnPause() { }

    /// <summary>Ends the action, so that the machine follows the state's `Then`.</summary>
    public void EndAction(bool success = true) => Owner.EndAction(success);

    internal void Attach(StateMachineOwner owner, StateNode node) => (Owner, Node) = (owner, node);

    internal void Enter()
    {
        if (!IsInitialised)
            IsInitialised = OnInit() == null;
        OnExecute();
    }

    internal void Update() => OnUpdate();
    internal void Stop() => OnStop();
    internal void Pause() => OnPause();

    /// <summary>Releases anything that would outlive the machine.</summary>
    internal virtual void Release() { }
}
