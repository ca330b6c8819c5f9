namespace Vellaro.Match3.Views;

/// <summary>Played by its script, which reports when it closes and whether it was watched to the end. A video that breaks off counts
/// as watched, since that isn't the player's fault.</summary>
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

    /// <summary>The back key does the same as the cross.</summary>
    public override bool MobileBackDismiss()
    {
        CallLua("Leave", false);
        return true;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        ListenToBackKey();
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
