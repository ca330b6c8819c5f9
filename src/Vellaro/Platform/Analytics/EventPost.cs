using System.Text;

namespace Vellaro.Tools;

/// <summary>Sends event lines to one address, in batches and in the background. Lines that don't arrive go out with the next batch,
/// unless the player has withdrawn consent by then.</summary>
internal sealed class EventPost
{
    private const int MostWaiting = 1000;
    private static readonly TimeSpan Pause = TimeSpan.FromSeconds(10), Patience = TimeSpan.FromSeconds(30), LastPatience = TimeSpan.FromSeconds(1);

    private readonly Lock _adding = new();
    private readonly Uri _address;
    private readonly string _app;
    private readonly CancellationTokenSource _end = new();
    private List<string> _lines = [];
    private Task? _sending;
    private bool _isOpen = true;

    private EventPost(Uri address, string app) => (_address, _app) = (address, app);

    /// <summary>Null without a usable address. Player names and ids are sent encrypted, or stay on this machine.</summary>
    public static EventPost? To(string address, string app)
    {
        if (address == "")
            return null;
        if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && (uri.Scheme == Uri.UriSchemeHttps || uri is { Scheme: "http", IsLoopback: true }))
            return new EventPost(uri, app);
        VLDebug.LogError($"Events are not sent to {address}, as it is no https address");
        return null;
    }

    /// <summary>Closing it drops the lines that are still waiting.</summary>
    public bool IsOpen
    {
        set
        {
            lock (_adding)
            {
                _isOpen = value;
                Keep(_lines);
            }
        }
    }

    public void Add(string line)
    {
        lock (_adding)
        {
            Keep([.. _lines, line]);
            if (_isOpen)
                _sending ??= Task.Run(Send);
        }
    }

    /// <summary>When the program ends: makes one last attempt to send what is waiting, without keeping the player waiting for it.</summary>
    public void SendRest()
    {
        _end.Cancel();
        if (_sending is { } sending)
            Task.WaitAny(sending, Task.Delay(LastPatience, Time.Provider));
    }

    private void Keep(IEnumerable<string> lines) => _lines = _isOpen ? [.. lines.Take(MostWaiting)] : [];

    private async Task Send()
    {
        for (var isLast = false; !isLast;)
        {
            await Task.Delay(Pause, Time.Provider, _end.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
            isLast = _end.IsCancellationRequested;
            List<string> lines;
            lock (_adding)
            {
                (lines, _lines) = (_lines, []);
                if (lines.Count == 0)
                {
                    _sending = null;
                    return;
                }
            }
            if (!await Arrives(string.Join('\n', lines)))
                lock (_adding)
                    Keep(lines.Concat(_lines));
        }
    }

    private async Task<bool> Arrives(string text)
    {
        try
        {
            using var request = new HttpRequestMessage(HttpMethod.Post, _address)
            {
                Content = new StringContent(text, Encoding.UTF8, "application/x-ndjson"),
                Headers = { { "App", _app } },
            };
            using var patience = new CancellationTokenSource(Patience, Time.Provider);
            using var answer = await HttpExchange.Client.SendAsync(request, patience.Token);
            return answer.IsSuccessStatusCode;
        }
        catch (Exception e) when (e is HttpRequestException or OperationCanceledException)
        {
            return false;
        }
    }
}
