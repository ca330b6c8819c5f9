namespace Vellaro.Tools;

public static class GeomUtils
{
    public static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    /// <summary>Whether the point is inside the convex shape with these corners in order; its edges count as outside.</summary>
    public static bool IsPointInRect(Vector2 point, Vector2 a, Vector2 b, Vector2 c, Vector2 d) =>
        Cross(a - b, a - point) * Cross(c - d, c - point) > 0f && Cross(d - a, d - point) * Cross(b - c, b - point) > 0f;

    public static bool IsPointInRect(Vector2 point, IReadOnlyList<Vector3> corners) => corners.Count < 4
        ? throw new ArgumentException("Need 4 points to mark Rect!")
        : IsPointInRect(point, Flat(corners[0]), Flat(corners[1]), Flat(corners[2]), Flat(corners[3]));

    private static Vector2 Flat(Vector3 corner) => new(corner.X, corner.Y);
}

/// <summary>Keeps its object across scene changes.</summary>
public class DontDestroy : Component
{
    protected override void OnCreated() => Object.KeepAcrossScenes();
}
