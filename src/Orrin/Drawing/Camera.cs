using System.Numerics;

namespace Orrin;

/// Looks straight at the world: `Size` is half the height that it shows, in world units. The camera that was enabled last is
/// the main one, which the window shows; one with a target draws into that picture instead.
public sealed class Camera : Component
{
    private static readonly List<Camera> Active = [];

    [Field] public float Size = View.UsualHalfHeight;
    [Field] public Color Background = Color.Black;

    /// Where the picture goes; the window when there is none.
    [Field] public Texture? Target;

    public static Camera? Main
    {
        get
        {
            for (var i = Active.Count - 1; i >= 0; i--)
                if (Active[i].Target == null)
                    return Active[i];
            return null;
        }
    }

    internal static IReadOnlyList<Camera> All => Active;

    /// Width by height of the window.
    public static float Aspect => Screen.Width / (float)Math.Max(1, Screen.Height);

    /// Pixels, with the origin at the lower left.
    public Vector3 ScreenToWorld(Vector2 screen) => Transform.Position with { Z = 0f }
        + new Vector3((screen.X / Screen.Width * 2f - 1f) * Size * Aspect, (screen.Y / Screen.Height * 2f - 1f) * Size, 0f);

    public Vector2 WorldToScreen(Vector3 world)
    {
        var p = world - Transform.Position;
        return new Vector2((p.X / (Size * Aspect) + 1f) / 2f * Screen.Width, (p.Y / Size + 1f) / 2f * Screen.Height);
    }

    internal override void Enter() => Active.Add(this);
    internal override void Leave() => Active.Remove(this);
}
