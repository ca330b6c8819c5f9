namespace Vellaro.Tools;

/// <summary>Keeps a picture in sync with the current frame of a video.</summary>
public class VLVideoPlayerFixer : Component
{
    [Field] private VideoPlayer? _videoPlayer;
    [Field] private RawImage? _rawImage;

    protected override void OnUpdate()
    {
        if (_videoPlayer.OrNone() is { IsPlaying: true, Texture: { } frame } && _rawImage.Alive())
            _rawImage.Texture = frame;
    }
}
