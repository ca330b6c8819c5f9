namespace Orrin;

/// How many logic steps belong to each picture. On a screen of 58 to 62 Hz one picture is one step, so that nothing stutters;
/// on others, and after a delay, the steps follow the clock.
internal sealed class Pacing(int refreshRate)
{
    private const double StepTime = 1.0 / Time.StepsPerSecond;

    /// After a longer halt the game goes on slower rather than jump.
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

    /// Seconds until the next step is due. Where the screen sets the pace it is waited for only when it does not.
    public double Rest(double secondsSinceLast) =>
        _isMatched && secondsSinceLast > StepTime * 0.8 ? 0 : StepTime - _owed - secondsSinceLast;
}
