namespace Vellaro.Server;

/// Every client keeps one request open for as long as it runs. Some time after the last of them has gone, the server ends.
internal sealed class Guests(TimeSpan linger, TimeProvider clock, IHostApplicationLifetime life)
{
    private readonly Lock _lock = new();
    private int _count;
    private ITimer? _end;

    public void Map(WebApplication app)
    {
        app.MapGet("/stay", Stay);
        ConsiderEnding();
    }

    private async Task Stay(HttpContext context)
    {
        lock (_lock)
        {
            _count++;
            _end?.Dispose();
        }
        try
        {
            using var gone = CancellationTokenSource.CreateLinkedTokenSource(context.RequestAborted, life.ApplicationStopping);
            await context.Response.StartAsync(gone.Token);
            await context.Response.Body.FlushAsync(gone.Token);
            await Task.Delay(Timeout.InfiniteTimeSpan, clock, gone.Token);
        }
        catch (OperationCanceledException)
        {
            // The client has gone, or the server goes.
        }
        finally
        {
            lock (_lock)
                _count--;
            ConsiderEnding();
        }
    }

    private void ConsiderEnding()
    {
        lock (_lock)
            if (_count == 0 && linger > TimeSpan.Zero)
                _end = clock.CreateTimer(_ => life.StopApplication(), null, linger, Timeout.InfiniteTimeSpan);
    }
}
