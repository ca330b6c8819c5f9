namespace Vellaro.Match3.Views;

/// <summary>Follows changes of its radius smoothly.</summary>
public class CircleShaderController() : RoundHoleMask("CircleHole", 0.8f)
{
    [Field] private float _shrinkTime = 0.5f;

    private float _radius, _currentRadius, _shrinkVelocity;

    public Vector4 GetCenter() => target.Alive() ? new Vector4(MiddleOf(target), 0f, 0f) : Vector4.Zero;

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
        // A spring that settles without overshooting.
        var (pull, time) = (2f / _shrinkTime, Time.Delta);
        var way = _currentRadius - _radius;
        var push = (_shrinkVelocity + pull * way) * time;
        var rest = MathF.Exp(-pull * time);
        _shrinkVelocity = (_shrinkVelocity - pull * push) * rest;
        _currentRadius = _radius + (way + push) * rest;
        Hole.SetFloat("_Slider", _currentRadius);
    }
}
