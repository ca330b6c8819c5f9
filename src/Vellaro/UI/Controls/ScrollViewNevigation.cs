namespace Vellaro.Tools;

/// <summary>Scrolls until a corner of the item meets the same corner of the view.</summary>
public static class ScrollViewNevigation
{
    public enum Corner
    {
        Center = 1,
        Left,
        Right,
        Top,
        Bottom,
    }

    public static void NevigateTo(ScrollView? scrollRect, UIRect item, Corner corner = Corner.Center) =>
        NevigateTo(scrollRect, item, 0f, Ease.Linear, corner);

    public static void NevigateTo(ScrollView? scrollRect, UIRect item, float duration, Corner corner = Corner.Center) =>
        NevigateTo(scrollRect, item, duration, Ease.Linear, corner);

    public static void NevigateTo(ScrollView? scrollRect, UIRect item, float duration, Ease ease, Corner corner = Corner.Center) =>
        NevigateTo(scrollRect, item, duration, ease, null, Vector2.Zero, corner);

    public static void NevigateTo(ScrollView? scrollRect, UIRect item, float duration, Ease ease, Action? onComplete,
        Vector2 normalizedOffset, Corner corner = Corner.Center)
    {
        if (!scrollRect.Alive())
        {
            onComplete?.Invoke();
            return;
        }
        try
        {
            var now = scrollRect.NormalizedPosition;
            var target = Vector2.Clamp(normalizedOffset + now - Way(scrollRect, item, corner), Vector2.Zero, Vector2.One);
            if (duration > 0f && !(IsSame(target.X, now.X) && IsSame(target.Y, now.Y)))
            {
                scrollRect.ScrollTo(target, duration).SetEase(ease).OnComplete(onComplete);
                return;
            }
            if (duration <= 0f)
                scrollRect.NormalizedPosition = target;
        }
        catch (Exception e)
        {
            VLDebug.LogError(e);
        }
        onComplete?.Invoke();
    }

    public static Vector3 ConvertLocalPosToWorldPos(UIRect target, Corner corner = Corner.Center)
    {
        var (min, max) = (target.Min, target.Max);
        var middle = (min + max) / 2f;
        var point = corner switch
        {
            Corner.Center => middle,
            Corner.Left => middle with { X = min.X },
            Corner.Right => middle with { X = max.X },
            Corner.Top => middle with { Y = max.Y },
            Corner.Bottom => middle with { Y = min.Y },
            _ => Vector2.Zero,
        };
        return target.ToWorldPoint(new Vector3(point, 0f));
    }

    /// <summary>The distance from the item to the view, as a fraction of the content's scroll range.</summary>
    private static Vector2 Way(ScrollView scroll, UIRect item, Corner corner)
    {
        var view = scroll.Viewport.OrNone() ?? scroll.Rect!;
        var content = scroll.Content!;
        Layout.RebuildNow(content);
        Layout.RebuildNow(view);
        Layout.RebuildNow(scroll.Rect);
        var way = scroll.Transform.ToLocalPoint(ConvertLocalPosToWorldPos(view, corner)) - scroll.Transform.ToLocalPoint(ConvertLocalPosToWorldPos(item, corner));
        var free = Vector2.Max(Vector2.Zero, content.Size - view.Size);
        return new Vector2(free.X == 0f ? 0f : way.X / free.X, free.Y == 0f ? 0f : way.Y / free.Y);
    }

    private static bool IsSame(float a, float b) => LuaUtility.Approximately(a, b);
}
