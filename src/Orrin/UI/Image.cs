using System.Numerics;

namespace Orrin;

public enum ImageKind
{
    Simple,
    Sliced,
    Tiled,
    Filled,
}

public enum FillDirection
{
    Right,
    Left,
    Up,
    Down,

    /// <summary>Around the middle, starting at the top.</summary>
    Clockwise,
}

/// <summary>A sprite, or a plain box if only a colour is set. With neither, it is still waiting for its sprite and shows nothing.</summary>
public class Image : Graphic
{
    private static readonly Vector2[] Rim = [new(0.5f, 1f), new(1f, 1f), new(1f, 0f), new(0f, 0f), new(0f, 1f), new(0.5f, 1f)];

    [Field] public Sprite? Sprite;
    [Field] public ImageKind Kind;
    [Field] public FillDirection FillDirection;

    /// <summary>How much of the image is shown, whatever its kind.</summary>
    [Field] public float FillAmount = 1f;
    [Field] public bool KeepsAspect;

    /// <summary>Also keeps the aspect ratio, but leaves no gaps: the picture may extend beyond the rectangle. For backgrounds.</summary>
    [Field] public bool Covers;

    /// <summary>Shown instead of `Sprite` while set.</summary>
    public Sprite? OverrideSprite { get; set; }

    private Sprite? Shown => OverrideSprite ?? Sprite;

    /// <summary>One interface unit per pixel at 100 pixels per unit.</summary>
    public void SetNativeSize()
    {
        if (Shown is { } sprite && Rect is { } rect)
            rect.Size = sprite.Size * 100f;
    }

    protected internal override void Paint(Painter painter)
    {
        if (FillAmount <= 0f || Rect is not { } rect || Shown == null && Color == Color.White)
            return;
        var (sprite, min, max) = (Shown, rect.Min, rect.Max);
        if ((KeepsAspect || Covers) && sprite != null && Kind != ImageKind.Sliced)
            (min, max) = Fit(sprite.Size, min, max, Covers);
        if (FillAmount < 1f && FillDirection == FillDirection.Clockwise)
        {
            PaintSector(painter, sprite, min, max);
            return;
        }
        if (FillAmount < 1f)
            painter.SetWindow(FillWindow(min, max));
        if (sprite == null)
            painter.Box(min, max);
        else if (Kind == ImageKind.Sliced)
            painter.Sliced(sprite, min, max, 100f);
        else if (Kind == ImageKind.Tiled)
            painter.Tiled(sprite, min, max, 100f);
        else
            painter.Sprite(sprite, min, max);
    }

    internal static (Vector2 Min, Vector2 Max) Fit(Vector2 picture, Vector2 min, Vector2 max, bool covers = false)
    {
        var size = max - min;
        if (picture.X <= 0f || picture.Y <= 0f)
            return (min, max);
        var (across, up) = (size.X / picture.X, size.Y / picture.Y);
        var fitted = picture * (covers ? MathF.Max(across, up) : MathF.Min(across, up));
        var center = (min + max) / 2f;
        return (center - fitted / 2f, center + fitted / 2f);
    }

    private Vector4 FillWindow(Vector2 min, Vector2 max)
    {
        var size = (max - min) * FillAmount;
        return FillDirection switch
        {
            FillDirection.Right => new Vector4(min.X, min.Y, min.X + size.X, max.Y),
            FillDirection.Left => new Vector4(max.X - size.X, min.Y, max.X, max.Y),
            FillDirection.Up => new Vector4(min.X, min.Y, max.X, min.Y + size.Y),
            _ => new Vector4(min.X, max.Y - size.Y, max.X, max.Y),
        };
    }

    /// <summary>Draws a fan around the middle, with one triangle for each part of the rim that is reached.</summary>
    private void PaintSector(Painter painter, Sprite? sprite, Vector2 min, Vector2 max)
    {
        var part = sprite == null ? Vector4.Zero : Painter.PartOf(sprite);
        var (sin, cos) = MathF.SinCos(FillAmount * MathF.Tau);
        var end = new Vector2(sin, cos);
        end = new Vector2(0.5f) + end * (0.5f / MathF.Max(MathF.Abs(end.X), MathF.Abs(end.Y)));
        var last = (int)(FillAmount * 4f + 0.5f);
        Corner At(Vector2 f) => new(min + (max - min) * f,
            new Vector2(part.X + (part.Z - part.X) * f.X, part.Y + (part.W - part.Y) * f.Y), Color.White);
        for (var i = 0; i <= last; i++)
        {
            var to = i == last ? end : Rim[i + 1];
            painter.Quad(sprite?.Texture, At(new Vector2(0.5f)), At(Rim[i]), At(to), At(to));
        }
    }
}

/// <summary>Draws a whole texture, such as a downloaded picture or a video.</summary>
public class RawImage : Graphic
{
    [Field] public Texture? Texture;

    /// <summary>As fractions of the texture, from its upper left.</summary>
    [Field] public RectF Part = new(0f, 0f, 1f, 1f);

    public void SetNativeSize()
    {
        if (Texture is { } texture && Rect is { } rect)
            rect.Size = new Vector2(texture.Width * Part.Width, texture.Height * Part.Height);
    }

    protected internal override void Paint(Painter painter)
    {
        if (Rect is not { } rect)
            return;
        if (Texture is { IsDisposed: false } texture)
            painter.Picture(texture, new Vector4(Part.X, Part.Y + Part.Height, Part.X + Part.Width, Part.Y), rect.Min, rect.Max);
        else
            painter.Box(rect.Min, rect.Max);
    }
}
