using System.Numerics;

namespace Orrin;

/// <summary>Places its active children one after another.</summary>
public abstract class LayoutGroup : LayoutPart, ISized
{
    private readonly List<UIRect> _children = [];

    [Field] public Borders Padding;
    [Field] public Vector2 Spacing;
    [Field] public TextAlign Align = TextAlign.Center;
    [Field] public TextAnchor Anchor = TextAnchor.Top;

    public abstract Vector2 PreferredSize(float width);

    /// <summary>Whether the layout depends on the sizes of the children.</summary>
    protected virtual bool ReadsSizes => true;

    protected List<UIRect> Children()
    {
        _children.Clear();
        for (var i = 0; i < Transform.ChildCount; i++)
            if (Transform.GetChild(i) is UIRect { Object.ActiveSelf: true } child
                && child.Object.GetComponent<LayoutElement>() is not { Ignored: true })
                _children.Add(child);
        return _children;
    }

    internal override int Stamp()
    {
        var hash = new HashCode();
        hash.Add(Rect?.Size ?? Vector2.Zero);
        hash.Add(Spacing);
        hash.Add(Padding);
        foreach (var child in Children())
        {
            hash.Add(child.Id);
            if (ReadsSizes)
                hash.Add(WantedSize(child));
        }
        return hash.ToHashCode();
    }

    /// <summary>The space that a child takes up, ignoring its scale.</summary>
    protected virtual Vector2 WantedSize(UIRect child) => child.Size;

    protected Vector2 PaddingSize => new(Padding.Left + Padding.Right, Padding.Bottom + Padding.Top);

    /// <summary>The upper left corner for content of the given size, in the group's own units.</summary>
    protected Vector2 Start(Vector2 content)
    {
        var (min, max) = (Rect!.Min + new Vector2(Padding.Left, Padding.Bottom), Rect.Max - new Vector2(Padding.Right, Padding.Top));
        var free = max - min - content;
        return new Vector2(
            min.X + free.X * (Align == TextAlign.Left ? 0f : Align == TextAlign.Right ? 1f : 0.5f),
            max.Y - free.Y * (Anchor == TextAnchor.Top ? 0f : Anchor == TextAnchor.Bottom ? 1f : 0.5f));
    }

    /// <summary>Moves the child's upper left corner to a point in the group's own units.</summary>
    protected internal static void Place(UIRect child, Vector2 corner)
    {
        var toPivot = child.Size * new Vector2(child.Pivot.X, child.Pivot.Y - 1f);
        child.LocalPosition = new Vector3(corner + toPivot, child.LocalPosition.Z);
    }
}

/// <summary>Arranges its children in a row or a column.</summary>
public abstract class LineGroup : LayoutGroup
{
    /// <summary>Gives each child the size it asks for, along the line; when off, the children keep their own.</summary>
    [Field] public bool SizesChildren;

    /// <summary>Gives each child the group's full size across the line.</summary>
    [Field] public bool FillsAcross;

    /// <summary>Starts from the other end.</summary>
    [Field] public bool IsReversed;

    protected abstract bool IsVertical { get; }

    public override Vector2 PreferredSize(float width)
    {
        var size = Vector2.Zero;
        var children = Children();
        foreach (var child in children)
        {
            var wanted = WantedSize(child);
            size = IsVertical ? new Vector2(MathF.Max(size.X, wanted.X), size.Y + wanted.Y)
                : new Vector2(size.X + wanted.X, MathF.Max(size.Y, wanted.Y));
        }
        var gaps = MathF.Max(0f, children.Count - 1);
        return size + PaddingSize + (IsVertical ? new Vector2(0f, gaps * Spacing.Y) : new Vector2(gaps * Spacing.X, 0f));
    }

    protected override Vector2 WantedSize(UIRect child)
    {
        if (!SizesChildren)
            return child.Size;
        var across = FillsAcross && IsVertical ? Rect!.Width - PaddingSize.X : child.Width;
        var wanted = Layout.PreferredSize(child, IsVertical ? across : 0f);
        return IsVertical ? new Vector2(across, wanted.Y) : new Vector2(wanted.X, child.Height);
    }

    internal override void Apply()
    {
        var children = Children();
        if (Rect is not { } rect || children.Count == 0)
            return;
        var inner = rect.Size - PaddingSize;
        var (used, stretch) = (0f, 0f);
        foreach (var child in children)
        {
            var wanted = WantedSize(child);
            used += IsVertical ? wanted.Y : wanted.X;
            stretch += child.Object.GetComponent<LayoutElement>()?.Stretch ?? 0f;
        }
        used += (children.Count - 1) * (IsVertical ? Spacing.Y : Spacing.X);
        var free = MathF.Max(0f, (IsVertical ? inner.Y : inner.X) - used);
        if (stretch > 0f)
            used += free;
        var at = Start(IsVertical ? new Vector2(0f, used) : new Vector2(used, 0f));
        for (var i = 0; i < children.Count; i++)
        {
            var child = children[IsReversed ? children.Count - 1 - i : i];
            var size = WantedSize(child);
            if (stretch > 0f && child.Object.GetComponent<LayoutElement>() is { Stretch: > 0f } element)
                size += (IsVertical ? Vector2.UnitY : Vector2.UnitX) * (free * element.Stretch / stretch);
            if (FillsAcross)
                size = IsVertical ? size with { X = inner.X } : size with { Y = inner.Y };
            if (size != child.Size)
                child.Size = size;
            Place(child, IsVertical ? new Vector2(Start(size).X, at.Y) : new Vector2(at.X, Start(size).Y));
            at += IsVertical ? new Vector2(0f, -size.Y - Spacing.Y) : new Vector2(size.X + Spacing.X, 0f);
        }
    }
}

public sealed class VerticalGroup : LineGroup
{
    protected override bool IsVertical => true;
}

public sealed class HorizontalGroup : LineGroup
{
    protected override bool IsVertical => false;
}
