using System.Numerics;

namespace Orrin;

/// <summary>Turns shapes into the four corners that the device needs.</summary>
public sealed partial class Painter
{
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

    /// <summary>A picture centred on `middle` and rotated by an angle in radians.</summary>
    internal void Turned(Texture texture, in Vector4 part, Vector2 middle, Vector2 half, float angle, in Color color)
    {
        var (sin, cos) = MathF.SinCos(angle);
        var (x, y) = (new Vector2(cos, sin) * half.X, new Vector2(-sin, cos) * half.Y);
        Turned(texture, ToWorld(middle - x - y), ToWorld(middle + x - y), ToWorld(middle + x + y), ToWorld(middle - x + y), part,
            Pack(_tint * color));
    }

    /// <summary>Any four corners, in order around the quad, each with its own colour. Without a texture only the colours are
    /// drawn.</summary>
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
            if (_material!.TextureOffset != Vector2.Zero)
                _part = uv;
        }
        if (_window != NoClip && !Clipping.Cut(_window, ref uv, ref min, ref max))
            return;
        var (a, c) = (ToWorld(min), ToWorld(max));
        if (_isUpright)
        {
            if (!Clipping.Cut(_clip, ref uv, ref a, ref c))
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
            Cut(texture, new Vector4(a, uv.X, uv.Y), new Vector4(b, uv.Z, uv.Y), new Vector4(c, uv.Z, uv.W),
                new Vector4(d, uv.X, uv.W), color);
            return;
        }
        var (min, max) = (Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d)), Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d)));
        var q = Next(texture, new Vector4(min, max.X, max.Y));
        Set(ref q[0], texture, a, new Vector2(uv.X, uv.Y), color);
        Set(ref q[1], texture, b, new Vector2(uv.Z, uv.Y), color);
        Set(ref q[2], texture, c, new Vector2(uv.Z, uv.W), color);
        Set(ref q[3], texture, d, new Vector2(uv.X, uv.W), color);
    }

    /// <summary>Draws what remains of a rotated quad after clipping, as a fan.</summary>
    private void Cut(Texture? texture, in Vector4 a, in Vector4 b, in Vector4 c, in Vector4 d, uint color)
    {
        Span<Vector4> points = [a, b, c, d, default, default, default, default];
        var count = Clipping.Cut(_clip, points, 4);
        for (var i = 1; i + 1 < count; i += 2)
        {
            var v = Next(texture, _clip);
            ReadOnlySpan<int> corners = [0, i, i + 1, Math.Min(i + 2, count - 1)];
            for (var k = 0; k < 4; k++)
            {
                var p = points[corners[k]];
                Set(ref v[k], texture, new Vector2(p.X, p.Y), new Vector2(p.Z, p.W), color);
            }
        }
    }

    private Span<Vertex> Next(Texture? texture, in Vector4 box)
    {
        if (_to.IsFull)
            _flush();
        return _to.Add(texture, _material, _isMasked, _bounds, _part, box);
    }

    private static Vector4 BoxOf(Vector2 a, Vector2 b) => new(Vector2.Min(a, b), MathF.Max(a.X, b.X), MathF.Max(a.Y, b.Y));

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
