namespace Vellaro.TestKit;

/// <summary>Carries requests and knows whether any are pending, so that a clock stepped by hand can wait for the answers.</summary>
internal class WatchedNetwork() : DelegatingHandler(new SocketsHttpHandler())
{
    private int _underWay;
    private TaskCompletionSource? _silence;

    /// <summary>True when no request is pending.</summary>
    public bool IsQuiet => Volatile.Read(ref _underWay) == 0;

    /// <summary>Keeps requests from reaching the server until `EndSilence`.</summary>
    public void BeSilent() => _silence = new(TaskCreationOptions.RunContinuationsAsynchronously);

    public void EndSilence() => Interlocked.Exchange(ref _silence, null)?.SetResult();

    protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop) => Pass(request);

    /// <summary>The server's complete answer.</summary>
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
