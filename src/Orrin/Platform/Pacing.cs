namespace Orrin;

/// <summary>How many logic steps to run for each frame. On a screen with 58 to 62 Hz, each frame is one step, so nothing stutters;
/// on others, and after a delay, the steps follow the clock.</summary>
internal sealed class Pacing(int refreshRate)
{
    private const double StepTime = 1.0 / Time.StepsPerSecond;

    /// <summary>After a longer delay the game slows down instead of jumping ahead.</summary>
    private const int MostSteps = 4;

    private readonly bool _isMatched = refreshRate is >= 58 and <= 62;
    private double _owed;

    public int StepsFor(double secondsSinceLast)
    {
        _owed += secondsSinceLast;
        if (_isMatched && secondsSinceLast < StepTime * 1.5)
        {
            _owed = 0;
            return 1;
        }
        var steps = (int)(_owed / StepTime + (_isMatched ? 0.5 : 1e-3));
        _owed = steps > MostSteps || _isMatched ? 0 : _owed - steps * StepTime;
        return Math.Min(steps, MostSteps);
    }

    /// <summary>How many seconds to wait for the next step. If the screen sets the pace, this only waits when the screen did not.</summary>
    public double Rest(double secondsSinceLast) =>
        _isMatched && secondsSinceLast > StepTime * 0.8 ? 0 : StepTime - _owed - secondsSinceLast;
}
