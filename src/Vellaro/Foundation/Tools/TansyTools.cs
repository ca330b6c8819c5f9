namespace Vellaro.Tools;

/// The tool box of native code and scripts: clocks and countdown texts, calls for later, tips, texts, small helpers.
public partial class TansyTools : OrrinSingleton<TansyTools>
{
    protected override void OnCreated() => StayIfFirst();

    protected override void OnDestroyed() => StopAllExec();
}
