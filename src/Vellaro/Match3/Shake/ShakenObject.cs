namespace Vellaro.Tools;

/// <summary>Moves its object by all active shakes, on top of the position set by other code.</summary>
public class ShakenObject : Component
{
    private readonly List<ShakeInstance> _shakes = [];
    private Vector3 _position;
    private Vector3 _rotation;

    public ShakeInstance Shake(ShakeData? data)
    {
        var shake = new ShakeInstance(data);
        if (!shake.IsFinished)
            _shakes.Add(shake);
        return shake;
    }

    protected override void OnLateUpdate()
    {
        if (_shakes.Count == 0)
            return;
        var (position, rotation) = (Vector3.Zero, Vector3.Zero);
        foreach (var shake in _shakes)
        {
            var (p, r) = shake.Advance(Time.Delta);
            (position, rotation) = (position + p, rotation + r);
        }
        _shakes.RemoveAll(s => s.IsFinished);
        if (_shakes.Count == 0)
            (position, rotation) = (Vector3.Zero, Vector3.Zero);
        Transform.LocalPosition += position - _position;
        Transform.LocalEuler += rotation - _rotation;
        (_position, _rotation) = (position, rotation);
    }
}
