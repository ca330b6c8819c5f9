namespace Vellaro.Tools;

/// A kit for mobile devices: events, crash reports and messages from outside.
public interface IMobileAnalytics
{
    event Action<object?, string>? TokenReceived;

    /// Passes the sender.
    event Action<object?, string>? MessageReceived;

    /// Calls back with an empty text if the device has everything the kit needs, or else with the problem.
    void CheckDependencies(Action<string> done);

    /// The kit's own handle.
    object DefaultApp { get; }

    bool IsCollecting { set; }
    bool ReportsCrashes { set; }
    void SetUserId(string uid);
    void SetAdConsent(bool isGranted);
    void Track(string name, List<KeyValuePair<string, object>> parameters);
}

/// Records events and crashes. Desktops receive no messages.
public sealed class NotedMobileAnalytics : IMobileAnalytics
{
    private const string Channel = "mobile";

    private readonly Dictionary<string, string> _always = [];

    public event Action<object?, string>? TokenReceived { add { } remove { } }
    public event Action<object?, string>? MessageReceived { add { } remove { } }

    public object DefaultApp => this;
    public bool IsCollecting { private get; set; }

    public bool ReportsCrashes
    {
        set
        {
            AppDomain.CurrentDomain.UnhandledException -= Note;
            if (value)
                AppDomain.CurrentDomain.UnhandledException += Note;
        }
    }

    public void CheckDependencies(Action<string> done) => done("");
    public void SetUserId(string uid) => _always["user"] = uid;
    public void SetAdConsent(bool isGranted) => _always["ad_consent"] = isGranted ? "granted" : "denied";

    public void Track(string name, List<KeyValuePair<string, object>> parameters)
    {
        if (IsCollecting)
            EventLog.Write(Channel, name, parameters.ToDictionary(), _always);
    }

    private void Note(object sender, UnhandledExceptionEventArgs crash)
    {
        EventLog.Write(Channel, "crash", new Dictionary<string, object> { ["what"] = $"{crash.ExceptionObject}" }, _always);
        EventLog.Save();
    }
}
