using System.Numerics;

namespace Orrin;

/// Takes what renderers and graphics draw, in their own units, and turns it into batches of quads. Colours given here are
/// multiplied with the colour of the one that draws.
public sealed class Painter
{
    internal readonly QuadBuffer Quads = new();

    /// Masks, drawn beforehand into a picture of their own.
    internal readonly QuadBuffer Shapes = new();

    private readonly Vector4[] _cut = new Vector4[16];
    private QuadBuffer _to;
    private Action _flush = () => { };

    private Vector2 _x, _y, _origin;
    private bool _isUpright;
    private Color _tint;
    private uint _color, _extra;
    private bool _isAdditive, _isMasked, _isTracked;
    private Material? _material;
    private Texture? _ownTexture;
    private Vector2 _viewMin;
    private float _density = 1f;
    private float _scale = 1f;
    private Vector2 _shift;
    private Vector4 _bounds, _part;
    private Vector4 _clip = NoClip;
    private Vector4 _window = NoClip;

    internal Painter() => _to = Quads;

    internal static Vector4 Whole => new(0f, 1f, 1f, 0f);
    internal static Vector4 NoClip => new(-1e9f, -1e9f, 1e9f, 1e9f);

    /// `viewMin` is the world's place at the lower left of the picture, `density` the pixels of a world unit.
    internal void Start(Action flush, Vector2 viewMin, float density)
    {
        (_flush, _viewMin, _density) = (flush, viewMin, density);
        Quads.Clear();
        Shapes.Clear();
        SetClip(NoClip);
        SetZoom(1f, Vector2.Zero);
    }

    /// Moves all that follows, for looks only: world places are multiplied and then shifted.
    internal void SetZoom(float scale, Vector2 shift) => (_scale, _shift) = (scale, shift);

    /// Left, bottom, right and top in the world.
    internal void SetClip(in Vector4 clip) => _clip = clip;

    /// Cuts what is drawn next to a part of itself, in its own units.
    internal void SetWindow(in Vector4 window) => _window = window;

    internal void Begin(in Matrix4x4 place, Color tint, Material? material, Blend blend, uint masks = 0, bool outside = false)
    {
        _to = Quads;
        Place(place);
        _window = NoClip;
        _isAdditive = blend == Blend.Additive;
        _isMasked = masks != 0;
        _tint = tint;
        _color = Pack(tint);
        var saturation = material?.Saturation ?? 1f;
        _extra = (uint)(Math.Clamp(saturation, 0f, 1f) * 255f + 0.5f) | masks << 8 | (outside ? 0xff0000u : 0u);
        _material = material == null || material.Shader == Material.Standard && material.TextureOffset == Vector2.Zero ? null : material;
        _isTracked = _material != null;
        _ownTexture = material?.MainTexture;
        _bounds = _part = Vector4.Zero;
    }

    internal void BeginShape(in Matrix4x4 place, int channel)
    {
        Begin(place, Color.White, null, Blend.Normal);
        _to = Shapes;
        _color = 0xffu << channel * 8;
    }

    /// Another origin and scale for what follows: the world's own, say.
    internal void Place(in Matrix4x4 m)
    {
        _x = new Vector2(m.M11, m.M12) * _scale;
        _y = new Vector2(m.M21, m.M22) * _scale;
        _origin = new Vector2(m.M41, m.M42) * _scale + _shift;
        _isUpright = MathF.Abs(m.M12) < 1e-6f && MathF.Abs(m.M21) < 1e-6f;
    }

    /// For shaders that know where they are: the whole of what is drawn, in its own units.
    public void SetBounds(Vector2 min, Vector2 size) => _bounds = new Vector4(min.X, min.Y, size.X, size.Y);

    public void Box(Vector2 min, Vector2 max) => Box(null, Vector4.Zero, min, max, _color);

    public void Box(Vector2 min, Vector2 max, Color color) => Box(null, Vector4.Zero, min, max, Pack(_tint * color));

    public void Sprite(Sprite sprite, Vector2 min, Vector2 max) => Box(sprite.Texture, PartOf(sprite), min, max, _color);

    public void Sprite(Sprite sprite, Vector2 min, Vector2 max, Color color) =>
        Box(sprite.Texture, PartOf(sprite), min, max, Pack(_tint * color));

    /// `part` as left, bottom, right and top, fractions of the texture from its upper left.
    public void Picture(Texture texture, in Vector4 part, Vector2 min, Vector2 max) => Box(texture, part, min, max, _color);

