using System.Numerics;

namespace Orrin;

/// A crackling line between two places of the world, with a glow around it.
public sealed class LightningLine : Renderer
{
    private const int Joints = 16;
    private const int StepsPerShape = 4;
    private readonly float[] _offsets = new float[Joints + 1];
    private long _shape = -1;

    [Field] public Vector2 StartPoint;
    [Field] public Vector2 EndPoint;
    [Field] public Color LineColor = Color.White;
    [Field] public Color GlowColor = new(0.55f, 0.75f, 1f, 0.8f);
    [Field] public float Width = 0.08f;
    [Field] public float GlowWidth = 0.45f;

    /// How far it strays, as a fraction of its length.
    [Field] public float Scatter = 0.06f;

    protected internal override void Paint(Painter painter)
    {
        var way = EndPoint - StartPoint;
        var length = way.Length();
        if (length < 1e-4f)
            return;
        if (Time.Step / StepsPerShape != _shape)
        {
            _shape = Time.Step / StepsPerShape;
            for (var i = 1; i < Joints; i++)
                _offsets[i] = Looks.Range(-1f, 1f);
        }
        painter.Place(Matrix4x4.Identity);
        var side = new Vector2(-way.Y, way.X) / length;
        Draw(painter, way, side, length, GlowWidth, GlowColor, GlowColor with { A = 0f });
        Draw(painter, way, side, length, Width, LineColor, LineColor);
    }

    /// Two bands side by side, so that the glow can fade from the middle to both rims.
    private void Draw(Painter painter, Vector2 way, Vector2 side, float length, float width, Color middle, Color rim)
    {
        var reach = MathF.Min(length * Scatter, 0.25f);
        for (var i = 0; i < Joints; i++)
        {
            var from = StartPoint + way * (i / (float)Joints) + side * (_offsets[i] * reach);
            var to = StartPoint + way * ((i + 1) / (float)Joints) + side * (_offsets[i + 1] * reach);
            for (var half = -1; half <= 1; half += 2)
            {
                var d = side * (width / 2f * half);
                painter.Quad(null, new Corner(from, middle), new Corner(to, middle), new Corner(to + d, rim), new Corner(from + d, rim));
            }
        }
    }
}
