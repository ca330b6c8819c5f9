using System.Numerics;

namespace Orrin;

/// <summary>A rectangle in the world that pointer tests can hit.</summary>
public sealed class BoxCollider : Component
{
    private static readonly List<BoxCollider> Active = [];

    [Field] public Vector2 Size = Vector2.One;
    [Field] public Vector2 Offset;

    protected override void OnEnabled() => Active.Add(this);
    protected override void OnDisabled() => Active.Remove(this);

    public bool Contains(Vector3 worldPoint)
    {
        var p = Transform.ToLocalPoint(worldPoint);
        return MathF.Abs(p.X - Offset.X) <= Size.X / 2f && MathF.Abs(p.Y - Offset.Y) <= Size.Y / 2f;
    }

    /// <summary>Fills the array with the colliders at a point, front-most (smallest z) first; returns how many there are.</summary>
    public static int At(Vector3 worldPoint, BoxCollider[] hits, int? layer = null)
    {
        var count = 0;
        foreach (var collider in Active)
        {
            if (layer != null && collider.Object.Layer != layer || !collider.Contains(worldPoint))
                continue;
            var at = count;
            while (at > 0 && hits[at - 1].Transform.Position.Z > collider.Transform.Position.Z)
                at--;
            if (at >= hits.Length)
                continue;
            var last = Math.Min(count, hits.Length - 1);
            Array.Copy(hits, at, hits, at + 1, last - at);
            hits[at] = collider;
            count = Math.Min(count + 1, hits.Length);
        }
        return count;
    }
}
