/*
 * Paints a canvas by walking its hierarchy depth first, so that children are drawn over their
 * parents and later siblings over earlier ones. Each Walk call gets an Above, the combined effect
 * of what lies higher up, adds the object's own parts through Enter and Narrow, and hands the
 * result to the children; as a value, it needs no undoing between siblings. A canvas inside
 * another starts from Inherit, which gathers alpha, zoom and clip from its ancestors. The
 * painter's clip and zoom are shared state, set before each graphic and reset at the end.
 */
using System.Numerics;

namespace Orrin;

/// <summary>Draws a canvas in hierarchy order, and applies groups, clips, masks and pressed buttons to everything below them.</summary>
internal static class InterfaceWalk
{
    /// <summary>
    /// Zoom and Shift turn a world point p into p * Zoom + Shift; Clip holds the lowest x and y,
    /// then the highest, after that step.
    /// </summary>
    private readonly record struct Above(float Alpha, Vector4 Clip, bool IsMasked, float Zoom, Vector2 Shift);

    public static void Paint(Painter painter, Canvas canvas, int maskChannel)
    {
        var above = new Above(1f, Painter.NoClip, false, 1f, Vector2.Zero);
        // Starts at the parent, as Walk itself applies the canvas's own group and clip.
        if (!canvas.IsOutermost)
            above = Inherit(canvas.Transform.Parent, above);
        if (above.Alpha > 0f)
            Walk(painter, canvas.Transform, canvas, above, maskChannel);
        painter.SetClip(Painter.NoClip);
        painter.SetZoom(1f, Vector2.Zero);
    }

    private static void Walk(Painter painter, Transform at, Canvas canvas, Above above, int maskChannel)
    {
        if (!at.Object.ActiveSelf)
            return;
        if (at is UIRect rect)
        {
            if (rect.Canvas is { HasOwnOrder: true } own && own != canvas)
                return;
            above = Enter(rect, above);
            if (above.Alpha <= 0f)
                return;
            if (rect.Graphic is { } graphic)
            {
                painter.SetClip(above.Clip);
                painter.SetZoom(above.Zoom, above.Shift);
                if (rect.Shape is not { ShowsGraphic: false } && graphic.Color.A > 0f)
                    Paint(painter, rect, graphic, above, maskChannel);
                if (rect.Shape != null)
                {
                    painter.BeginShape(rect.ToWorld, maskChannel);
                    Paint(painter, graphic);
                    above = above with { IsMasked = true };
                }
            }
            // Narrowed only after the object's own graphic is drawn, so the clip cuts what is
            // below it alone.
            if (rect.Clip != null)
                above = above with { Clip = Narrow(above, rect) };
        }
        for (var i = 0; i < at.ChildCount; i++)
            Walk(painter, at.GetChild(i), canvas, above, maskChannel);
    }

    private static void Paint(Painter painter, UIRect rect, Graphic graphic, in Above above, int maskChannel)
    {
        var tint = graphic.Color with { A = graphic.Color.A * above.Alpha };
        if (rect.Button is { } button && (button.Target == null || button.Target == graphic))
            tint *= button.Tint;
        painter.Begin(rect.ToWorld, tint, graphic.MaterialOverride ?? graphic.Material, graphic.Blend,
            above.IsMasked ? 1u << maskChannel : 0u);
        painter.SetBounds(rect.Min, rect.Size);
        Paint(painter, graphic);
    }

    private static void Paint(Painter painter, Graphic graphic)
    {
        // A graphic that throws is reported, and the walk goes on with the next.
        try
        {
            graphic.Paint(painter);
        }
        catch (Exception e)
        {
            Stage.Report(graphic, e);
        }
    }

    private static Above Enter(UIRect rect, in Above above)
    {
        var result = above;
        if (rect.Group is { } group)
            result = result with { Alpha = result.Alpha * Math.Clamp(group.Alpha, 0f, 1f) };
        if (rect.Button is { Shrinks: true, Scale: not 1f and var scale })
        {
            var middle = new Vector2(rect.Center.X, rect.Center.Y);
            // Scales about the button's middle, which stays in place: with scale 0.9 and middle
            // 100 the shift is 10, so 100 stays 100 and 200 becomes 190. A zoom from above
            // multiplies the shift too.
            result = result with { Zoom = above.Zoom * scale, Shift = above.Shift + middle * (1f - scale) * above.Zoom };
        }
        return result;
    }

    /// <summary>For a canvas inside another: the combined effect of all objects above it.</summary>
    private static Above Inherit(Transform? at, Above above)
    {
        if (at == null)
            return above;
        // The topmost ancestor goes first, since each zoom and clip builds on those above it.
        above = Inherit(at.Parent, above);
        if (at is not UIRect rect)
            return above;
        above = Enter(rect, above);
        return rect.Clip != null ? above with { Clip = Narrow(above, rect) } : above;
    }

    /// <summary>
    /// Intersects the clip so far with the rectangle: 0 to 100 and 50 to 150 leave 50 to 100. Enter
    /// must have run for the rectangle, so that its own zoom counts.
    /// </summary>
    private static Vector4 Narrow(in Above above, UIRect rect)
    {
        var (a, b) = (rect.ToWorldPoint(new Vector3(rect.Min, 0f)), rect.ToWorldPoint(new Vector3(rect.Max, 0f)));
        var (min, max) = (Vector3.Min(a, b) * above.Zoom, Vector3.Max(a, b) * above.Zoom);
        var (shift, clip) = (above.Shift, above.Clip);
        return new Vector4(MathF.Max(clip.X, min.X + shift.X), MathF.Max(clip.Y, min.Y + shift.Y),
            MathF.Min(clip.Z, max.X + shift.X), MathF.Min(clip.W, max.Y + shift.Y));
    }
}
