namespace Orrin;

/// The order of one logic step, fixed for the whole program: input, starts and updates of components, routines, tweens,
/// late updates, destruction. Drawing follows and changes nothing.
public static class GameLoop
{
    /// Reads the devices before anything else of the step runs.
    public static event Action? ReadInput;

    /// Runs after the late updates: layout and whatever must be settled before a picture is drawn.
    public static event Action? Settle;

    public static void Step()
    {
        Time.Advance();
        Guard.Run(ReadInput);
        Guard.Run(PointerEvents.Process);
        Lifecycle.RunStarts();
        Lifecycle.RunUpdates();
        Routines.Update();
        Tween.UpdateAll();
        Lifecycle.RunLateUpdates();
        Guard.Run(Settle);
        Guard.Run(Layout.Settle);
        Lifecycle.RunDestroys();
    }

    public static void Steps(int count)
    {
        for (var i = 0; i < count; i++)
            Step();
    }

    /// Steps until the condition holds; false when it still does not after so many seconds of game time.
    public static bool StepUntil(Func<bool> condition, double seconds)
    {
        for (var left = Time.ToSteps(seconds); left > 0; left--)
        {
            if (condition())
                return true;
            Step();
        }
        return condition();
    }
}
