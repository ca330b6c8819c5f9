/*
 * Tints and widens the particles, sprites and trails listed in its fields. ChangeColor writes one
 * colour to all three lists, while ChangeScaleX reaches only particles and sprites and leaves
 * trails alone.
 */
namespace Vellaro.Match3.Tools;

/// <summary>Recolours and stretches an effect as a whole.</summary>
public class FXColorView : Component
{
    private const float PixelsPerUnit = 100f;

    [Field] private Particles[] _particles = [];
    [Field] private SpriteRenderer[] _sprites = [];
    [Field] private Trail[] _trails = [];

    public void ChangeColor(Color color)
    {
        foreach (var particles in _particles)
            particles.StartColor = color;
        foreach (var sprite in _sprites)
            sprite.Color = color;
        foreach (var trail in _trails)
            trail.StartColor = color;
    }

    public void ChangeScaleX(float scaleFactor)
    {
        foreach (var particles in _particles)
            Stretch(particles.Transform, scaleFactor);
        // A simply drawn sprite is first scaled from its picture's width to Size.X: 2 units over
        // 50 pixels gives 2 * 100 / 50 = 4, times scaleFactor.
        foreach (var sprite in _sprites)
            Stretch(sprite.Transform, sprite is { DrawMode: SpriteDrawMode.Simple, Sprite: { Pixels.Width: > 0 } picture }
                ? sprite.Size.X * PixelsPerUnit / picture.Pixels.Width * scaleFactor
                : scaleFactor);
    }

    /// <summary>
    /// Replaces the X scale instead of multiplying it, keeps Y and sets Z to 1.
    /// </summary>
    private static void Stretch(Transform t, float x) => t.LocalScale = new Vector3(x, t.LocalScale.Y, 1f);
}
