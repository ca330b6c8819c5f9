namespace Vellaro.Tools;

/// <summary>A kit for mobile devices: events, crash reports and messages from outside.</summary>
public interface IMobileAnalytics
{
    event Action<object?, string>? TokenReceived;

    /// <summary>Passes the sender.</summary>
    event Action<object?, string>? MessageReceived;

    /// <summary>Calls back with an empty text if the device has everything the kit needs, or else with the problem.</summary>
    void CheckDependencies(Action<string> done);

    /// <summary>The kit's own handle.</summary>
    object DefaultApp { get; }

    bool IsCollecting { set; }
    bool ReportsCrashes { set; }
    void SetUserId(string uid);
    void SetAdConsent(bool isGranted);
    void Track(string name, List<KeyValuePair<string, object>> parameters);
}

/// <summary>Records events and crashes. Desktops receive no messages.</summary>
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
