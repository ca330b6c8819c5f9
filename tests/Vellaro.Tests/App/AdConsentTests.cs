using Vellaro.Match3;
using Vellaro.Match3.Services;
using Vellaro.Tools;

namespace Vellaro.Tests.App;

/// <summary>The player's consent to advertising, requested through a fake consent kit.</summary>
public sealed class AdConsentTests : IDisposable
{
    private readonly (IConsentKit Consent, IMobileAnalytics Mobile, IProductAnalytics Product) _before = (EnSDK.ConsentKit, EnSDK.Mobile, TDStatistics.Kit);
    private readonly List<string> _log = [];
    private readonly FakeForms _forms = new();
    private readonly EnSDK _sdk = new();

    public AdConsentTests()
    {
        // Another test may have left its player behind.
        HttpService.GetInstance()?.Dispose();
        Defines.HttpVal.CountryCode = "DE";
        Preferences.SetInt(Defines.PlayerPrefsKey.PrivacyPolicy, 1);
        (EnSDK.ConsentKit, EnSDK.Mobile, TDStatistics.Kit) = (_forms, new Heard(_log), new Reports(_log));
        ((TDStatistics)ThinkingDataManager.Instance.Statistics).IsThinkingAnalyticsInited = true;
    }

    public void Dispose()
    {
        ThinkingDataManager.Instance.Destroy();
        (EnSDK.ConsentKit, EnSDK.Mobile, TDStatistics.Kit) = _before;
        Defines.HttpVal.CountryCode = "";
        Preferences.DeleteKey(Defines.PlayerPrefsKey.PrivacyPolicy);
    }

    [Theory]
    [InlineData(ConsentStatus.NotRequired, "not_required True")]
    [InlineData(ConsentStatus.Obtained, "obtained True")]
    [InlineData(ConsentStatus.Required, "required False")]
    [InlineData(ConsentStatus.Unknown, "unknown False")]
    public void Without_a_consent_form_the_consent_status_decides(ConsentStatus status, string expected)
    {
        _forms.Status = status;
        _sdk.InitCMPSDK();
        Assert.Equal(expected, string.Join(' ', _log));
    }

    [Fact]
    public void Once_the_consent_form_is_answered_it_does_not_open_again()
    {
        (_forms.Status, _forms.IsFormAvailable) = (ConsentStatus.Required, true);
        _sdk.InitCMPSDK();
        var ends = 0;
        _sdk.ShowConsentForm(true, () => ends++);
        _forms.Status = ConsentStatus.Obtained;
        _forms.Closed!("");
        _sdk.ShowConsentForm(true, () => ends++);
        Assert.Equal((1, "required True show_success not_request True"), (ends, string.Join(' ', _log)));
    }

    [Fact]
    public void A_form_that_does_not_load_is_tried_again_after_a_minute()
    {
        (_forms.Status, _forms.IsFormAvailable, _forms.Fails) = (ConsentStatus.Required, true, true);
        _sdk.InitCMPSDK();
        _forms.Fails = false;
        GameLoop.Steps(59 * Time.StepsPerSecond);
        Assert.Null(_sdk.currentConsentForm);
        GameLoop.Steps(2 * Time.StepsPerSecond);
        Assert.NotNull(_sdk.currentConsentForm);
        Assert.Equal(["required", "update_fail"], _log);
    }

    private sealed class FakeForms : IConsentKit, IConsentForm
    {
        public ConsentStatus Status { get; set; }
        public bool IsFormAvailable { get; set; }
        public bool Fails { get; set; }
        public Action<string>? Closed { get; private set; }
        public void Update(bool isUnderAge, Action<string> done) => done("");
        public void LoadForm(Action<IConsentForm?> done) => done(Fails ? null : this);
        public void Show(Action<string> closed) => Closed = closed;
    }

    private sealed class Heard(List<string> log) : IMobileAnalytics
    {
        public event Action<object?, string>? TokenReceived { add { } remove { } }
        public event Action<object?, string>? MessageReceived { add { } remove { } }
        public object DefaultApp => this;
        public bool IsCollecting { set { } }
        public bool ReportsCrashes { set { } }
        public void CheckDependencies(Action<string> done) => done("");
        public void SetUserId(string uid) { }
        public void SetAdConsent(bool isGranted) => log.Add($"{isGranted}");
        public void Track(string name, List<KeyValuePair<string, object>> parameters) { }
    }

    private sealed class Reports(List<string> log) : IProductAnalytics
    {
        public string DistinctId => "";
        public bool IsTracking { set { } }
        public void Start(string appId, string receiver) { }
        public void Track(string name, Dictionary<string, object>? properties) => log.Add($"{properties!.First().Value}");
        public void SetUser(Dictionary<string, object> properties) { }
        public void Login(string account) { }
        public void Identify(string distinctId) { }
        public void SetSuperProperties(Dictionary<string, object> properties) { }
        public void SetDynamicSuperProperties(DynamicProp provider) { }
        public void EnableAutoTrack(AutoTrack events) { }
    }
}
