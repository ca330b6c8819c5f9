namespace Orrin;

/// <summary>The back key as the interface hears it: like a press of the pointer, it waits while something appears or disappears.
/// In a text field it only ends the writing.</summary>
public static class BackKey
{
    private static bool _isWaiting;

    /// <summary>Whether to go back in this step.</summary>
    public static bool IsPressed { get; private set; }

    internal static void Process()
    {
        _isWaiting |= Keys.IsPressed(Key.Back) && !InputField.IsAnyFocused;
        IsPressed = _isWaiting && PointerEvents.IsSettled;
        _isWaiting &= !IsPressed;
    }
}
