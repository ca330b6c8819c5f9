namespace Vellaro.Match3.StateMachine;

/// What a state does. The machine calls `OnInit` until it succeeds once, `OnExecute` on entry, `OnUpdate` in every step and
/// `OnStop` on exit.
public abstract class ActionTask
{
    public StateMachineOwner Owner { get; private set; } = null!;
    public StateNode Node { get; private set; } = null!;

    /// The component that the states of this machine work for.
    public Component Agent => Owner.Agent;
    public bool IsInitialised { get; private set; }

    /// Null on success, otherwise what is missing.
    protected virtual string? OnInit() => null;
    protected virtual void OnExecute() { }
    protected virtual void OnUpdate() { }
    protected virtual void OnStop() { }
    protected virtual void OnPause() { }

    /// Ends the action, so that the machine follows the state's `Then`.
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

    /// Releases anything that would outlive the machine.
    internal virtual void Release() { }
}
