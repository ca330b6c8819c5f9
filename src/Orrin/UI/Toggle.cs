namespace Orrin;

/// <summary>On or off, changed by each click.</summary>
public class Toggle : Component, IPointerHandler
{
    [Field] private bool _isOn;
    [Field] public bool Interactable = true;
    [Field] public SceneObject? OnMark;
    [Field] public SceneObject? OffMark;

    public event Action<bool>? Changed;

    public PointerSignal Handles => PointerSignal.Click;

    public bool IsOn
    {
        get => _isOn;
        set
        {
            if (_isOn == value)
                return;
            SetWithoutNotify(value);
            Guard.Run(Changed, value);
        }
    }

    public void SetWithoutNotify(bool isOn)
    {
        _isOn = isOn;
        OnMark.OrNone()?.SetActive(isOn);
        OffMark.OrNone()?.SetActive(!isOn);
    }

    public void OnPointer(PointerSignal signal, PointerEvent e)
    {
        if (Interactable && CanvasGroup.Allows(Transform))
            IsOn = !IsOn;
    }

    protected override void OnEnabled() => SetWithoutNotify(_isOn);
}
