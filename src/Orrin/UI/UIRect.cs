using System.Numerics;

namespace Orrin;

/// <summary>The rectangle of an interface object. Its size and position follow the parent's rectangle: `AnchorMin` and `AnchorMax`
/// are fractions of it, `AnchoredPosition` is the offset from the anchors to the pivot, and `SizeDelta` is the size beyond
/// the anchors' span. Lengths are in interface units (100 per world unit); y grows upward.</summary>
public sealed class UIRect : Transform
{
    private static readonly Vector2 Middle = new(0.5f, 0.5f);
    private Vector2 _anchorMin = Middle;
    private Vector2 _anchorMax = Middle;
    private Vector2 _pivot = Middle;
    private Vector2 _anchoredPosition;
    private Vector2 _sizeDelta = new(100f, 100f);
    private float _z;

    internal UIRect(SceneObject o) : base(o) { }

    private UIRect? Above => Parent as UIRect;

    /// <summary>The enabled components, for fast walks through the interface.</summary>
    internal Graphic? Graphic { get; set; }
    internal Canvas? Canvas { get; set; }
    internal CanvasGroup? Group { get; private set; }
    internal ClipArea? Clip { get; private set; }
    internal ShapeMask? Shape { get; private set; }
    internal Button? Button { get; private set; }

    internal void Note(RectPart part, bool isThere)
    {
        if (part is CanvasGroup group)
            Group = isThere ? group : null;
        else if (part is ClipArea clip)
            Clip = isThere ? clip : null;
        else if (part is ShapeMask shape)
            Shape = isThere ? shape : null;
        else if (part is Button button)
            Button = isThere ? button : null;
    }

    public Vector2 AnchorMin { get => _anchorMin; set => Set(ref _anchorMin, value); }
    public Vector2 AnchorMax { get => _anchorMax; set => Set(ref _anchorMax, value); }
    public Vector2 Pivot { get => _pivot; set => Set(ref _pivot, value); }
    public Vector2 AnchoredPosition { get => _anchoredPosition; set => Set(ref _anchoredPosition, value); }
    public Vector2 SizeDelta { get => _sizeDelta; set => Set(ref _sizeDelta, value); }

    /// <summary>From the lower left anchor to the lower left corner.</summary>
    public Vector2 OffsetMin
    {
        get => _anchoredPosition - _sizeDelta * _pivot;
        set
        {
            var change = OffsetMin - value;
            SizeDelta = _sizeDelta + change;
            AnchoredPosition = _anchoredPosition - change * (Vector2.One - _pivot);
        }
    }

    /// <summary>From the upper right anchor to the upper right corner.</summary>
    public Vector2 OffsetMax
    {
        get => _anchoredPosition + _sizeDelta * (Vector2.One - _pivot);
        set
        {
            var change = value - OffsetMax;
            SizeDelta = _sizeDelta + change;
            AnchoredPosition = _anchoredPosition + change * _pivot;
        }
    }

    public Vector2 Size
    {
        get => _sizeDelta + (_anchorMax - _anchorMin) * (Above?.Size ?? Vector2.Zero);
        set => SizeDelta = value - (_anchorMax - _anchorMin) * (Above?.Size ?? Vector2.Zero);
    }

    public float Width { get => Size.X; set => Size = new Vector2(value, Size.Y); }
    public float Height { get => Size.Y; set => Size = new Vector2(Size.X, value); }

    /// <summary>Lower left corner in the rectangle's own units, whose origin is the pivot.</summary>
    public Vector2 Min => -Size * _pivot;
    public Vector2 Max => Size * (Vector2.One - _pivot);

    public override Vector3 LocalPosition
    {
        get => new(AnchorPoint + _anchoredPosition, _z);
        set
        {
            _z = value.Z;
            var anchored = new Vector2(value.X, value.Y) - AnchorPoint;
            if (anchored == _anchoredPosition)
                MarkMoved();
            else
                AnchoredPosition = anchored;
        }
    }

    /// <summary>The anchors' own pivot point, relative to the parent's pivot.</summary>
    private Vector2 AnchorPoint => Above is { } above
        ? above.Min + above.Size * (_anchorMin + (_anchorMax - _anchorMin) * _pivot)
        : Vector2.Zero;

    public Vector3 Center => ToWorldPoint(new Vector3((Min + Max) / 2f, 0f));

    public bool Contains(Vector3 worldPoint)
    {
        var p = ToLocalPoint(worldPoint);
        var (min, max) = (Min, Max);
        return p.X >= min.X && p.X <= max.X && p.Y >= min.Y && p.Y <= max.Y;
    }

    /// <summary>Fills the parent's rectangle, minus the margins.</summary>
    public void Stretch(float left = 0f, float bottom = 0f, float right = 0f, float top = 0f)
    {
        AnchorMin = Vector2.Zero;
        AnchorMax = Vector2.One;
        OffsetMin = new Vector2(left, bottom);
        OffsetMax = new Vector2(-right, -top);
    }

    internal override void CopyPlace(Transform from)
    {
        var rect = (UIRect)from;
        (_anchorMin, _anchorMax, _pivot) = (rect._anchorMin, rect._anchorMax, rect._pivot);
        (_anchoredPosition, _sizeDelta, _z) = (rect._anchoredPosition, rect._sizeDelta, rect._z);
        base.CopyPlace(from);
    }

    internal override bool HasSamePlace(Transform other) => other is UIRect rect && base.HasSamePlace(other)
        && (_anchorMin, _anchorMax, _pivot, _anchoredPosition, _sizeDelta, _z)
        == (rect._anchorMin, rect._anchorMax, rect._pivot, rect._anchoredPosition, rect._sizeDelta, rect._z);

    private void Set(ref Vector2 field, Vector2 value)
    {
        if (field == value)
            return;
        field = value;
        MarkMoved();
    }
}
