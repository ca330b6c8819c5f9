namespace Vellaro.Tools;

/// <summary>A queued request.</summary>
public interface IPostTask
{
    /// <summary>Sends or resends it.</summary>
    void Execute();

    /// <summary>Nobody is notified when it ends.</summary>
    void ClearCallbacks();
    void Stop();
}
