using System.Numerics;

namespace Orrin;

/// <summary>A ribbon that the object trails behind it and that fades after a while. Widths are in world units.</summary>
public sealed class Trail : Renderer
{
    private readonly struct Point(Vector2 place, long step)
    {
        public readonly Vector2 Place = place;
        public readonly long Step = step;
    }

    private const int MostPoints = 128;
    private readonly Point[] _points = new Point[MostPoints];
    private int _first, _count;

    [Field] public float Seconds = 0.4f;
    [Field] public float StartWidth = 0.3f;
    [Field] public float EndWidth;
    [Field] public Color StartColor = Color.White;
    [Field] public Color EndColor = Color.Clear;

    /// <summary>Stretched along the ribbon, with its left end at the object.</summary>
    [Field] public Sprite? Sprite;
    [Field] public float LeastDistance = 0.05f;

    public void Clear() => _count = 0;

    protected override void OnEnabled() => Clear();

    protected override void OnLateUpdate()
    {
        var life = Time.ToSteps(Seconds);
        while (_count > 0 && Time.GameStep - At(_count - 1).Step > life)
            _count--;
        var here = new Vector2(Transform.Position.X, Transform.Position.Y);
        if (_count > 0 && Vector2.Distance(At(0).Place, here) < LeastDistance)
            return;
        _first = (_first + MostPoints - 1) % MostPoints;
        _points[_first] = new Point(here, Time.GameStep);
        _count = Math.Min(_count + 1, MostPoints);
    }

    protected internal override void Paint(Painter painter)
    {
        if (_count < 1)
            return;
        painter.Place(Matrix4x4.Identity);
        var part = Sprite == null ? Painter.Whole : Painter.PartOf(Sprite);
        var (life, here) = (MathF.Max(1f, Time.ToSteps(Seconds)), new Vector2(Transform.Position.X, Transform.Position.Y));
        var (from, fromAge) = (here, 0f);
        var fromSide = Side(here, At(_count > 1 && At(0).Place == here ? 1 : 0).Place);
        for (var i = 0; i < _count; i++)
        {
            var to = At(i).Place;
            if (Vector2.DistanceSquared(from, to) < 1e-8f)
                continue;
            var age = Math.Clamp((Time.GameStep - At(i).Step) / life, 0f, 1f);
            var side = Side(from, i + 1 < _count ? At(i + 1).Place : to);
            var (a, b) = (fromSide * WidthAt(fromAge), side * WidthAt(age));
            var (ca, cb) = (Color.Lerp(StartColor, EndColor, fromAge), Color.Lerp(StartColor, EndColor, age));
            var (ua, ub) = (part.X + (part.Z - part.X) * fromAge, part.X + (part.Z - part.X) * age);
            painter.Quad(Sprite?.Texture ?? SoftBand.Firm,
                new Corner(from + a, new Vector2(ua, part.W), ca), new Corner(from - a, new Vector2(ua, part.Y), ca),
                new Corner(to - b, new Vector2(ub, part.Y), cb), new Corner(to + b, new Vector2(ub, part.W), cb));
            (from, fromAge, fromSide) = (to, age, side);
        }
    }

    private Point At(int i) => _points[(_first + i) % MostPoints];
    private float WidthAt(float age) => (StartWidth + (EndWidth - StartWidth) * age) / 2f;

    private static Vector2 Side(Vector2 from, Vector2 to)
    {
        var way = to - from;
        return way.LengthSquared() < 1e-10f ? Vector2.UnitY : Vector2.Normalize(new Vector2(-way.Y, way.X));
    }
}
