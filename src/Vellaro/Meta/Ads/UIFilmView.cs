namespace Vellaro.Match3.Views;

/// Plays by its script, which tells when it goes and whether it was seen to its end. A film that breaks off counts as seen: that was not
/// the player's doing.
public class UIFilmView : MonoBase
{
    private const float LongestSeconds = 20f;

    public Action<bool>? OnClosed;

    public void Finish(bool isWatched)
    {
        var closed = OnClosed;
        OnClosed = null;
        closed?.Invoke(isWatched);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        TansyTools.Instance.DOLateExec(LongestSeconds, Object, () => EngineObject.Destroy(Object));
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        var isBroken = OnClosed != null && !App.IsQuitting;
        Finish(isBroken);
        if (isBroken)
            TansyTools.Instance.OpenTextTip(TansyTools.Instance.GetLocalizedString("film.broken"), null);
    }
}
