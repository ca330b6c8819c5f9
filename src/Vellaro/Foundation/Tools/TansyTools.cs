namespace Vellaro.Tools;

/// <summary>The toolbox for native code and scripts: clocks, countdown texts, delayed calls, tips, texts and small helpers.</summary>
public partial class TansyTools : OrrinSingleton<TansyTools>
{
    protected override void OnCreated() => StayIfFirst();

    protected override void OnDestroyed() => StopAllExec();
}
