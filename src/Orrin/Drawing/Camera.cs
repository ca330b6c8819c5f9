using System.Numerics;

namespace Orrin;

/// Looks straight at the world: `Size` is half the height that it shows, in world units.
public sealed class Camera : Component
{
    public static Camera? Main { get; private set; }

    [Field] public float Size = 9.6f;
    [Field] public Color Background = Color.Black;

    public static float Aspect => Screen.Width / (float)Math.Max(1, Screen.Height);

    /// Pixels, with the origin at the lower left.
    public Vector3 ScreenToWorld(Vector2 screen) => Transform.Position with { Z = 0f }
        + new Vector3((screen.X / Screen.Width * 2f - 1f) * Size * Aspect, (screen.Y / Screen.Height * 2f - 1f) * Size, 0f);

    public Vector2 WorldToScreen(Vector3 world)
    {
        var p = world - Transform.Position;
        return new Vector2((p.X / (Size * Aspect) + 1f) / 2f * Screen.Width, (p.Y / Size + 1f) / 2f * Screen.Height);
    }

    protected override void OnEnabled() => Main = this;

    protected override void OnDisabled()
    {
        if (Main == this)
            Main = null;
    }
}
