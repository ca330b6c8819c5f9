using System.Numerics;

namespace Orrin;

/// <summary>A piece of a texture with a pivot and a scale: `PixelsPerUnit` pixels are one world unit.</summary>
public sealed class Sprite
{
    public Sprite(Texture texture, RectF pixels, Vector2 pivot, float pixelsPerUnit = 100f, string name = "", Borders border = default)
    {
        Texture = texture;
        Pixels = pixels;
        Pivot = pivot;
        PixelsPerUnit = pixelsPerUnit;
        Name = name;
        Border = border;
    }

    public Sprite(Texture texture) : this(texture, new RectF(0f, 0f, texture.Width, texture.Height), new Vector2(0.5f)) { }

    public string Name { get; }
    public Texture Texture { get; private set; }

    /// <summary>Origin at the upper left of the texture.</summary>
    public RectF Pixels { get; private set; }

    /// <summary>As fractions of the size, from the lower left.</summary>
    public Vector2 Pivot { get; private set; }
    public float PixelsPerUnit { get; private set; }

    /// <summary>Margins that keep their width when the sprite is drawn sliced.</summary>
    public Borders Border { get; private set; }

    public Vector2 Size => new Vector2(Pixels.Width, Pixels.Height) / PixelsPerUnit;

    /// <summary>For pictures that are redrawn while the program runs.</summary>
    internal void Replace(Sprite other) => (Texture, Pixels, Pivot, PixelsPerUnit, Border) =
        (other.Texture, other.Pixels, other.Pivot, other.PixelsPerUnit, other.Border);
}

public readonly record struct RectF(float X, float Y, float Width, float Height)
{
    public bool Contains(Vector2 p) => p.X >= X && p.X <= X + Width && p.Y >= Y && p.Y <= Y + Height;
}

public readonly record struct Borders(float Left, float Bottom, float Right, float Top);
