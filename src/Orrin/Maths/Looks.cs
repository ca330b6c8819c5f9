using System.Numerics;

namespace Orrin;

/// Chance for looks only: scatter, idle moves, sparks. Whatever both devices of a battle must agree on never asks here.
public static class Looks
{
    private static readonly Random Source = new();

    /// Both ends included.
    public static float Range(float min, float max) => min + (max - min) * Source.NextSingle();

    /// The upper end excluded.
    public static int Range(int min, int max) => max <= min ? min : Source.Next(min, max);

    public static Vector3 InCircle(float radius)
    {
        var (sin, cos) = MathF.SinCos(Range(0f, MathF.Tau));
        return new Vector3(cos, sin, 0f) * radius * MathF.Sqrt(Source.NextSingle());
    }
}
