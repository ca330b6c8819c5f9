using System.Numerics;

namespace Orrin;

public enum SpriteDrawMode
{
    Simple,
    Sliced,
    Tiled,
}

public sealed class SpriteRenderer : Renderer
{
    [Field] public Sprite? Sprite;
    [Field] public SpriteDrawMode DrawMode;
    [Field] public bool FlipX;
    [Field] public bool FlipY;
    [Field] private Vector2 _size;

    /// <summary>In world units, before the object's scale. Once set, it is kept when the sprite changes.</summary>
    public Vector2 Size
    {
        get => _size != Vector2.Zero ? _size : Sprite?.Size ?? Vector2.Zero;
        set => _size = value;
    }

    protected internal override void Paint(Painter painter)
    {
        if (Sprite is not { } sprite)
            return;
        var size = Size;
        var min = -size * sprite.Pivot;
        var max = min + size;
        if (FlipX)
            (min.X, max.X) = (-min.X, -max.X);
        if (FlipY)
            (min.Y, max.Y) = (-min.Y, -max.Y);
        switch (DrawMode)
        {
            case SpriteDrawMode.Sliced:
                painter.Sliced(sprite, min, max, 1f);
                break;
            case SpriteDrawMode.Tiled:
                painter.Tiled(sprite, min, max, 1f);
                break;
            default:
                painter.Sprite(sprite, min, max);
                break;
        }
    }
}
