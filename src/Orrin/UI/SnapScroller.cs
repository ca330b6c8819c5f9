namespace Orrin;

/// <summary>A position in a row of places, changed by dragging across the object. When released, it comes to rest on a place.</summary>
public sealed class SnapScroller : Component, IPointerHandler
{
    private const double SecondsToSnap = 0.3;

    private float _grabbedAt, _positionThen, _speed;
    private Tween? _glide;

    /// <summary>Interface units from one item to the next.</summary>
    [Field] public float Step = 400f;

    public int TotalCount { get; set; }
    public float Position { get; private set; }

    public Action<float>? Moved;

    /// <summary>Called with the item it will stop at, as soon as that is known.</summary>
    public Action<int>? Settled;

    public PointerSignal Handles => PointerSignal.AllDrags;

    public void ScrollTo(int index, double seconds, Ease ease)
    {
        _glide?.Kill();
        _glide = Tween.To(() => Position, MoveTo, index, seconds).SetEase(ease).BindTo(Object);
    }

    public void JumpTo(int index)
    {
        _glide?.Kill();
        MoveTo(index);
    }

    public void OnPointer(PointerSignal signal, PointerEvent e)
    {
        var at = Transform.ToLocalPoint(e.World).X / Step;
        switch (signal)
        {
            case PointerSignal.DragBegin:
                _glide?.Kill();
                (_grabbedAt, _positionThen, _speed) = (at, Position, 0f);
                break;
            case PointerSignal.Drag:
                var before = Position;
                // At most half an item beyond the ends.
                MoveTo(Math.Clamp(_positionThen + _grabbedAt - at, -0.5f, TotalCount - 0.5f));
                _speed = (_speed + Position - before) / 2f;
                break;
            case PointerSignal.DragEnd:
                const float stepsAhead = 10f;
                var place = Math.Clamp((int)MathF.Round(Position + _speed * stepsAhead), 0, Math.Max(0, TotalCount - 1));
                ScrollTo(place, SecondsToSnap, Ease.OutCubic);
                Guard.Run(Settled, place);
                break;
        }
    }

    private void MoveTo(float position)
    {
        Position = position;
        Guard.Run(Moved, position);
    }
}
