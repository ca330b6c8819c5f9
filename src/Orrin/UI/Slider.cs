namespace Orrin;

/// <summary>A value between a minimum and a maximum, set by dragging along the object's rectangle.</summary>
public class Slider : Component, IPointerHandler
{
    [Field] private float _value;
    [Field] public float Min;
    [Field] public float Max = 1f;
    [Field] public bool WholeNumbers;
    [Field] public bool Interactable = true;

    /// <summary>Filled up to the value.</summary>
    [Field] public Image? Fill;

    /// <summary>Moves along the rectangle by its anchors.</summary>
    [Field] public UIRect? Handle;

    public event Action<float>? Changed;

    public PointerSignal Handles => PointerSignal.Down | PointerSignal.AllDrags;

    public float Value
    {
        get => _value;
        set
        {
            var old = _value;
            SetWithoutNotify(value);
            if (_value != old)
                Guard.Run(Changed, _value);
        }
    }

    public float Fraction => Max > Min ? (_value - Min) / (Max - Min) : 0f;

    public void SetWithoutNotify(float value)
    {
        _value = Math.Clamp(WholeNumbers ? MathF.Round(value) : value, Min, MathF.Max(Min, Max));
        if (Fill.OrNone() is { } fill)
            fill.FillAmount = Fraction;
        if (Handle.OrNone() is not { } handle)
            return;
        handle.AnchorMin = handle.AnchorMin with { X = Fraction };
        handle.AnchorMax = handle.AnchorMax with { X = Fraction };
    }

    public void OnPointer(PointerSignal signal, PointerEvent e)
    {
        if (signal is not (PointerSignal.Down or PointerSignal.Drag) || Rect is not { } rect)
            return;
        if (!Interactable || !CanvasGroup.Allows(Transform))
            return;
        var at = (rect.ToLocalPoint(e.World).X - rect.Min.X) / MathF.Max(1f, rect.Width);
        Value = Min + (Max - Min) * Math.Clamp(at, 0f, 1f);
    }

    protected override void OnEnabled() => SetWithoutNotify(_value);
}
