namespace Orrin;

/// Something that a press sets off.
public class Button : Component
{
    [Field] public bool Interactable = true;
    [Field] public Graphic? Target;

    /// Shown while the button cannot be pressed.
    [Field] public Sprite? DisabledSprite;
    [Field] public Sprite? PressedSprite;

    public event Action? Clicked;

    public void RemoveAllListeners() => Clicked = null;

    /// Presses it as a player would; nothing happens while it cannot be pressed.
    public void Click()
    {
        if (Interactable && IsRunning)
            Guard.Run(Clicked);
    }
}

public sealed class Toggle : Component
{
    [Field] private bool _isOn;
    [Field] public bool Interactable = true;
    [Field] public SceneObject? OnMark;
    [Field] public SceneObject? OffMark;

    public event Action<bool>? Changed;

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
}
