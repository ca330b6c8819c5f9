using System.Text;

namespace Vellaro.Tools;

/// Sends lines of events to one address, some at a time and in the background. What does not arrive goes with the next ones,
/// unless the player has taken back the consent by then.
internal sealed class EventPost
{
    private const int MostWaiting = 1000;
    private static readonly TimeSpan Pause = TimeSpan.FromSeconds(10), Patience = TimeSpan.FromSeconds(30);

    private readonly Lock _adding = new();
    private readonly Uri _address;
    private readonly string _app;
    private List<string> _lines = [];
    private bool _isSending, _isOpen = true;

    private EventPost(Uri address, string app) => (_address, _app) = (address, app);

    /// None without an address. Names and numbers of players travel enciphered, or stay on this machine.
    public static EventPost? To(string address, string app)
    {
        if (address == "")
            return null;
        if (Uri.TryCreate(address, UriKind.Absolute, out var uri) && (uri.Scheme == Uri.UriSchemeHttps || uri is { Scheme: "http", IsLoopback: true }))
            return new EventPost(uri, app);
        VLDebug.LogError($"Events are not sent to {address}, as it is no https address");
        return null;
    }

    /// Once shut, what still waits is forgotten.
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
            if (_isSending || !_isOpen)
                return;
            _isSending = true;
        }
        Task.Run(Send);
    }

    private void Keep(IEnumerable<string> lines) => _lines = _isOpen ? [.. lines.Take(MostWaiting)] : [];

    private async Task Send()
    {
        while (true)
        {
            await Task.Delay(Pause, Time.Provider);
            List<string> lines;
            lock (_adding)
            {
                (lines, _lines) = (_lines, []);
                if (lines.Count == 0)
                {
                    _isSending = false;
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