    /// The border keeps its width; `unit` is the length of a world unit in the drawer's own units.
    public void Sliced(Sprite sprite, Vector2 min, Vector2 max, float unit)
    {
        var border = sprite.Border;
        if (border == default)
        {
            Sprite(sprite, min, max);
            return;
        }
        var (size, scale) = (max - min, unit / sprite.PixelsPerUnit);
        var fit = MathF.Min(1f, MathF.Min(
            MathF.Abs(size.X) / MathF.Max(1e-6f, (border.Left + border.Right) * scale),
            MathF.Abs(size.Y) / MathF.Max(1e-6f, (border.Bottom + border.Top) * scale)));
        scale *= fit;
        var (sx, sy) = (size.X < 0f ? -scale : scale, size.Y < 0f ? -scale : scale);
        var part = PartOf(sprite);
        var (tw, th) = (1f / sprite.Texture.Width, 1f / sprite.Texture.Height);
        ReadOnlySpan<float> xs = [min.X, min.X + border.Left * sx, max.X - border.Right * sx, max.X];
        ReadOnlySpan<float> ys = [min.Y, min.Y + border.Bottom * sy, max.Y - border.Top * sy, max.Y];
        ReadOnlySpan<float> us = [part.X, part.X + border.Left * tw, part.Z - border.Right * tw, part.Z];
        ReadOnlySpan<float> vs = [part.Y, part.Y - border.Bottom * th, part.W + border.Top * th, part.W];
        if (_isTracked && _bounds == Vector4.Zero)
            SetBounds(min, size);
        for (var y = 0; y < 3; y++)
            for (var x = 0; x < 3; x++)
                if (xs[x] != xs[x + 1] && ys[y] != ys[y + 1])
                    Box(sprite.Texture, new Vector4(us[x], vs[y], us[x + 1], vs[y + 1]), new Vector2(xs[x], ys[y]),
                        new Vector2(xs[x + 1], ys[y + 1]), _color);
    }

    /// Repeated at its own size from the lower left.
    public void Tiled(Sprite sprite, Vector2 min, Vector2 max, float unit)
    {
        var tile = sprite.Size * unit;
        if (tile.X <= 0f || tile.Y <= 0f)
            return;
        var part = PartOf(sprite);
        var (size, step) = (Vector2.Abs(max - min), new Vector2(MathF.Sign(max.X - min.X), MathF.Sign(max.Y - min.Y)));
        for (var y = 0f; y < size.Y - 1e-4f; y += tile.Y)
            for (var x = 0f; x < size.X - 1e-4f; x += tile.X)
            {
                var at = new Vector2(x, y);
                var piece = Vector2.Min(tile, size - at);
                var uv = part with
                {
                    Z = part.X + (part.Z - part.X) * piece.X / tile.X,
                    W = part.Y + (part.W - part.Y) * piece.Y / tile.Y,
                };
                Box(sprite.Texture, uv, min + at * step, min + (at + piece) * step, _color);
            }
    }

    /// Pixels of the screen for one of the drawer's own units, and where a place lies on it.
    internal float PixelsPerUnit => _x.Length() * _density;
    internal bool IsUpright => _isUpright;
    internal Vector2 ToScreen(Vector2 own) => (ToWorld(own) - _viewMin) * _density;

    /// A colour that is not multiplied with the drawer's, but fades with it.
    internal uint PackAlone(in Color color, float alpha) => Pack(color with { A = color.A * alpha * _tint.A });
    internal uint PackTinted(in Color color) => color == Color.White ? _color : Pack(_tint * color);

    internal void Glyph(in GlyphImage image, Vector2 min, Vector2 max, uint color) => Box(image.Page, image.Part, min, max, color);

    internal void TurnedGlyph(in GlyphImage image, Vector2 min, Vector2 max, uint color, Vector2 pivot, in CharacterPose pose)
    {
        var (sin, cos) = MathF.SinCos(pose.Angle * MathF.PI / 180f);
        var (scale, at) = (pose.Scale, pivot + pose.Offset);
        Vector2 Turn(float x, float y)
        {
            var d = (new Vector2(x, y) - pivot) * scale;
            return ToWorld(at + new Vector2(d.X * cos - d.Y * sin, d.X * sin + d.Y * cos));
        }
        Turned(image.Page, Turn(min.X, min.Y), Turn(max.X, min.Y), Turn(max.X, max.Y), Turn(min.X, max.Y), image.Part, color);
    }

    /// A picture about its middle, turned by an angle in radians.
    internal void Turned(Texture texture, in Vector4 part, Vector2 middle, Vector2 half, float angle, in Color color)
    {
        var (sin, cos) = MathF.SinCos(angle);
        var (x, y) = (new Vector2(cos, sin) * half.X, new Vector2(-sin, cos) * half.Y);
        Turned(texture, ToWorld(middle - x - y), ToWorld(middle + x - y), ToWorld(middle + x + y), ToWorld(middle - x + y), part, Pack(_tint * color));
    }

