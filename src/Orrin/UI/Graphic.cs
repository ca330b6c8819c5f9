namespace Orrin;

/// Whatever is drawn inside an interface rectangle. Drawn in hierarchy order within the nearest canvas. An object has one.
public abstract class Graphic : Component
{
    [Field] public Color Color = Color.White;
    [Field] public Material? Material;
    [Field] public Blend Blend;

    /// Whether pointer tests stop here.
    [Field] public bool CatchesPointer = true;

    /// Used in place of `Material` while set, as by a greyed-out button.
    public Material? MaterialOverride { get; set; }

    /// Draws in interface units, with the pivot as origin. Whoever overrides this may draw more, something else, or nothing.
    protected internal abstract void Paint(Painter painter);

    internal override void Enter()
    {
        if (Rect is not { } rect)
            Log.Error($"{Name}: a {GetType().Name} needs an interface object");
        else if (rect.Graphic != null)
            Log.Error($"{Name}: a {GetType().Name} beside a {rect.Graphic.GetType().Name} is not drawn");
        else
            rect.Graphic = this;
    }

    internal override void Leave()
    {
        if (Rect is { } rect && rect.Graphic == this)
            rect.Graphic = null;
    }
}

/// A component that changes how its rectangle, or all below it, is drawn and hit.
public abstract class RectPart : Component
{
    internal override void Enter() => Rect?.Note(this, true);
    internal override void Leave() => Rect?.Note(this, false);
}

/// Fades, or shuts off, everything below.
public sealed class CanvasGroup : RectPart
{
    [Field] public float Alpha = 1f;
    [Field] public bool Interactable = true;
    [Field] public bool CatchesPointer = true;

    /// Whether no group on the object or above it shuts it off.
    internal static bool Allows(Transform? at)
    {
        for (; at != null; at = at.Parent)
            if (at is UIRect { Group.Interactable: false })
                return false;
        return true;
    }
}

/// Hides what sticks out of the object's rectangle, and keeps the pointer from it.
public sealed class ClipArea : RectPart;

/// Lets everything below show only where the graphic beside it is solid: round portraits and the like.
public sealed class ShapeMask : RectPart
{
    [Field] public bool ShowsGraphic = true;
}
