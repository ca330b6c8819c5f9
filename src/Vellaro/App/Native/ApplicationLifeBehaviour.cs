namespace Vellaro.Tools;

/// Tells the game when it goes out of sight or comes to the front.
public class ApplicationLifeBehaviour : OrrinSingleton<ApplicationLifeBehaviour>
{
    /// Asking for the instance is all that it takes.
    public void Empty() { }

    protected override void OnCreated()
    {
        App.PauseChanged += OnPause;
        App.FocusChanged += OnFocus;
    }

    protected override void OnDestroyed()
    {
        App.PauseChanged -= OnPause;
        App.FocusChanged -= OnFocus;
    }

    private static void OnPause(bool isPaused) => Tell(SignalBus.OnApplicationPause, isPaused);
    private static void OnFocus(bool isFocus) => Tell(SignalBus.OnApplicationFocus, isFocus);

    private static void Tell(Action<bool>? listeners, bool value)
    {
        try
        {
            listeners?.Invoke(value);
        }
        catch (Exception e)
        {
            VLDebug.LogWarning(e);
        }
    }
}
