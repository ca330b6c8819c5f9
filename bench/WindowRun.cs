namespace Vellaro.Bench;

/// <summary>Runs the game in a window that shows only some of its pictures, since drawing takes long without a graphics card.</summary>
internal static class WindowRun
{
    private const int PictureEvery = 10;

    /// <summary>Until `end` returns true, or for a number of steps. False when `end` never did.</summary>
    public static bool Play(this GameWindow window, int steps, Func<bool>? end = null)
    {
        for (var i = 0; i < steps; i++)
        {
            if (end?.Invoke() == true)
                return true;
            window.Poll();
            GameLoop.Step();
            if (i % PictureEvery == 0)
                window.Show();
            else
                Thread.Sleep(2);
        }
        return end == null;
    }
}
