using System.Numerics;

namespace Orrin;

/// <summary>The root of an interface, or a part of it with its own drawing order. The outermost canvas covers the camera's view, is
/// at least 1080 units wide and 1920 high, and lies in the camera's world, where 1 of its units is 0.01 world units.</summary>
public sealed class Canvas : Component
{
    public const float LeastWidth = 1080f;
    public const float LeastHeight = 1920f;

    private static readonly List<Canvas> Active = [];
    private static readonly List<Canvas> Sorted = [];

    [Field] public int SortingOrder;
    [Field] public string SortingLayer = SortingLayers.UI;

    /// <summary>Whether `SortingOrder` and `SortingLayer` apply inside another canvas.</summary>
    [Field] public bool HasOwnOrder;

    /// <summary>Whether the pointer can hit anything on it.</summary>
    [Field] public bool CatchesPointer = true;

    /// <summary>Off for a canvas that keeps its own position and size, such as one on an object in the world.</summary>
    [Field] public bool FitsView = true;

    /// <summary>The camera whose view it covers; null for the main one.</summary>
    [Field] public Camera? Camera;

    public bool IsOutermost => Above == null;

    internal long Key => SortingLayers.Key(SortingLayer, SortingOrder, Id);

    private Canvas? Above
    {
        get
        {
            for (var at = Transform.Parent; at != null; at = at.Parent)
                if (at is UIRect { Canvas: { } canvas })
                    return canvas;
            return null;
        }
    }

    /// <summary>The canvas that a part of an interface is drawn with.</summary>
    public static Canvas? Of(Transform? part)
    {
        for (var at = part; at != null; at = at.Parent)
            if (at is UIRect { Canvas: { } canvas } && (canvas.HasOwnOrder || canvas.IsOutermost))
                return canvas;
        return null;
    }

    /// <summary>The window's own interface, behind anything that opens in front of it.</summary>
    public static Canvas? OfWindow => Active.Where(canvas => canvas.FitsView && canvas.IsOutermost && !canvas.Camera.Alive()).MinBy(canvas => canvas.Key);

    /// <summary>The size of an outermost canvas in its own units, for the window's aspect ratio.</summary>
    public static Vector2 ViewSize(float aspect) =>
        new(MathF.Max(LeastWidth, LeastHeight * aspect), MathF.Max(LeastHeight, LeastWidth / aspect));

    /// <summary>The canvases that are drawn separately, from back to front.</summary>
    internal static List<Canvas> InOrder()
    {
        Sorted.Clear();
        foreach (var canvas in Active)
        {
            if (!canvas.HasOwnOrder && !canvas.IsOutermost)
                continue;
            var (at, key) = (Sorted.Count, canvas.Key);
            while (at > 0 && Sorted[at - 1].Key > key)
                at--;
            Sorted.Insert(at, canvas);
        }
        return Sorted;
    }

    internal static void FitAll()
    {
        foreach (var canvas in Active)
            canvas.Fit();
    }

    internal override void Enter()
    {
        if (Rect is not { } rect)
        {
            Log.Error($"{Name}: a canvas needs an interface object");
            return;
        }
        rect.Canvas = this;
        Active.Add(this);
        Fit();
    }

    internal override void Leave()
    {
        Active.Remove(this);
        if (Rect is { } rect)
            rect.Canvas = null;
    }

    private void Fit()
    {
        if (!FitsView || !IsOutermost || Rect is not { } rect)
            return;
        var own = Camera.OrNone();
        var aspect = own?.Target is { } target ? target.Width / (float)target.Height : Orrin.Camera.Aspect;
        var size = ViewSize(aspect);
        var (center, half) = own == null ? (View.Center, View.HalfHeight)
            : (new Vector2(own.Transform.Position.X, own.Transform.Position.Y), own.Size);
        var scale = half * 2f / size.Y;
        rect.Size = size;
        var above = rect.Parent?.Scale ?? Vector3.One;
        rect.LocalScale = new Vector3(scale / above.X, scale / above.Y, 1f);
        var place = new Vector3(center + (rect.Pivot - new Vector2(0.5f)) * size * scale, rect.Position.Z);
        if (Vector3.DistanceSquared(rect.Position, place) > 1e-10f)
            rect.Position = place;
    }
}
