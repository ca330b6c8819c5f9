namespace Vellaro.Match3.Views;

/// Plays by its script, which tells when it goes and whether it was seen to its end.
public class UIFilmView : MonoBase
{
    public Action<bool>? OnClosed;

    public void Finish(bool isWatched)
    {
        var closed = OnClosed;
        OnClosed = null;
        closed?.Invoke(isWatched);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Finish(false);
    }
}
