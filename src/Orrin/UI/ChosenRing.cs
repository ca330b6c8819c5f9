using System.Numerics;

namespace Orrin;

/// <summary>The ring around the button that the keyboard has chosen: bright with a dark rim, so that it shows on anything. It is drawn in
/// front of everything else, as the button's neighbours would cover it.</summary>
internal static class ChosenRing
{
    private const float Gap = 6f, Radius = 34f;
    private const float Width = 11f, RimWidth = 21f;
    private const int Joints = 9;

    private static readonly Color BrightColor = new(1f, 0.76f, 0.2f), DarkColor = new(0.08f, 0.04f, 0.2f);

    public static void Paint(Painter painter, UIRect rect)
    {
        painter.Begin(rect.ToWorld, Color.White, null, Blend.Normal);
        Draw(painter, rect, RimWidth, DarkColor);
        Draw(painter, rect, Width, BrightColor);
    }

    private static void Draw(Painter painter, UIRect rect, float width, Color color)
    {
        var (half, middle) = (rect.Size / 2f + new Vector2(Gap), (rect.Min + rect.Max) / 2f);
        var radius = MathF.Min(Radius, MathF.Min(half.X, half.Y));
        var (last, lastWay) = At(Joints * 4 - 1);
        for (var i = 0; i < Joints * 4; i++)
        {
            var (next, way) = At(i);
            painter.Quad(SoftBand.Firm, new Corner(last - lastWay, Vector2.UnitY, color), new Corner(next - way, Vector2.UnitY, color),
                new Corner(next + way, Vector2.Zero, color), new Corner(last + lastWay, Vector2.Zero, color));
            (last, lastWay) = (next, way);
        }

        // A point of the ring, counted around it, and the way from there to its outer edge. Each corner has as many.
        (Vector2 Point, Vector2 Out) At(int i)
        {
            var (sin, cos) = MathF.SinCos((i / Joints + i % Joints / (Joints - 1f)) * MathF.PI / 2f);
            var side = new Vector2(i / Joints is 0 or 3 ? 1f : -1f, i / Joints < 2 ? 1f : -1f);
            var way = new Vector2(cos, sin);
            return (middle + side * (half - new Vector2(radius)) + way * radius, way * width / 2f);
        }
    }
}
