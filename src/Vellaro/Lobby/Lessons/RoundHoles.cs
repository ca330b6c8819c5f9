namespace Vellaro.Match3.Views;

/// A mask with a round or oval window. Its shaders take values in the mask's own units.
public abstract class RoundHoleMask(string shader, float factor) : HoleMask(shader)
{
    [Field] protected float _factor = factor;
    [Field] public UIRect? target;

    protected override UIRect? Reachable => target;

    public void SetTarget(UIRect? newTarget)
    {
        target = newTarget;
        RefreshMask();
    }

    public void RefreshMask()
    {
        if (target.Alive())
            Refresh(() =>
            {
                if (target.Alive())
                    Place(target);
            });
        else
            VLDebug.LogError(" Tutorial - CircleShader - No - Target ");
    }

    protected abstract void Place(UIRect at);

    protected Vector2 SizeOf(UIRect at) => at.Size * new Vector2(at.LocalScale.X, at.LocalScale.Y) * _factor;
}

public class EllipseShaderController() : RoundHoleMask("EllipseHole", 0.6f)
{
    [Field] private float _ellipse = 10f;

    public void Close() => Draw(Vector2.Zero);

    /// Left for scripts to fill in.
    public void InitCorners() { }

    protected override void Place(UIRect at)
    {
        InitCorners();
        Hole.SetVector("_Center", new Vector4(MiddleOf(at), 0f, 0f));
        Hole.SetFloat("_Ellipse", _ellipse);
        Draw(SizeOf(at));
    }

    private void Draw(Vector2 size)
    {
        Hole.SetFloat("_Width", size.X);
        Hole.SetFloat("_Height", size.Y);
    }
}
