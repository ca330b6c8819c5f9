/// Takes the size of its picture.
public class ResetImage : Component
{
    protected override void OnStarted()
    {
        if (Rect is { } rect && GetComponent<Image>()?.Sprite is { } sprite)
            rect.Size = new System.Numerics.Vector2(sprite.Pixels.Width, sprite.Pixels.Height);
    }
}

/// Advises the player to take breaks, before the game begins.
public class HealthyHint : Component
{
    [Field] private string _movie = "HealthyHint.mp4";

    protected override void OnCreated() => Movies.Play(_movie, Color.Black);
}

/// "Keep the new choice?"
public class LayoutConformView : PopupWindow;

namespace Vellaro.Tools
{
    /// Downloads a newer version of the program; its script controls it.
    public class UIOstrunAppUpdateView : Component
    {
        [Field] public Label? _downloadInfo, _downloadState;
        [Field] public UIProgressView? _progressView;
    }
}
