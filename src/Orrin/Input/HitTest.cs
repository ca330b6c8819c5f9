using System.Numerics;

namespace Orrin;

/// <summary>Finds the front-most graphic under the pointer by searching the canvases in reverse drawing order.</summary>
internal static class HitTest
{
    public static SceneObject? At(PointerEvent e)
    {
        var world = e.World;
        var canvases = Canvas.InOrder();
        for (var i = canvases.Count - 1; i >= 0; i--)
            if (canvases[i] is { CatchesPointer: true } canvas && !IsShut(canvas.Transform.Parent, world)
                && Search(canvas.Transform, canvas, world, e) is { } hit)
                return hit;
        return null;
    }

    private static SceneObject? Search(Transform at, Canvas canvas, Vector3 world, PointerEvent e)
    {
        var o = at.Object;
        if (!o.ActiveInHierarchy)
            return null;
        var rect = at as UIRect;
        if (rect != null && (rect.Group is { CatchesPointer: false } || rect.Canvas is { HasOwnOrder: true } own && own != canvas))
            return null;
        if (rect?.Clip == null || rect.Contains(world))
            for (var i = at.ChildCount - 1; i >= 0; i--)
                if (Search(at.GetChild(i), canvas, world, e) is { } hit)
                    return hit;
        return rect?.Graphic is { CatchesPointer: true } graphic && rect.Contains(world) && Catches(o, e) ? o : null;
    }

    private static bool Catches(SceneObject o, PointerEvent e)
    {
        for (var i = 0; i < o.Components.Count; i++)
            if (o.Components[i] is IPointerFilter filter && o.Components[i].IsRunning && !filter.Catches(e))
                return false;
        return true;
    }

    /// <summary>Whether a group or clip area in the hierarchy above blocks the pointer.</summary>
    private static bool IsShut(Transform? at, Vector3 world)
    {
        for (; at != null; at = at.Parent)
            if (at is UIRect rect && (rect.Group is { CatchesPointer: false } || rect.Clip != null && !rect.Contains(world)))
                return true;
        return false;
    }
}
