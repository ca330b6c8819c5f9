namespace Orrin;

/// <summary>A sprite at its own size around its own pivot, regardless of the rectangle. Used for the parts of figures.</summary>
public sealed class CutOut : Graphic
{
    [Field] public Sprite? Sprite;

    protected internal override void Paint(Painter painter)
    {
        if (Sprite is not { } sprite)
            return;
        var size = sprite.Size * 100f;
        painter.Sprite(sprite, -size * sprite.Pivot, size - size * sprite.Pivot);
    }
}
