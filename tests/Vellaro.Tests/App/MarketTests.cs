using Vellaro.Match3;
using Vellaro.Tools;

namespace Vellaro.Tests.App;

/// <summary>The market kits, with stand-ins controlled by the test.</summary>
public sealed class MarketTests : IDisposable
{
    private readonly (ISocialKit Social, IAttributionKit Attribution) _before = (VLSDKManager.Social, VLSDKManager.Attribution);
    private readonly FakeSocialKit _social = new();
    private readonly FakeAttribution _attribution = new();
    private readonly EnSDK _sdk = new();

    public MarketTests()
    {
        (VLSDKManager.Social, VLSDKManager.Attribution) = (_social, _attribution);
        Preferences.DeleteKey("fb_deep_link");
        Preferences.SetInt(Defines.PlayerPrefsKey.PrivacyPolicy, 1);
    }

    public void Dispose()
    {
        Preferences.DeleteKey(Defines.PlayerPrefsKey.PrivacyPolicy);
        (VLSDKManager.Social, VLSDKManager.Attribution) = _before;
        Preferences.DeleteKey("fb_deep_link");
    }

    [Theory]
    [InlineData("link?Type=Gift&id=7", "type=Gift id=7")]
    [InlineData("a=1", "a=1")]
    [InlineData("link?", null)]
    [InlineData("link?nothing", null)]
    [InlineData("", null)]
    public void Only_the_first_deferred_deep_link_is_reported(string target, string? expected)
    {
        _sdk.DefferedDeepLinkCallback(new("", target, ""));
        _sdk.DefferedDeepLinkCallback(new("", "link?late=1", ""));
        Assert.Equal(expected == null ? [] : [expected], _attribution.Sent);
    }

    [Theory]
    [InlineData("link?subtype=3&type=5", null, "3")]
    [InlineData("link?type", null, null)]
    [InlineData("a=1", "x?type=9&b=2", "9")]
    [InlineData("", "x&type=9=8", "9")]
    [InlineData("type=1", "x&type=9", "1")]
    [InlineData("", null, null)]
    public void A_value_is_read_from_the_deep_link(string attributed, string? opened, string? value)
    {
        (_attribution.DeepLink, _sdk.DeeplinkURL) = (attributed, opened);
        Assert.Equal(value, _sdk.GetDeeplinkDataParemer("type", '&'));
    }

    [Fact]
    public void Events_of_the_social_kit_wait_for_its_start()
    {
        _sdk.SetFacebookAutoEventsEnable(true);
        _sdk.InitFacebook();
        Assert.False(_social.LogsEvents);
        _social.Begin!();
        Assert.True(_social.LogsEvents);
        Assert.Equal(1, Preferences.GetInt("fb_deep_link"));
        _sdk.SetFacebookAutoEventsEnable(false);
        Assert.False(_social.LogsEvents);
    }

    [Fact]
    public void Reminders_are_scheduled_on_leaving_and_cancelled_on_return()
    {
        var (before, notes) = (AndroidNotificationSender.Service, new NotificationList());
        AndroidNotificationSender.Service = notes;
        var films = new SceneObject("films").AddComponent<Vellaro.Match3.Managers.VLADManager>();
        try
        {
            _sdk.Init();
            SignalBus.OnApplicationPause!(true);
            Assert.Equal([23, 167], notes.Scheduled.Select(n => n.Info.day * 24 + n.Info.hour));
            SignalBus.OnApplicationPause(false);
            Assert.Empty(notes.Scheduled);
        }
        finally
        {
            (SignalBus.OnApplicationPause, SignalBus.OnHttpFailed, AndroidNotificationSender.Service) = (null, null, before);
            EngineObject.DestroyNow(films.Object);
        }
    }

    private sealed class FakeAttribution : IAttributionKit
    {
        public List<string> Sent { get; } = [];
        public string DeepLink { get; set; } = "";
        public void Send(AttributionEvent report) => Sent.Add(string.Join(' ', report.Parameters.Select(p => $"{p.Key}={p.Value}")));
    }
}
