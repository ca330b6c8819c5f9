namespace Orrin;

/// A sprite in its own size around its own pivot, whatever the rectangle: the parts of figures.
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
