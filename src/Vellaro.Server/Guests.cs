namespace Vellaro.Server;

/// Every client keeps one request open for as long as it runs. Some time after the last of them has gone, the server ends.
internal sealed class Guests
{
    /// Tells clients that it is this server that answers, and not another program on an address that was once its own.
    public const string Sign = "Vellaro.Server";

    private readonly Lock _lock = new();
    private readonly TimeProvider _clock;
    private readonly TimeSpan _linger;
    private readonly IHostApplicationLifetime _life;
    private readonly ITimer _end;
    private int _count;

    public Guests(TimeSpan linger, TimeProvider clock, IHostApplicationLifetime life)
    {
        (_clock, _life, _linger) = (clock, life, linger > TimeSpan.Zero ? linger : Timeout.InfiniteTimeSpan);
        _end = clock.CreateTimer(_ => End(), null, _linger, Timeout.InfiniteTimeSpan);
    }

    public void Map(WebApplication app) => app.MapGet("/stay", Stay);

    private async Task Stay(HttpContext context)
    {
        lock (_lock)
            _count++;
        try
        {
            using var gone = CancellationTokenSource.CreateLinkedTokenSource(context.RequestAborted, _life.ApplicationStopping);
            context.Response.Headers[Sign] = "1";
            await context.Response.StartAsync(gone.Token);
            await context.Response.Body.FlushAsync(gone.Token);
            await Task.Delay(Timeout.InfiniteTimeSpan, _clock, gone.Token);
        }
        catch (OperationCanceledException)
        {
            // The client has gone, or the server goes.
        }
        finally
        {
            lock (_lock)
                if (--_count == 0)
                    _end.Change(_linger, Timeout.InfiniteTimeSpan);
        }
    }

    private void End()
    {
        lock (_lock)
            if (_count == 0)
                _life.StopApplication();
    }
}
