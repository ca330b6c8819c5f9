namespace Vellaro.Match3.Tools;

/// <summary>A ring of figures that circle on a flat ellipse, large in front and small behind, until they burst apart.</summary>
public class CircleManager : Component
{
    private const float BurstDistance = 0.65f;

    private readonly Vector3[] _points = [new(0f, -1f, 0f), new(2f, 0f, 0f), new(0f, 1f, 0f), new(-2f, 0f, 0f)];
    private readonly float[] _scales = [1.2f, 0.9f, 0.6f, 0.9f];

    public List<CircleView> Circles = [];
    public float EachExpandDuration = 0.25f;

    public int PointCount => _points.Length;

    public void SetPos(Vector3 pos) => Transform.Position = pos;

    /// <summary>`duration` is the time for one round.</summary>
    public void StartRotating(float duration)
    {
        for (var i = 0; i < Circles.Count; i++)
            if (Circles[i].Alive())
            {
                Circles[i].Object.SetActive(true);
                Circles[i].SetPoints(_points, _scales, i, duration);
            }
    }

    /// <summary>Returns how long the burst takes. The callback runs once, even if nothing is left to burst.</summary>
    public float StopRotating(Action? onComplete = null)
    {
        foreach (var circle in Circles.Where(c => c.Alive()))
        {
            circle.StopRotating();
            var outward = circle.Transform.Position - Transform.Position;
            if (outward != Vector3.Zero)
                circle.Transform.MoveTo(circle.Transform.Position + Vector3.Normalize(outward) * BurstDistance, EachExpandDuration);
        }
        if (onComplete != null)
            Tween.After(EachExpandDuration, onComplete).BindTo(this);
        return EachExpandDuration;
    }

    protected override void OnCreated() => Circles = Object.GetComponentsInChildren<CircleView>(true);
}

/// <summary>One figure of a ring.</summary>
public class CircleView : Component
{
    private Tween? _round;

    /// <summary>Moves from the point `startIndex` through all the others, over and over.</summary>
    public void SetPoints(IReadOnlyList<Vector3> points, IReadOnlyList<float> scales, int startIndex, float duration)
    {
        StopRotating();
        var count = points.Count;
        var path = new SmoothPath([.. Enumerable.Range(startIndex, count).Select(i => points[i % count])], true);
        _round = Tween.Run(duration, at =>
        {
            Transform.LocalPosition = path.At(at);
            var (point, part) = ((int)(at * count), at * count % 1f);
            var (from, to) = (scales[(startIndex + point) % count], scales[(startIndex + point + 1) % count]);
            var scale = from + (to - from) * part;
            Transform.LocalScale = new Vector3(scale, scale, 1f);
        }).SetEase(Ease.Linear).SetLoops(-1).SetTarget(this).BindTo(this);
        Transform.LocalPosition = path.At(0f);
        Transform.LocalScale = new Vector3(scales[startIndex % count], scales[startIndex % count], 1f);
    }

    public void StopRotating() => _round?.Kill();

    protected override void OnDestroyed() => StopRotating();
}

/// <summary>Sorts from left to right.</summary>
public class CircleComparer : IComparer<CircleView>
{
    public int Compare(CircleView? left, CircleView? right) =>
        (left?.Transform.Position.X ?? 0f).CompareTo(right?.Transform.Position.X ?? 0f);
}
