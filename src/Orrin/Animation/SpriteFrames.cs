namespace Orrin;

/// <summary>Pictures that a clip shows one at a time, on the renderer or image of the same object.</summary>
public sealed class SpriteFrames : Component
{
    private int _shown = -1;

    [Field] public Sprite[] Frames = [];

    public int Shown
    {
        get => _shown;
        set
        {
            if (_shown == value || Frames.Length == 0)
                return;
            _shown = value;
            var sprite = Frames[Math.Clamp(value, 0, Frames.Length - 1)];
            if (GetComponent<SpriteRenderer>() is { } renderer)
                renderer.Sprite = sprite;
            if (GetComponent<Image>() is { } image)
                image.Sprite = sprite;
        }
    }
}
