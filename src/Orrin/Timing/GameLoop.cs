namespace Orrin;

/// <summary>The order of one logic step, fixed for the whole program: input, starts and updates of components, routines, tweens,
/// late updates, destruction. Drawing follows and changes nothing.</summary>
public static class GameLoop
{
    /// <summary>Raised before anything else in the step, to read the devices.</summary>
    public static event Action? ReadInput;

    /// <summary>Raised after the late updates, for layout and anything else that must be settled before drawing.</summary>
    public static event Action? Settle;

    /// <summary>While set, the host fills the time between two pictures with as many steps as fit.</summary>
    public static bool IsHurrying { get; set; }

    public static void Step()
    {
        Time.Advance();
        Guard.Run(ReadInput);
        Guard.Run(PointerEvents.Process);
        Guard.Run(ButtonKeys.Process);
        Guard.Run(BackKey.Process);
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

    /// <summary>Runs steps until the condition holds; false if it still does not after the given seconds of game time.</summary>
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
