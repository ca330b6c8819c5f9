using System.Numerics;

namespace Orrin;

/// <summary>A Catmull-Rom curve through points, followed at constant speed.</summary>
public sealed class SmoothPath
{
    private readonly Vector3[] _samples;
    private readonly float[] _lengths;
    private readonly float[] _pointsAt;

    public SmoothPath(IReadOnlyList<Vector3> points, bool closed = false, int resolution = 10)
    {
        if (points.Count == 0)
            throw new ArgumentException("a path needs a point", nameof(points));
        var segments = closed ? points.Count : points.Count - 1;
        _samples = new Vector3[segments * resolution + 1];
        _lengths = new float[_samples.Length];
        _pointsAt = new float[segments];
        for (var i = 0; i < _samples.Length; i++)
        {
            var segment = Math.Min(i / resolution, Math.Max(0, segments - 1));
            _samples[i] = segments == 0 ? points[0] : Curve(points, closed, segment, (i - segment * resolution) / (float)resolution);
            _lengths[i] = i == 0 ? 0f : _lengths[i - 1] + Vector3.Distance(_samples[i - 1], _samples[i]);
        }
        for (var i = 0; i < segments; i++)
            _pointsAt[i] = Length == 0f ? 1f : _lengths[(i + 1) * resolution] / Length;
    }

    public float Length => _lengths[^1];

    /// <summary>The position after a fraction of the total length.</summary>
    public Vector3 At(float fraction)
    {
        var at = Math.Clamp(fraction, 0f, 1f) * Length;
        var i = Array.BinarySearch(_lengths, at);
        if (i >= 0)
            return _samples[i];
        i = ~i;
        if (i >= _samples.Length)
            return _samples[^1];
        var span = _lengths[i] - _lengths[i - 1];
        return Vector3.Lerp(_samples[i - 1], _samples[i], span == 0f ? 1f : (at - _lengths[i - 1]) / span);
    }

    /// <summary>How many of the points after the first have been reached.</summary>
    public int PointsBefore(float fraction)
    {
        var count = 0;
        while (count < _pointsAt.Length && _pointsAt[count] <= fraction + 1e-6f)
            count++;
        return count;
    }

    private static Vector3 Curve(IReadOnlyList<Vector3> points, bool closed, int segment, float t)
    {
        Vector3 Point(int i) => closed
            ? points[(i % points.Count + points.Count) % points.Count]
            : i < 0 ? 2f * points[0] - points[1]
            : i >= points.Count ? 2f * points[^1] - points[^2]
            : points[i];
        var (a, b, c, d) = (Point(segment - 1), Point(segment), Point(segment + 1), Point(segment + 2));
        return 0.5f * (2f * b + (c - a) * t + (2f * a - 5f * b + 4f * c - d) * t * t + (3f * b - a - 3f * c + d) * t * t * t);
    }
}
