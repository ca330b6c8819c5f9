namespace Vellaro.Tools;

/// <summary>Events that the kit reports by itself.</summary>
[Flags]
public enum AutoTrack
{
    None = 0,
    AppStart = 1,
    AppEnd = 2,
    AppInstall = 32,
}

/// <summary>The kit behind `TDStatistics`.</summary>
public interface IProductAnalytics
{
    /// <summary>The kit's own id for the device.</summary>
    string DistinctId { get; }
    bool IsTracking { set; }

    void Start(string appId, string receiver);
    void Track(string name, Dictionary<string, object>? properties);
    void SetUser(Dictionary<string, object> properties);
    void Login(string account);
    void Identify(string distinctId);
    void SetSuperProperties(Dictionary<string, object> properties);

    /// <summary>Queried for each event.</summary>
    void SetDynamicSuperProperties(DynamicProp provider);

    void EnableAutoTrack(AutoTrack events);
}

/// <summary>Records the events, and forwards them if the settings name a receiver.</summary>
public sealed class NotedAnalytics : IProductAnalytics
{
    private const string Channel = "analytics", InstalledKey = "analytics_installed";

    private readonly Dictionary<string, object> _always = [];
    private DynamicProp? _dynamic;
    private EventPost? _post;
    private AutoTrack _brought;

    /// <summary>Events from before the receiver was known; null from then on.</summary>
    private List<string>? _early = [];

    public string DistinctId => TansyTools.DeviceId;

    public bool IsTracking
    {
        private get;
        set
        {
            field = value;
            if (_post != null)
                _post.IsOpen = value;
            if (!value)
                _early?.Clear();
        }
    } = true;

    public void Start(string appId, string receiver)
    {
        _post = EventPost.To(receiver, appId);
        _early?.ForEach(line => _post?.Add(line));
        _early = null;
    }

    public void Login(string account) => _always["account"] = account;
    public void Identify(string distinctId) => _always["device"] = distinctId;
    public void SetUser(Dictionary<string, object> properties) => Track("user_set", properties);
    public void SetDynamicSuperProperties(DynamicProp provider) => _dynamic = provider;

    public void SetSuperProperties(Dictionary<string, object> properties)
    {
        foreach (var (key, value) in properties)
            _always[key] = value;
    }

    public void Track(string name, Dictionary<string, object>? properties)
    {
        if (!IsTracking)
            return;
        var always = new Dictionary<string, object>(_always);
        Guard.Run(() =>
        {
            foreach (var (key, value) in _dynamic?.GetDynamicSuperProperties() ?? [])
                always[key] = value;
        });
        if (EventLog.Write(Channel, name, properties, always) is not { } line)
            return;
        _early?.Add(line);
        _post?.Add(line);
    }

    public void EnableAutoTrack(AutoTrack events)
    {
        var added = events & ~_brought;
        _brought |= events;
        if (added.HasFlag(AutoTrack.AppInstall) && Preferences.GetInt(InstalledKey) == 0)
        {
            Preferences.SetInt(InstalledKey, 1);
            Track("auto_install", null);
        }
        if (added.HasFlag(AutoTrack.AppStart))
            Track("auto_start", null);
        if (added.HasFlag(AutoTrack.AppEnd))
            App.Quitting += () =>
            {
                Track("auto_end", null);
                EventLog.Save();
                _post?.SendRest();
            };
    }
}
