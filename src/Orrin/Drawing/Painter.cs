using System.Numerics;

namespace Orrin;

/// <summary>Collects what renderers and graphics draw in their own units and turns it into batches of quads. Colours given here are
/// multiplied with the drawer's own colour.</summary>
public sealed partial class Painter
{
    internal readonly QuadBuffer Quads = new();

    /// <summary>Masks, drawn first into a texture of their own.</summary>
    internal readonly QuadBuffer Shapes = new();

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

    /// <summary>`viewMin` is the world position of the picture's lower left corner, `density` the number of pixels per world
    /// unit.</summary>
    internal void Start(Action flush, Vector2 viewMin, float density)
    {
        (_flush, _viewMin, _density) = (flush, viewMin, density);
        Quads.Clear();
        Shapes.Clear();
        SetClip(NoClip);
        SetZoom(1f, Vector2.Zero);
    }

    /// <summary>Transforms everything that follows, only visually: world positions are scaled, then shifted.</summary>
    internal void SetZoom(float scale, Vector2 shift) => (_scale, _shift) = (scale, shift);

    /// <summary>Left, bottom, right and top in the world.</summary>
    internal void SetClip(in Vector4 clip) => _clip = clip;

    /// <summary>Clips the shapes that follow to a rectangle in the drawer's own units.</summary>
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

    /// <summary>Sets another origin and scale for what follows, such as the world's own.</summary>
    internal void Place(in Matrix4x4 m)
    {
        _x = new Vector2(m.M11, m.M12) * _scale;
        _y = new Vector2(m.M21, m.M22) * _scale;
        _origin = new Vector2(m.M41, m.M42) * _scale + _shift;
        _isUpright = MathF.Abs(m.M12) < 1e-6f && MathF.Abs(m.M21) < 1e-6f;
    }

    /// <summary>For shaders that depend on the position: the bounds of everything being drawn, in the drawer's own units.</summary>
    public void SetBounds(Vector2 min, Vector2 size) => _bounds = new Vector4(min.X, min.Y, size.X, size.Y);

    public void Box(Vector2 min, Vector2 max) => Box(null, Vector4.Zero, min, max, _color);

    public void Box(Vector2 min, Vector2 max, Color color) => Box(null, Vector4.Zero, min, max, Pack(_tint * color));

    public void Sprite(Sprite sprite, Vector2 min, Vector2 max) => Box(sprite.Texture, PartOf(sprite), min, max, _color);

    public void Sprite(Sprite sprite, Vector2 min, Vector2 max, Color color) =>
        Box(sprite.Texture, PartOf(sprite), min, max, Pack(_tint * color));

    /// <summary>`part` is left, bottom, right and top, as fractions of the texture from its upper left.</summary>
    public void Picture(Texture texture, in Vector4 part, Vector2 min, Vector2 max) => Box(texture, part, min, max, _color);

    /// <summary>The border keeps its width; `unit` is the length of a world unit in the drawer's own units.</summary>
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
        // Where borders meet, rounding may leave a sliver between them that would show as a seam.
        var sliver = Vector2.Abs(size) * 1e-4f;
        for (var y = 0; y < 3; y++)
            for (var x = 0; x < 3; x++)
                if (MathF.Abs(xs[x + 1] - xs[x]) > sliver.X && MathF.Abs(ys[y + 1] - ys[y]) > sliver.Y)
                    Box(sprite.Texture, new Vector4(us[x], vs[y], us[x + 1], vs[y + 1]), new Vector2(xs[x], ys[y]),
                        new Vector2(xs[x + 1], ys[y + 1]), _color);
    }

    /// <summary>Repeats the sprite at its own size, starting at the lower left.</summary>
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

    /// <summary>Screen pixels for one of the drawer's own units.</summary>
    internal float PixelsPerUnit => _x.Length() * _density;
    internal bool IsUpright => _isUpright;
    internal Vector2 ToScreen(Vector2 own) => (ToWorld(own) - _viewMin) * _density;

    /// <summary>For a colour that ignores the drawer's own colour but fades with it.</summary>
    internal uint PackAlone(in Color color, float alpha) => Pack(color with { A = color.A * alpha * _tint.A });
    internal uint PackTinted(in Color color) => color == Color.White ? _color : Pack(_tint * color);
}

/// <summary>A corner of a free quad: its position in the drawer's own units, and in the texture as fractions from the upper left.</summary>
public readonly record struct Corner(Vector2 Position, Vector2 Uv, Color Color)
{
    public Corner(Vector2 position, Color color) : this(position, Vector2.Zero, color) { }
}
