namespace Orrin;

/// <summary>The shape of a sprite. Renderers show only inside or only outside of it, depending on their `MaskInteraction`. It applies
/// to orders above `BackOrder` up to `FrontOrder`. Renderers see the union of all masks that apply to them.</summary>
public sealed class SpriteMask : Component
{
    internal static readonly List<SpriteMask> Active = [];

    [Field] public Sprite? Sprite;
    [Field] public int BackOrder = int.MinValue;
    [Field] public int FrontOrder = int.MaxValue;

    internal override void Enter() => Active.Add(this);
    internal override void Leave() => Active.Remove(this);

    internal void Paint(Painter painter)
    {
        if (Sprite is not { } sprite)
            return;
        var min = -sprite.Size * sprite.Pivot;
        painter.Sprite(sprite, min, min + sprite.Size);
    }
}
