namespace Vellaro.Match3.Views;

/// <summary>A wheel with its own entrance animation.</summary>
public class UISuperSpinView : SpinWheelView
{
    private const float ShowSeconds = 1f;

    [Field] public SceneObject? _superSpinImg;
    [Field] public Animator? _selfAnimator;

    private Tween? _stageTween;

    public Action? OnSuperSpinFinish;

    public UISuperSpinView() => (AcceleateTime, ShortestTime) = (0.5f, 0.2f);

    protected override SceneObject? Wheel => _superSpinImg;
    protected override Action? OnFinish => OnSuperSpinFinish;

    public override void Open()
    {
        _stageTween?.Kill();
        base.Open();
        _stageTween = TansyTools.Instance.DOLateExec(ShowSeconds, Object, () =>
        {
            if (_selfAnimator.Alive())
                _selfAnimator.Enabled = false;
        });
    }

    public override void Close()
    {
        _stageTween?.Kill();
        base.Close();
    }
}
