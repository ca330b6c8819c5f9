/*
 * Places a round or oval window over a target and hands its centre and size to the mask's shader.
 * SetTarget leads to RefreshMask, which waits a step through HoleMask.Refresh and then calls the
 * subclass's Place. Touches go by the target's rectangle, not by the drawn shape, and without a
 * living target the mask catches them all.
 */
namespace Vellaro.Match3.Views;

/// A mask with a round window or an oval one. What their shaders get is in the mask's own units.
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
                // Checked again because this runs a step later, when the target may be gone or
                // replaced; the field is read then, so the latest target counts.
                if (target.Alive())
                    Place(target);
            });
        else
            VLDebug.LogError(" Tutorial - CircleShader - No - Target ");
    }

    protected abstract void Place(UIRect at);

    /// <summary>
    /// Uses the target's own scale only, not that of its parents. A 100 by 60 target at scale 1 and
    /// factor 0.8 gives 80 by 48.
    /// </summary>
    protected Vector2 SizeOf(UIRect at) => at.Size * new Vector2(at.LocalScale.X, at.LocalScale.Y) * _factor;
}

/// A changed radius is followed smoothly.
public class CircleShaderController() : RoundHoleMask("CircleHole", 0.8f)
{
    [Field] private float _shrinkTime = 0.5f;

    private float _radius, _currentRadius, _shrinkVelocity;

    public Vector4 GetCenter() => target.Alive() ? new Vector4(MiddleOf(target), 0f, 0f) : Vector4.Zero;

    /// <summary>
    /// More than a query: it also resets both radii to the larger side, 80 for a size of 80 by 48,
    /// or to 0 without a living target.
    /// </summary>
    public float GetRadius()
    {
        var size = target.Alive() ? SizeOf(target) : Vector2.Zero;
        return _radius = _currentRadius = MathF.Max(size.X, size.Y);
    }

    protected override void Place(UIRect at)
    {
        Hole.SetVector("_Center", GetCenter());
        Hole.SetFloat("_Slider", GetRadius());
    }

    protected override void OnUpdate()
    {
        if (MathF.Abs(_currentRadius - _radius) < 0.01f)
            return;
        // A spring that comes to rest without swinging.
        var (pull, time) = (2f / _shrinkTime, Time.Delta);
        var way = _currentRadius - _radius;
        // With a shrink time of 0.5, pull is 4. From rest, a way of 10 and a step of 0.1 s give
        // push 4 and rest 0.67, leaving a way of 14 * 0.67 = 9.4.
        var push = (_shrinkVelocity + pull * way) * time;
        var rest = MathF.Exp(-pull * time);
        _shrinkVelocity = (_shrinkVelocity - pull * push) * rest;
        _currentRadius = _radius + (way + push) * rest;
        Hole.SetFloat("_Slider", _currentRadius);
    }
}

public class EllipseShaderController() : RoundHoleMask("EllipseHole", 0.6f)
{
    [Field] private float _ellipse = 10f;

    /// <summary>
    /// Shrinks the window to nothing but keeps the target, so touches on it still pass unless
    /// SwallowTouchEvents is set.
    /// </summary>
    public void Close() => Draw(Vector2.Zero);

    /// For scripts to fill.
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
