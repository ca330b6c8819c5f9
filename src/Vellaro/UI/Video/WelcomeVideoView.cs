namespace Vellaro.Match3.Views;

/// <summary>A panel with a video; scripts choose it and get its events.</summary>
public class WelcomeVideoView : Component
{
    [Field] public VideoPlayer? Vp;
    [Field] public Button? CloseBtn;

    public Action? OnPrepared, OnClickClose;
    public Action<string>? OnFailed;

    public uint GetWidth() => Vp.OrNone()?.Width ?? 0;
    public uint GetHeight() => Vp.OrNone()?.Height ?? 0;
    public double GetVideoLength() => Vp.OrNone()?.Length ?? 0;
    public void SetUrl(string url) => Vp.OrNone()?.Url = url;
    public void PrepareVideo() => Vp.OrNone()?.Prepare();
    public void PlayVideo() => Vp.OrNone()?.Play();

    protected override void OnStarted()
    {
        Vp.OrNone()?.PrepareCompleted += Vp_prepareCompleted;
        Vp.OrNone()?.ErrorReceived += Vp_errorReceived;
        CloseBtn?.RemoveAllListeners();
        CloseBtn?.Clicked += () =>
        {
            CloseBtn.RemoveAllListeners();
            Forget();
            OnClickClose?.Invoke();
        };
    }

    protected override void OnDestroyed() => Forget();

    private void Vp_prepareCompleted(VideoPlayer source)
    {
        Vp?.ErrorReceived -= Vp_errorReceived;
        VLDebug.Log("Vp_prepareCompleted");
        OnPrepared?.Invoke();
    }

    private void Vp_errorReceived(VideoPlayer source, string message)
    {
        Vp?.PrepareCompleted -= Vp_prepareCompleted;
        VLDebug.LogWarning("Vp_errorReceived error:" + message);
        OnFailed?.Invoke(message);
    }

    private void Forget()
    {
        Vp?.PrepareCompleted -= Vp_prepareCompleted;
        Vp?.ErrorReceived -= Vp_errorReceived;
    }
}
