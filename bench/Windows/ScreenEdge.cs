using System.Numerics;

namespace Vellaro.Bench;

/// <summary>Finds texts and buttons that lie beyond the edge of the screen, at least in part.</summary>
internal static class ScreenEdge
{
    /// <summary>In world units.</summary>
    private const float Rounding = 0.02f;

    /// <summary>`part` is in the rectangle's own units.</summary>
    public static bool Cuts(Transform at, RectF part)
    {
        var (one, other) = (Flat(at.ToWorldPoint(new Vector3(part.X, part.Y, 0f))), Flat(at.ToWorldPoint(new Vector3(part.X + part.Width, part.Y + part.Height, 0f))));
        var (low, high) = (Vector2.Min(one, other), Vector2.Max(one, other));
        var (from, to) = (View.Center - View.HalfSize - new Vector2(Rounding), View.Center + View.HalfSize + new Vector2(Rounding));
        for (var above = at; above != null; above = above.Parent)
        {
            // What can be scrolled into view isn't lost.
            if (above.Object.GetComponent<ScrollView>() is { } scroll)
                (from, to) = (new Vector2(scroll.Horizontal ? float.MinValue : from.X, scroll.Vertical ? float.MinValue : from.Y),
                    new Vector2(scroll.Horizontal ? float.MaxValue : to.X, scroll.Vertical ? float.MaxValue : to.Y));
            if (above.Object.GetComponent<SnapScroller>() != null)
                (from.X, to.X) = (float.MinValue, float.MaxValue);
            if (above is UIRect { Clip: not null } area)
                (low, high) = (Vector2.Max(low, Flat(area.ToWorldPoint(new Vector3(area.Min, 0f)))), Vector2.Min(high, Flat(area.ToWorldPoint(new Vector3(area.Max, 0f)))));
        }
        return low.X < high.X && low.Y < high.Y && (low.X < from.X || low.Y < from.Y || high.X > to.X || high.Y > to.Y);
    }

    private static Vector2 Flat(Vector3 point) => new(point.X, point.Y);
}
