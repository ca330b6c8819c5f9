namespace Vellaro.Server;

/// The system's clock some days ahead, to meet an event or its end before its day.
internal sealed class LaterTime(int days) : TimeProvider
{
    public override DateTimeOffset GetUtcNow() => base.GetUtcNow().AddDays(days);
}
