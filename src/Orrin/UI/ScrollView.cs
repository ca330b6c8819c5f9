using System.Numerics;

namespace Orrin;

/// <summary>Moves its content within a viewport: by dragging, with momentum and a soft stop at the ends, or with the wheel.</summary>
public class ScrollView : Component, IPointerHandler
{
    private const float SlowDown = 0.95f;
    private const float PullBack = 0.18f;
    private const float WheelStep = 120f;

    private Vector2 _speed;
    private Vector2 _grabbedAt, _contentThen;
    private Vector2 _toldPosition = new(float.NaN);
    private bool _isDragged;

    [Field] public UIRect? Content;

    /// <summary>Defaults to the object itself.</summary>
    [Field] public UIRect? Viewport;
    [Field] public bool Horizontal;
    [Field] public bool Vertical = true;

    /// <summary>Whether the content can be pulled beyond its ends.</summary>
    [Field] public bool IsElastic = true;
    [Field] public bool HasInertia = true;

    /// <summary>Raised with the new position when it has changed, once per step.</summary>
    public event Action<Vector2>? Changed;

    public virtual PointerSignal Handles => PointerSignal.AllDrags | PointerSignal.Scroll;

    /// <summary>In interface units per second.</summary>
    public Vector2 Velocity { get => _speed * Time.StepsPerSecond; set => _speed = value / Time.StepsPerSecond; }

    /// <summary>From (0, 0) at the lower left end of the content to (1, 1) at the upper right.</summary>
    public Vector2 NormalizedPosition
    {
        get
        {
            if (Frame is not var (view, content, free) || Content == null)
                return Vector2.Zero;
            return new Vector2(free.X <= 0f ? 0f : (view.X - content.X) / free.X, free.Y <= 0f ? 0f : (view.Y - content.Y) / free.Y);
        }
        set
        {
            _speed = Vector2.Zero;
            if (Frame is var (view, content, free))
                Shift(new Vector2(free.X <= 0f ? 0f : view.X - free.X * value.X - content.X,
                    free.Y <= 0f ? 0f : view.Y - free.Y * value.Y - content.Y));
        }
    }

    public void RemoveAllListeners() => Changed = null;

    public Tween ScrollTo(Vector2 position, double seconds)
    {
        var from = Vector2.Zero;
        return Tween.Run(seconds, f => NormalizedPosition = f >= 1f ? position : Vector2.Lerp(from, position, f))
            .OnStart(() => from = NormalizedPosition).SetTarget(this).BindTo(this);
    }

    public virtual void OnPointer(PointerSignal signal, PointerEvent e)
    {
        if (Content.OrNone() is not { } content)
            return;
        var pointer = ToContentSpace(e.World);
        switch (signal)
        {
            case PointerSignal.DragMayStart:
                _speed = Vector2.Zero;
                break;
            case PointerSignal.DragBegin:
                _isDragged = true;
                (_grabbedAt, _contentThen) = (pointer, content.AnchoredPosition);
                break;
            case PointerSignal.Drag when _isDragged:
                var before = content.AnchoredPosition;
                content.AnchoredPosition = _contentThen;
                Shift(Allowed(pointer - _grabbedAt));
                var beyond = Beyond();
                if (beyond != Vector2.Zero)
                    Shift(IsElastic ? -Stiff(beyond) : -beyond);
                _speed = Vector2.Lerp(_speed, content.AnchoredPosition - before, 0.5f);
                break;
            case PointerSignal.DragEnd:
                _isDragged = false;
                break;
            case PointerSignal.Scroll:
                Shift((Vertical ? Vector2.UnitY : Vector2.UnitX) * (-e.Wheel * WheelStep));
                Shift(-Beyond());
                break;
        }
    }

    protected override void OnLateUpdate()
    {
        if (Content.OrNone() == null)
            return;
        if (!_isDragged)
            Glide();
        else
            _speed *= 0.9f;
        var position = NormalizedPosition;
        if (Vector2.DistanceSquared(position, _toldPosition) < 1e-10f)
            return;
        var isFirst = float.IsNaN(_toldPosition.X);
        _toldPosition = position;
        if (!isFirst)
            Guard.Run(Changed, position);
    }

    protected override void OnDisabled() => (_isDragged, _speed) = (false, Vector2.Zero);

    private void Glide()
    {
        if (!HasInertia)
            _speed = Vector2.Zero;
        if (_speed != Vector2.Zero)
        {
            Shift(Allowed(_speed));
            _speed = _speed.LengthSquared() < 0.01f ? Vector2.Zero : _speed * SlowDown;
        }
        var beyond = Beyond();
        if (beyond == Vector2.Zero)
            return;
        _speed = new Vector2(beyond.X != 0f ? 0f : _speed.X, beyond.Y != 0f ? 0f : _speed.Y);
        Shift(beyond.LengthSquared() < 0.25f ? -beyond : -beyond * PullBack);
    }

    private void Shift(Vector2 by)
    {
        if (by != Vector2.Zero && Content.OrNone() is { } content)
            content.AnchoredPosition += by;
    }

    private Vector2 Allowed(Vector2 by) => new(Horizontal ? by.X : 0f, Vertical ? by.Y : 0f);

    private static Vector2 Stiff(Vector2 beyond) => new(Soft(beyond.X), Soft(beyond.Y));

    /// <summary>Gets harder to pull the further it goes, up to 300 units.</summary>
    private static float Soft(float d) => d - MathF.Sign(d) * (1f - 1f / (MathF.Abs(d) / 300f * 0.55f + 1f)) * 300f;

    private Vector2 ToContentSpace(Vector3 world)
    {
        var p = (Content!.Parent ?? Transform).ToLocalPoint(world);
        return new Vector2(p.X, p.Y);
    }

    /// <summary>The lower left corners of viewport and content, in units of the content's parent, and how much larger the content
    /// is.</summary>
    private (Vector2 View, Vector2 Content, Vector2 Free)? Frame
    {
        get
        {
            if (Content.OrNone() is not { } content || (Viewport.OrNone() ?? Rect) is not { } view || content.Parent is not { } space)
                return null;
            var viewMin = space == view ? new Vector3(view.Min, 0f) : space.ToLocalPoint(view.ToWorldPoint(new Vector3(view.Min, 0f)));
            var scale = new Vector2(content.LocalScale.X, content.LocalScale.Y);
            var at = new Vector2(content.LocalPosition.X, content.LocalPosition.Y) + content.Min * scale;
            return (new Vector2(viewMin.X, viewMin.Y), at, content.Size * scale - view.Size);
        }
    }

    /// <summary>How far the content has been pulled beyond its ends. Content smaller than the viewport rests at the top left.</summary>
    private Vector2 Beyond()
    {
        if (Frame is not var (view, content, free))
            return Vector2.Zero;
        var x = free.X <= 0f ? content.X - view.X : Outside(content.X, view.X - free.X, view.X);
        var y = free.Y <= 0f ? content.Y - (view.Y - free.Y) : Outside(content.Y, view.Y - free.Y, view.Y);
        return Allowed(new Vector2(MathF.Abs(x) < 0.01f ? 0f : x, MathF.Abs(y) < 0.01f ? 0f : y));
    }

    private static float Outside(float at, float min, float max) => at < min ? at - min : at > max ? at - max : 0f;
}
