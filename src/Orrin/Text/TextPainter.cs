using System.Numerics;

namespace Orrin;

/// <summary>How a text looks, apart from its layout. Widths are in the owner's own units.</summary>
internal readonly record struct TextLook(Color Outline, float OutlineWidth, Color Shadow, Vector2 ShadowOffset, float ShadowBlur);

/// <summary>How one character is moved from its laid-out position, for waves, curved texts and the like.</summary>
public struct CharacterPose
{
    public Vector2 Offset;

    /// <summary>In degrees, around the middle of the character on the baseline.</summary>
    public float Angle;
    public float Scale;

    /// <summary>Multiplied with the character's own colour.</summary>
    public Color Color;

    internal static readonly CharacterPose None = new() { Scale = 1f, Color = Color.White };
}

/// <summary>Draws a laid-out text from glyphs of exactly the size needed on screen. Text at rest is aligned to whole pixels;
/// moving or rotating text glides.</summary>
internal sealed class TextPainter
{
    private const int StepsToRest = 3;

    /// <summary>Moving or growing texts use glyphs of only a few sizes, scaled down a little, to avoid redrawing them all the
    /// time.</summary>
    private const int SizeStepInMotion = 8;

    private struct Quad
    {
        public int Character;
        public GlyphLayer Layer;
        public GlyphImage Image;
        public Vector2 Min, Max;
    }

    private Quad[] _quads = [];
    private int _count;
    private (int Layout, int Atlas, float Density, Vector2 Origin, TextLook Look) _built = (-1, 0, 0f, default, default);
    private Vector2 _lastOrigin;
    private float _lastDensity;
    private int _stepsAtRest;

    /// <summary>`corner` is the upper left of the text's box; `poses` is empty or has one entry for each character.</summary>
    public void Paint(Painter painter, TextLayout layout, Vector2 corner, in TextLook look, ReadOnlySpan<CharacterPose> poses)
    {
        var (density, origin) = (painter.PixelsPerUnit, painter.ToScreen(corner));
        if (layout.Count == 0 || density <= 0f)
            return;
        _stepsAtRest = Vector2.DistanceSquared(origin, _lastOrigin) < 1e-4f && MathF.Abs(density - _lastDensity) < 1e-5f ? _stepsAtRest + 1 : 0;
        (_lastOrigin, _lastDensity) = (origin, density);
        var snaps = painter.IsUpright && _stepsAtRest >= StepsToRest;
        var isSame = _built.Layout == layout.Version && _built.Atlas == GlyphAtlas.Version && _built.Look == look;
        if (!isSame || (snaps ? _built.Density != density || _built.Origin != origin : density / _built.Density is > 1.4f or < 0.6f))
            Build(layout, look, density, snaps ? origin : null);
        for (var i = 0; i < _count; i++)
        {
            ref var q = ref _quads[i];
            ref var c = ref layout.Characters[q.Character];
            var pose = poses.IsEmpty ? CharacterPose.None : poses[q.Character];
            var color = q.Layer switch
            {
                GlyphLayer.Shadow => painter.PackAlone(look.Shadow, pose.Color.A),
                GlyphLayer.Outline => painter.PackAlone(look.Outline, pose.Color.A),
                _ => c.Color is { } own ? painter.PackAlone(own * pose.Color, 1f) : painter.PackTinted(pose.Color),
            };
            if (poses.IsEmpty || pose.Offset == Vector2.Zero && pose.Angle == 0f && pose.Scale == 1f)
                painter.Glyph(q.Image, corner + q.Min, corner + q.Max, color);
            else
                painter.TurnedGlyph(q.Image, corner + q.Min, corner + q.Max, color, corner + c.Position + new Vector2(c.Advance / 2f, 0f), pose);
        }
    }

    private void Build(TextLayout layout, in TextLook look, float density, Vector2? origin)
    {
        _built = (layout.Version, GlyphAtlas.Version, density, origin ?? new Vector2(float.NaN), look);
        _count = 0;
        if (look.Shadow.A > 0f)
            Add(layout, GlyphLayer.Shadow, look.ShadowBlur, look.ShadowOffset, density, origin);
        if (look.Outline.A > 0f && look.OutlineWidth > 0f)
            Add(layout, GlyphLayer.Outline, look.OutlineWidth, Vector2.Zero, density, origin);
        Add(layout, GlyphLayer.Fill, 0f, Vector2.Zero, density, origin);
    }

    private void Add(TextLayout layout, GlyphLayer layer, float rim, Vector2 offset, float density, Vector2? origin)
    {
        for (var i = 0; i < layout.Count; i++)
        {
            ref var c = ref layout.Characters[i];
            if (!c.IsVisible || c.Face == null)
                continue;
            var size = c.Size * layout.Scale * density;
            var pixels = Math.Clamp((int)MathF.Round(size), 4, 400);
            if (origin == null)
                pixels = (pixels + SizeStepInMotion - 1) / SizeStepInMotion * SizeStepInMotion;
            var (phase, pen, unit) = (0, (c.Position + offset) * density, size / pixels);
            if (origin is { } o)
            {
                var at = o + pen;
                var whole = new Vector2(MathF.Floor(at.X), MathF.Round(at.Y));
                if (pixels < 48)
                    phase = (int)((at.X - whole.X) * GlyphAtlas.Phases);
                else
                    whole.X = MathF.Round(at.X);
                (pen, unit) = (whole - o, 1f);
            }
            var image = GlyphAtlas.Get(c.Face, new GlyphKey(c.Face.Id, c.Glyph, (ushort)pixels, (byte)phase, layer,
                (byte)Math.Clamp(MathF.Round(rim * density * 4f / unit), layer == GlyphLayer.Fill ? 0f : 1f, 255f)));
            if (image.Page == null)
                continue;
            if (_count == _quads.Length)
                Array.Resize(ref _quads, Math.Max(16, _count * 2));
            _quads[_count++] = new Quad
            {
                Character = i, Layer = layer, Image = image,
                Min = (pen + image.Min * unit) / density, Max = (pen + image.Max * unit) / density,
            };
        }
    }
}
