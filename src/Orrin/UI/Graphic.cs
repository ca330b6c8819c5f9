namespace Orrin;

/// <summary>Anything drawn inside an interface rectangle, in hierarchy order within the nearest canvas. An object can only have
/// one.</summary>
public abstract class Graphic : Component
{
    [Field] public Color Color = Color.White;
    [Field] public Material? Material;
    [Field] public Blend Blend;

    /// <summary>Whether pointer tests stop here.</summary>
    [Field] public bool CatchesPointer = true;

    /// <summary>Replaces `Material` while set, as for a greyed-out button.</summary>
    public Material? MaterialOverride { get; set; }

    /// <summary>Draws in interface units, with the pivot as origin. Overrides may draw more, something else, or nothing.</summary>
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

/// <summary>A component that changes how its rectangle, or everything below it, is drawn and hit.</summary>
public abstract class RectPart : Component
{
    internal override void Enter() => Rect?.Note(this, true);
    internal override void Leave() => Rect?.Note(this, false);
}

/// <summary>Fades or disables everything below.</summary>
public sealed class CanvasGroup : RectPart
{
    [Field] public float Alpha = 1f;
    [Field] public bool Interactable = true;
    [Field] public bool CatchesPointer = true;

    /// <summary>False if a group on the object or above it disables it.</summary>
    internal static bool Allows(Transform? at)
    {
        for (; at != null; at = at.Parent)
            if (at is UIRect { Group.Interactable: false })
                return false;
        return true;
    }
}

/// <summary>Hides anything that extends beyond the object's rectangle, and keeps the pointer from it.</summary>
public sealed class ClipArea : RectPart;

/// <summary>Shows everything below only where the graphic on the same object is solid, as for round portraits.</summary>
public sealed class ShapeMask : RectPart
{
    [Field] public bool ShowsGraphic = true;
}