    /// Any four corners, in order around the quad, each with its own colour. Without a texture: plain colours.
    public void Quad(Texture? texture, in Corner a, in Corner b, in Corner c, in Corner d)
    {
        var (pa, pb, pc, pd) = (ToWorld(a.Position), ToWorld(b.Position), ToWorld(c.Position), ToWorld(d.Position));
        var min = Vector2.Min(Vector2.Min(pa, pb), Vector2.Min(pc, pd));
        var max = Vector2.Max(Vector2.Max(pa, pb), Vector2.Max(pc, pd));
        if (min.X >= _clip.Z || max.X <= _clip.X || min.Y >= _clip.W || max.Y <= _clip.Y)
            return;
        var colors = (a.Color == Color.White && b.Color == Color.White && c.Color == Color.White && d.Color == Color.White)
            ? (_color, _color, _color, _color)
            : (Pack(_tint * a.Color), Pack(_tint * b.Color), Pack(_tint * c.Color), Pack(_tint * d.Color));
        if (min.X < _clip.X || max.X > _clip.Z || min.Y < _clip.Y || max.Y > _clip.W)
        {
            Cut(texture, new Vector4(pa, a.Uv.X, a.Uv.Y), new Vector4(pb, b.Uv.X, b.Uv.Y), new Vector4(pc, c.Uv.X, c.Uv.Y),
                new Vector4(pd, d.Uv.X, d.Uv.Y), colors.Item1);
            return;
        }
        var v = Next(texture, new Vector4(min, max.X, max.Y));
        Set(ref v[0], texture, pa, a.Uv, colors.Item1);
        Set(ref v[1], texture, pb, b.Uv, colors.Item2);
        Set(ref v[2], texture, pc, c.Uv, colors.Item3);
        Set(ref v[3], texture, pd, d.Uv, colors.Item4);
    }

    private void Box(Texture? texture, Vector4 uv, Vector2 min, Vector2 max, uint color)
    {
        if (texture == null && _ownTexture != null)
            (texture, uv) = (_ownTexture, Whole);
        if (_isTracked)
        {
            if (_bounds == Vector4.Zero)
                SetBounds(min, max - min);
            _part = uv;
        }
        if (_window != NoClip && !Narrow(_window, ref uv, ref min, ref max))
            return;
        var (a, c) = (ToWorld(min), ToWorld(max));
        if (_isUpright)
        {
            if (!Narrow(_clip, ref uv, ref a, ref c))
                return;
            var v = Next(texture, BoxOf(a, c));
            Set(ref v[0], texture, a, new Vector2(uv.X, uv.Y), color);
            Set(ref v[1], texture, new Vector2(c.X, a.Y), new Vector2(uv.Z, uv.Y), color);
            Set(ref v[2], texture, c, new Vector2(uv.Z, uv.W), color);
            Set(ref v[3], texture, new Vector2(a.X, c.Y), new Vector2(uv.X, uv.W), color);
            return;
        }
        Turned(texture, a, ToWorld(new Vector2(max.X, min.Y)), c, ToWorld(new Vector2(min.X, max.Y)), uv, color);
    }

