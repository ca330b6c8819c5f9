/// <summary>Takes the size of its picture.</summary>
public class ResetImage : Component
{
    protected override void OnStarted()
    {
        if (Rect is { } rect && GetComponent<Image>()?.Sprite is { } sprite)
            rect.Size = new System.Numerics.Vector2(sprite.Pixels.Width, sprite.Pixels.Height);
    }
}

/// <summary>Advises the player to take breaks, before the game begins.</summary>
public class HealthyHint : Component
{
    [Field] private string _movie = "HealthyHint.mp4";

    protected override void OnCreated() => Movies.Play(_movie, Color.Black);
}

/// <summary>"Keep the new choice?"</summary>
public class LayoutConformView : PopupWindow;

namespace Vellaro.Tools
{
    /// <summary>Downloads a newer version of the program; its script controls it.</summary>
    public class UIOstrunAppUpdateView : Component
    {
        [Field] public Label? _downloadInfo, _downloadState;
        [Field] public UIProgressView? _progressView;
    }
}
