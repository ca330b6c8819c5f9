namespace Orrin;

/// The back key as the interface hears it: like a press of the pointer, it waits while something appears or disappears.
public static class BackKey
{
    private static bool _isWaiting;

    /// Whether to go back in this step.
    public static bool IsPressed { get; private set; }

    internal static void Process()
    {
        _isWaiting |= Keys.IsPressed(Key.Back);
        IsPressed = _isWaiting && PointerEvents.IsSettled;
        _isWaiting &= !IsPressed;
    }
}
