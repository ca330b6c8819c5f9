namespace Vellaro.TestKit;

/// Carries requests and knows whether any are pending, so that a clock stepped by hand can wait for the answers.
internal class WatchedNetwork() : DelegatingHandler(new SocketsHttpHandler())
{
    private int _underWay;
    private TaskCompletionSource? _silence;

    /// True when no request is pending.
    public bool IsQuiet => Volatile.Read(ref _underWay) == 0;

    /// Keeps requests from reaching the server until `EndSilence`.
    public void BeSilent() => _silence = new(TaskCreationOptions.RunContinuationsAsynchronously);

    public void EndSilence() => Interlocked.Exchange(ref _silence, null)?.SetResult();

    protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop) => Pass(request);

    /// The server's complete answer.
    protected async Task<HttpResponseMessage> Pass(HttpRequestMessage request)
    {
        Interlocked.Increment(ref _underWay);
        try
        {
            if (_silence is { } silence)
                await silence.Task;
            var response = await base.SendAsync(request, default);
            await response.Content.LoadIntoBufferAsync();
            return response;
        }
        finally
        {
            Interlocked.Decrement(ref _underWay);
        }
    }
}
