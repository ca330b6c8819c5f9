namespace Vellaro.Match3.Views;

/// <summary>A mask with a round or oval window. Its shaders take values in the mask's own units.</summary>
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
