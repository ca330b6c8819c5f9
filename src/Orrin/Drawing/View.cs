using System.Numerics;

namespace Orrin;

/// <summary>The part of the world that the window shows: the main camera's view or, without one, the usual view of the board.</summary>
public static class View
{
    public const float UsualHalfHeight = 9.6f;
    public const float UsualWidth = 10.8f;

    public static Vector2 Center => Camera.Main.OrNone() is { } camera
        ? new Vector2(camera.Transform.Position.X, camera.Transform.Position.Y) : Vector2.Zero;

    public static float HalfHeight => Camera.Main.OrNone()?.Size ?? FitHalfHeight;
    public static Vector2 HalfSize => new(HalfHeight * Camera.Aspect, HalfHeight);

    /// <summary>The half height at which the usual width and height both fit into the window.</summary>
    public static float FitHalfHeight => MathF.Max(UsualHalfHeight, UsualWidth / 2f / Camera.Aspect);

    /// <summary>Takes pixels, with the origin at the lower left.</summary>
    public static Vector3 ScreenToWorld(Vector2 screen) =>
        new(Center + (screen / new Vector2(Screen.Width, Screen.Height) * 2f - Vector2.One) * HalfSize, 0f);

    public static Vector2 WorldToScreen(Vector3 world) =>
        ((new Vector2(world.X, world.Y) - Center) / HalfSize + Vector2.One) / 2f * new Vector2(Screen.Width, Screen.Height);
}
