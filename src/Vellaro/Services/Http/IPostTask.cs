namespace Vellaro.Tools;

/// A queued request.
public interface IPostTask
{
    /// Sends or resends it.
    void Execute();

    /// Nobody is notified when it ends.
    void ClearCallbacks();
    void Stop();
}
