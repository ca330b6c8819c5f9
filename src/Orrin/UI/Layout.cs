using System.Numerics;

namespace Orrin;

/// <summary>Keeps groups and fitters up to date. They run at the end of the step if something they depend on has changed; in between,
/// their children can be moved freely.</summary>
public static class Layout
{
    private const int MostRounds = 6;
    private static readonly List<LayoutPart> Parts = [];

    internal static void Add(LayoutPart part) => Parts.Add(part);
    internal static void Remove(LayoutPart part) => Parts.Remove(part);

    /// <summary>Lays out the rectangle and everything below it immediately, so that sizes can be read.</summary>
    public static void RebuildNow(UIRect? root)
    {
        if (root == null)
            return;
        for (var round = 0; round < MostRounds && Visit(root, round == 0); round++)
        {
        }
    }

    internal static void Settle()
    {
        Canvas.FitAll();
        for (var (round, changed) = (0, true); changed && round < MostRounds; round++)
        {
            changed = false;
            for (var i = Parts.Count - 1; i >= 0 && i < Parts.Count; i--)
                changed |= Parts[i].Refresh(false);
        }
    }

    private static bool Visit(Transform at, bool force)
    {
        var changed = false;
        for (var i = 0; i < at.ChildCount; i++)
            changed |= Visit(at.GetChild(i), force);
        for (var i = 0; i < at.Object.Components.Count; i++)
            if (at.Object.Components[i] is LayoutPart { IsRunning: true } part)
                changed |= part.Refresh(force);
        return changed;
    }

    /// <summary>The size that an object asks for: from its `LayoutElement`, else its text, group or picture, else its current size.
    /// The height of a text depends on the available width.</summary>
    public static Vector2 PreferredSize(UIRect rect, float width = 0f)
    {
        var size = rect.Size;
        LayoutElement? element = null;
        for (var i = 0; i < rect.Object.Components.Count; i++)
            if (rect.Object.Components[i] is LayoutElement found)
                element = found;
            else if (rect.Object.Components[i] is ISized { } sized && rect.Object.Components[i].IsRunning)
                size = sized.PreferredSize(width);
        return element == null ? size
            : new Vector2(element.Width >= 0f ? element.Width : size.X, element.Height >= 0f ? element.Height : size.Y);
    }
}

/// <summary>Something with a preferred size. A width of 0 means any width.</summary>
public interface ISized
{
    Vector2 PreferredSize(float width);
}

/// <summary>Gives groups and fitters a size to use instead of the object's own; -1 keeps the object's own.</summary>
public sealed class LayoutElement : Component
{
    [Field] public float Width = -1f;
    [Field] public float Height = -1f;

    /// <summary>The object's share of the space left over in a group.</summary>
    [Field] public float Stretch;

    /// <summary>Makes groups skip the object.</summary>
    [Field] public bool Ignored;
}

/// <summary>Anything that places or sizes rectangles.</summary>
public abstract class LayoutPart : Component
{
    private int _stamp;
    private bool _isNew = true;

    /// <summary>A hash of everything the part depends on.</summary>
    internal abstract int Stamp();
    internal abstract void Apply();

    internal bool Refresh(bool force)
    {
        var stamp = Stamp();
        if (!force && !_isNew && stamp == _stamp)
            return false;
        Apply();
        (_stamp, _isNew) = (Stamp(), false);
        return true;
    }

    internal override void Enter()
    {
        _isNew = true;
        Layout.Add(this);
    }

    internal override void Leave() => Layout.Remove(this);
}

/// <summary>Resizes the object's rectangle to fit its text, group or picture.</summary>
public sealed class ContentFitter : LayoutPart
{
    [Field] public bool FitsWidth;
    [Field] public bool FitsHeight = true;

    internal override int Stamp() => Rect is { } rect ? HashCode.Combine(Wanted(rect), rect.Size, FitsWidth, FitsHeight) : 0;

    internal override void Apply()
    {
        if (Rect is not { } rect)
            return;
        var size = Wanted(rect);
        rect.Size = new Vector2(FitsWidth ? size.X : rect.Size.X, FitsHeight ? size.Y : rect.Size.Y);
    }

    private Vector2 Wanted(UIRect rect) => Layout.PreferredSize(rect, FitsWidth ? 0f : rect.Width);
}
