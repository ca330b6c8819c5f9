using System.Numerics;

namespace Orrin;

/// <summary>Clips shapes to a box given as left, bottom, right and top. The remainder keeps its part of the picture.</summary>
internal static class Clipping
{
    /// <summary>For an upright box, which may be mirrored. False if nothing remains.</summary>
    public static bool Cut(in Vector4 clip, ref Vector4 uv, ref Vector2 min, ref Vector2 max)
    {
        if (MathF.Min(min.X, max.X) >= clip.X && MathF.Max(min.X, max.X) <= clip.Z
            && MathF.Min(min.Y, max.Y) >= clip.Y && MathF.Max(min.Y, max.Y) <= clip.W)
            return min.X != max.X && min.Y != max.Y;
        var (a, b) = (min, max);
        min = new Vector2(Math.Clamp(a.X, clip.X, clip.Z), Math.Clamp(a.Y, clip.Y, clip.W));
        max = new Vector2(Math.Clamp(b.X, clip.X, clip.Z), Math.Clamp(b.Y, clip.Y, clip.W));
        if (min.X == max.X || min.Y == max.Y)
            return false;
        var (from, to) = ((min - a) / (b - a), (max - a) / (b - a));
        var (start, size) = (new Vector2(uv.X, uv.Y), new Vector2(uv.Z - uv.X, uv.W - uv.Y));
        uv = new Vector4(start + size * from, (start + size * to).X, (start + size * to).Y);
        return true;
    }

    /// <summary>For a rotated quad with texture coordinates. `points` needs room for eight; the result is how many of them
    /// remain.</summary>
    public static int Cut(in Vector4 clip, Span<Vector4> points, int count)
    {
        Span<Vector4> other = stackalloc Vector4[8];
        for (var side = 0; side < 4; side++)
        {
            var kept = 0;
            for (var i = 0; i < count; i++)
            {
                var (p, q) = (points[i], points[(i + 1) % count]);
                var (dp, dq) = (Inside(clip, p, side), Inside(clip, q, side));
                if (dp >= 0f)
                    other[kept++] = p;
                if (dp >= 0f != dq >= 0f)
                    other[kept++] = Vector4.Lerp(p, q, dp / (dp - dq));
            }
            other[..kept].CopyTo(points);
            count = kept;
        }
        return count;
    }

    private static float Inside(in Vector4 clip, in Vector4 p, int side) => side switch
    {
        0 => p.X - clip.X,
        1 => p.Y - clip.Y,
        2 => clip.Z - p.X,
        _ => clip.W - p.Y,
    };
}