    private void Turned(Texture? texture, Vector2 a, Vector2 b, Vector2 c, Vector2 d, in Vector4 uv, uint color)
    {
        if (_clip != NoClip)
        {
            Cut(texture, new Vector4(a, uv.X, uv.Y), new Vector4(b, uv.Z, uv.Y), new Vector4(c, uv.Z, uv.W), new Vector4(d, uv.X, uv.W), color);
            return;
        }
        var q = Next(texture, BoxOf(Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d)), Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d))));
        Set(ref q[0], texture, a, new Vector2(uv.X, uv.Y), color);
        Set(ref q[1], texture, b, new Vector2(uv.Z, uv.Y), color);
        Set(ref q[2], texture, c, new Vector2(uv.Z, uv.W), color);
        Set(ref q[3], texture, d, new Vector2(uv.X, uv.W), color);
    }

    /// Cuts an upright box, which may be mirrored, and its part of the picture alike. False when nothing is left.
    private static bool Narrow(in Vector4 clip, ref Vector4 uv, ref Vector2 min, ref Vector2 max)
    {
        if (MathF.Min(min.X, max.X) >= clip.X && MathF.Max(min.X, max.X) <= clip.Z
            && MathF.Min(min.Y, max.Y) >= clip.Y && MathF.Max(min.Y, max.Y) <= clip.W)
            return min.X != max.X && min.Y != max.Y;
        var (a, b) = (min, max);
        min = new Vector2(Math.Clamp(a.X, clip.X, clip.Z), Math.Clamp(a.Y, clip.Y, clip.W));
        max = new Vector2(Math.Clamp(b.X, clip.X, clip.Z), Math.Clamp(b.Y, clip.Y, clip.W));
        if (min.X == max.X || min.Y == max.Y)
            return false;
        var (from, to, size) = (min - a, max - a, b - a);
        var (u, v) = (uv.Z - uv.X, uv.W - uv.Y);
        uv = new Vector4(uv.X + u * from.X / size.X, uv.Y + v * from.Y / size.Y, uv.X + u * to.X / size.X, uv.Y + v * to.Y / size.Y);
        return true;
    }

    /// Cuts a turned quad at the clip's four sides and draws what is left as a fan.
    private void Cut(Texture? texture, Vector4 a, Vector4 b, Vector4 c, Vector4 d, uint color)
    {
        var from = _cut.AsSpan(0, 8);
        var to = _cut.AsSpan(8, 8);
        (from[0], from[1], from[2], from[3]) = (a, b, c, d);
        var count = 4;
        for (var side = 0; side < 4; side++)
        {
            var kept = 0;
            for (var i = 0; i < count; i++)
            {
                var (p, q) = (from[i], from[(i + 1) % count]);
                var (dp, dq) = (Inside(p, side), Inside(q, side));
                if (dp >= 0f)
                    to[kept++] = p;
                if (dp >= 0f != dq >= 0f)
                    to[kept++] = Vector4.Lerp(p, q, dp / (dp - dq));
            }
            count = kept;
            var swap = from;
            from = to;
            to = swap;
        }
        for (var i = 1; i + 1 < count; i += 2)
        {
            var v = Next(texture, _clip);
            SetCut(ref v[0], texture, from[0], color);
            SetCut(ref v[1], texture, from[i], color);
            SetCut(ref v[2], texture, from[i + 1], color);
            SetCut(ref v[3], texture, from[Math.Min(i + 2, count - 1)], color);
        }
    }

    private float Inside(in Vector4 p, int side) => side switch
    {
        0 => p.X - _clip.X,
        1 => p.Y - _clip.Y,
        2 => _clip.Z - p.X,
        _ => _clip.W - p.Y,
    };

    private void SetCut(ref Vertex v, Texture? texture, in Vector4 p, uint color) =>
        Set(ref v, texture, new Vector2(p.X, p.Y), new Vector2(p.Z, p.W), color);

    private Span<Vertex> Next(Texture? texture, in Vector4 box)
    {
        if (_to.IsFull)
            _flush();
        return _to.Add(texture, _material, _isMasked, _bounds, _part, box);
    }

    private static Vector4 BoxOf(Vector2 a, Vector2 b) => new(MathF.Min(a.X, b.X), MathF.Min(a.Y, b.Y), MathF.Max(a.X, b.X), MathF.Max(a.Y, b.Y));

    private void Set(ref Vertex v, Texture? texture, Vector2 position, Vector2 uv, uint color)
    {
        v.Position = position;
        v.Uv = uv;
        v.Color = color;
        v.Extra = texture == null ? _extra | 0xff000000u : _extra;
        v.Local = _isTracked ? LocalOf(position) : default;
    }

    private Vector2 LocalOf(Vector2 world)
    {
        var (p, det) = (world - _origin, _x.X * _y.Y - _x.Y * _y.X);
        if (det == 0f)
            return Vector2.Zero;
        var own = new Vector2(p.X * _y.Y - p.Y * _y.X, p.Y * _x.X - p.X * _x.Y) / det;
        return (own - new Vector2(_bounds.X, _bounds.Y)) / new Vector2(_bounds.Z, _bounds.W);
    }

    private Vector2 ToWorld(Vector2 own) => _origin + _x * own.X + _y * own.Y;

    internal static Vector4 PartOf(Sprite sprite)
    {
        var (p, w, h) = (sprite.Pixels, 1f / sprite.Texture.Width, 1f / sprite.Texture.Height);
        return new Vector4(p.X * w, (p.Y + p.Height) * h, (p.X + p.Width) * w, p.Y * h);
    }

    private uint Pack(in Color color)
    {
        if (_to == Shapes)
            return _color;
        var a = Math.Clamp(color.A, 0f, 1f) * 255f;
        return Byte(color.R, a) | Byte(color.G, a) << 8 | Byte(color.B, a) << 16 | (_isAdditive ? 0u : (uint)(a + 0.5f) << 24);
    }

    private static uint Byte(float part, float alpha) => (uint)(Math.Clamp(part, 0f, 1f) * alpha + 0.5f);
}

/// A corner of a free quad: place in the drawer's own units, place in the texture as fractions from its upper left.
public readonly record struct Corner(Vector2 Position, Vector2 Uv, Color Color)
{
    public Corner(Vector2 position, Color color) : this(position, Vector2.Zero, color) { }
}
