namespace Vellaro.Tools;

/// A queued request.
public interface IPostTask
{
    /// Sends it, or sends it again.
    void Execute();

    /// Nobody is told of its end.
    void ClearCallbacks();
    void Stop();
}
