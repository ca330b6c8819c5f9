namespace Vellaro.Match3.Views;

/// <summary>For the scenes between the others, where there is nothing to go back to: the back key only closes what is in front.</summary>
public sealed class BackKeyCloser : Component
{
    protected override void OnUpdate()
    {
        if (BackKey.IsPressed)
            MobileTaskManager.Instance.CloseTopViewWrapper();
    }
}
