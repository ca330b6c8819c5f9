namespace Vellaro.Tools;

/// Widens a background with the screen, so that no side stays empty.
public class UIBackImgScaler : MonoBase
{
    public override void Init()
    {
        if (Rect is not { } rect || rect.Parent is not UIRect parent || rect.Size.X <= 0f || rect.Size.Y <= 0f)
            return;
        var scale = Math.Max(1f, Math.Max(parent.Size.X / rect.Size.X, parent.Size.Y / rect.Size.Y));
        rect.LocalScale = new Vector3(scale, scale, 1f);
    }
}
