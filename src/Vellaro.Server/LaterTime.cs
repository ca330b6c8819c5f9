namespace Vellaro.Server;

/// The system clock set some days ahead, to try out an event or its end before the day comes.
internal sealed class LaterTime(int days) : TimeProvider
{
    public override DateTimeOffset GetUtcNow() => base.GetUtcNow().AddDays(days);
}
