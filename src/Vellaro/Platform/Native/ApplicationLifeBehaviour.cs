namespace Vellaro.Tools;

/// <summary>Notifies the game when it goes to the background or returns to the foreground.</summary>
public class ApplicationLifeBehaviour : OrrinSingleton<ApplicationLifeBehaviour>
{
    /// <summary>Does nothing: accessing the instance is enough.</summary>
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
