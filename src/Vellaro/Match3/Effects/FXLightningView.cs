/*
 * Passes end points, opacity and one shared material on to a set of lightning lines, so that they
 * act as one effect.
 */
namespace Vellaro.Match3.Views;

/// <summary>Lightning from one place to another.</summary>
public class FXLightningView : Component
{
    [Field] private LightningLine[] _lightnings = [];
    [Field] private Material? _mat;

    /// <summary>
    /// The lines take 2D points, so z is dropped.
    /// </summary>
    public void SetStartPoint(Vector3 p) => Array.ForEach(_lightnings, l => l.StartPoint = new Vector2(p.X, p.Y));
    public void SetEndPoint(Vector3 p) => Array.ForEach(_lightnings, l => l.EndPoint = new Vector2(p.X, p.Y));

    /// <summary>
    /// Line and glow get the same alpha.
    /// </summary>
    public void SetAlpha(float alpha) => Array.ForEach(_lightnings, l =>
        (l.LineColor, l.GlowColor) = (l.LineColor.WithAlpha(alpha), l.GlowColor.WithAlpha(alpha)));

    protected override void OnStarted() => Array.ForEach(_lightnings, l => l.Material = _mat);
}
