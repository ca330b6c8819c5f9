using System.Numerics;

namespace Orrin;

/// <summary>Looks straight at the world: `Size` is half the visible height in world units. The camera that was enabled last is the
/// main one and fills the window; a camera with a target draws into that texture instead.</summary>
public sealed class Camera : Component
{
    private static readonly List<Camera> Active = [];

    [Field] public float Size = View.UsualHalfHeight;
    [Field] public Color Background = Color.Black;

    /// <summary>The texture to draw into; null for the window.</summary>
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

    /// <summary>The window's width divided by its height.</summary>
    public static float Aspect => Screen.Width / (float)Math.Max(1, Screen.Height);

    /// <summary>Takes pixels, with the origin at the lower left.</summary>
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
