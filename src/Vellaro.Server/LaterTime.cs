namespace Vellaro.Server;

/// <summary>The system clock set some days ahead, to try out an event or its end before the day comes.</summary>
internal sealed class LaterTime(int days) : TimeProvider
{
    public override DateTimeOffset GetUtcNow() => base.GetUtcNow().AddDays(days);
}
