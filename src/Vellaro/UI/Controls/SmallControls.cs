using Orrin;
using Vellaro;

/// As large as its picture.
public class ResetImage : Component
{
    protected override void OnStarted()
    {
        if (Rect is { } rect && GetComponent<Image>()?.Sprite is { } sprite)
            rect.Size = new System.Numerics.Vector2(sprite.Pixels.Width, sprite.Pixels.Height);
    }
}

/// The advice to take a break, before the game begins.
public class HealthyHint : Component
{
    [Field] private string _movie = "HealthyHint.mp4";

    protected override void OnCreated() => Movies.Play(_movie, Color.Black);
}

/// "Keep the new choice?"
public class LayoutConformView : PopupWindow;

namespace Vellaro.Tools
{
    /// The download of a newer program; its script drives it.
    public class UIOstrunAppUpdateView : Component
    {
        [Field] public Label? _downloadInfo, _downloadState;
        [Field] public UIProgressView? _progressView;
    }
}
