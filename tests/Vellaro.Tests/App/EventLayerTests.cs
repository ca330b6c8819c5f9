using System.Text.Json.Nodes;
using Vellaro.Match3;
using Vellaro.Match3.Managers;
using Vellaro.Match3.Services;
using Vellaro.Tests.Http;
using Vellaro.Tools;

namespace Vellaro.Tests.App;

/// <summary>From the game's reports to the event log, with a clock controlled by the test.</summary>
public sealed class EventLayerTests : IDisposable
{
    private readonly TestFolder _folder = new();
    private readonly StandingClock _clock = new("2030-05-01T12:00:00");
    private readonly VLStatisticsManager _layer;

    public EventLayerTests()
    {
        // Another test may have left its player behind, and those who listen to its reports.
        HttpService.GetInstance()?.Dispose();
        LeaveLogs();
        Consent.IsGiven = true;
        Defines.HttpVal.CountryCode = "DE";
        _layer = new SceneObject("layer").AddComponent<VLStatisticsManager>();
    }

    public void Dispose()
    {
        Preferences.SetInt("VLLastDurationUploaded", 1);
        EngineObject.DestroyNow(_layer.Object);
        Consent.IsGiven = false;
        ThinkingDataManager.Instance.Destroy();
        Defines.HttpVal.CountryCode = "";
        LeaveLogs();
        _clock.Dispose();
        // The next test's folder would get what isn't written yet.
        EventLog.Save();
        _folder.Dispose();
    }

    private static void LeaveLogs() =>
        (SignalBus.OnLogConstant, SignalBus.OnLogCustom, SignalBus.OnLogEvents, SignalBus.OnLogTutorial, SignalBus.OnLogD1Player) = (null, null, null, null, null);

    private void Start()
    {
        ((EnSDK)VLSDKManager.Instance.SDK).InitFirebase();
        _layer.Init();
    }

    /// <summary>The channel's events since the last call, as "name key=value ...".</summary>
    private static string[] Reported(string channel)
    {
        EventLog.Save();
        if (!Directory.Exists(EventLog.Folder))
            return [];
        var lines = Directory.GetFiles(EventLog.Folder).SelectMany(File.ReadLines).Select(line => JsonNode.Parse(line)!).Where(line => $"{line["to"]}" == channel)
            .Select(line => string.Join(' ', [$"{line["event"]}", .. line["with"]?.AsObject().Select(pair => $"{pair.Key}={pair.Value}") ?? []])).ToArray();
        Directory.Delete(EventLog.Folder, true);
        return lines;
    }

    [Fact]
    public void Every_event_for_attribution_has_its_own_token()
    {
        var names = Enum.GetValues<StatisticsEventType>().Select(AdjustAgent.NameOf).OfType<string>().ToList();
        Assert.NotEmpty(names);
        Assert.Equal(names.Count, names.Select(name => BuildTokens.Of(name)).Distinct().Count());
    }

    [Fact]
    public void Events_named_once_are_reported_once_and_passed_to_the_other_kits()
    {
        Start();
        foreach (var type in new[]
        {
            StatisticsEventType.video_show, StatisticsEventType.zo_rumble1_once, StatisticsEventType.zo_rumble1_once, StatisticsEventType.zo_ios_1002_once,
            StatisticsEventType.device_connect,
        })
            SignalBus.OnLogConstant!(StatisticsType.Adjust, type, []);
        SignalBus.OnLogConstant!(StatisticsType.Plovers, StatisticsEventType.video_show, []);
        SignalBus.OnLogConstant(StatisticsType.Adjust, StatisticsEventType.iap_success, new() { ["orderId"] = "A1", ["currency"] = "EUR", ["money"] = 4_990_000L });
        Assert.Equal(["video_show", "zo_rumble1_once", "iap_success trans_id=A1 revenue=4.99 revenue_currency=EUR"], Reported("attribution"));
        Assert.True(LocalDataManager.Instance.GetAdjustEventState("zo_ios_1002_once"));
        SignalBus.OnLogConstant(StatisticsType.Adjust, StatisticsEventType.video_tap, new() { ["value"] = 3 });
        Assert.Equal(["video_tap value=3 currency=USD"], Reported("mobile"));
    }

    [Theory]
    [InlineData(0, "")]
    [InlineData(1, "retention_1")]
    [InlineData(6, "retention_7")]
    [InlineData(7, "")]
    [InlineData(29, "retention_30")]
    public void Returning_players_are_reported_by_days_since_their_first(int days, string expected)
    {
        new AdjustAgent().Init();
        _clock.Move(days * 86_400);
        new AdjustAgent().Init();
        Assert.Equal(expected, string.Join(' ', Reported("attribution")));
    }

    [Fact]
    public void The_next_start_reports_the_length_of_an_interrupted_session()
    {
        Start();
        _clock.Move(400);
        GameLoop.Steps(5 * Time.StepsPerSecond + 2);
        Start();
        Assert.Equal(["Duration_5_10_Min"], Reported("mobile"));
        foreach (var seconds in new[] { 0, 60, 60.5, 1800, 1801 })
            _layer.LogGameTime(seconds, "Solo");
        Assert.Equal(["Solo_Duration_1_Min", "Solo_Duration_1_5_Min", "Solo_Duration_20_30_Min", "Solo_Duration_30_More_Min"], Reported("mobile"));
    }

    [Fact]
    public void A_statistics_channel_that_fails_to_start_does_not_stop_the_others()
    {
        var usual = VLStatisticsManager.NewAgents;
        var whole = new Heard();
        VLStatisticsManager.NewAgents = () => [(StatisticsType.Adjust, "first", new Heard { Fails = true }), (StatisticsType.Firebase, "second", whole)];
        try
        {
            _layer.Init();
            SignalBus.OnLogCustom!(StatisticsType.Adjust, "lost", []);
            SignalBus.OnLogCustom(StatisticsType.Firebase, "heard", []);
            Consent.IsGiven = false;
            SignalBus.OnLogCustom(StatisticsType.Firebase, "refused", []);
            Assert.Equal(["heard"], whole.Names);
        }
        finally
        {
            VLStatisticsManager.NewAgents = usual;
        }
    }

    [Fact]
    public void Mobile_events_wait_for_their_kit_and_respect_its_limits()
    {
        var sdk = (EnSDK)VLSDKManager.Instance.SDK;
        (var ready, sdk.FBApp) = (sdk.FBApp, null);
        var agent = new FirebaseAgent();
        agent.Init();
        agent.LogEvent("early", new() { ["flag"] = true, ["none"] = "", ["inner"] = new Dictionary<string, object>(), ["long"] = new string('x', 150) });
        agent.LogEvent("many", Enumerable.Range(0, 30).ToDictionary(i => $"k{i}", i => (object)i));
        Assert.Empty(Reported("mobile"));
        sdk.InitFirebase();
        GameLoop.Steps(2 * Time.StepsPerSecond);
        var lines = Reported("mobile");
        Assert.Equal(("early flag=true long=" + new string('x', 100), 25), (lines[0], lines[1].Count(sign => sign == '=')));
        sdk.FBApp = ready;
    }

    [Theory]
    [InlineData("DE", "EU")]
    [InlineData("UA", "RU")]
    [InlineData("CN", "SG")]
    [InlineData("", "EU")]
    public void The_country_decides_where_reports_go(string country, string region) => Assert.Equal(region, TDStatistics.RegionOf(country));

    [Fact]
    public void Named_events_wait_for_country_and_consent()
    {
        var client = new TDStatistics();
        client.LogEvent("before");
        client.StartAnalytics();
        Defines.HttpVal.CountryCode = "";
        client.LogEvent("nowhere");
        client.LogShopEvent("shop", "1,,3");
        Defines.HttpVal.CountryCode = "DE";
        client.LogEvent("with", new() { ["a"] = 1 }, new() { ["list"] = [1, "b"] });
        client.SendLogEvent(false);
        client.LogEvent("after");
        client.SendLogEvent(true);
        Assert.Equal(["shop_function", "with"], Reported("analytics").Select(line => line.Split(' ')[0]).Where(name => !name.StartsWith("auto")));
    }

    /// <summary>Lines that did not arrive are sent with the next ones; nothing is sent once the player has refused.</summary>
    [Fact]
    public void Reports_are_sent_only_to_the_configured_address_and_with_consent()
    {
        Assert.Null(EventPost.To("", "app"));
        Assert.Null(EventPost.To("http://somewhere.test/", "app"));
        var network = new FakeNetwork();
        network.Answer = _ => network.All.Count == 1 ? FakeNetwork.Refused : FakeNetwork.Ok("");
        HttpExchange.Network = network;
        Time.Use(new Hasty());
        var post = EventPost.To("https://reports.test/in", "app")!;
        post.Add("one");
        Assert.True(SpinWait.SpinUntil(() => network.All.Count == 2, 60_000));
        post.IsOpen = false;
        post.Add("two");
        Thread.Sleep(50);
        Assert.Equal(["one", "one"], network.All.Select(sent => sent.Body));
    }

    [Fact]
    public async Task Reports_made_before_the_address_is_known_or_at_exit_are_still_sent()
    {
        var network = new FakeNetwork { Answer = _ => FakeNetwork.Ok("") };
        HttpExchange.Network = network;
        var kit = new NotedAnalytics();
        kit.Track("install", null);
        Time.Use(new Hasty());
        kit.Start("app", "https://reports.test/in");
        Assert.True(SpinWait.SpinUntil(() => network.All.Count == 1, 60_000));
        Assert.Contains("\"install\"", network.All.Single().Body);

        // The pause between two batches is cut short at the end.
        Time.Use(new SteppedClock(DateTimeOffset.UnixEpoch));
        var post = EventPost.To("https://reports.test/in", "app")!;
        post.Add("last");
        await Task.Run(post.SendRest).WaitAsync(TimeSpan.FromMinutes(1));
        Assert.Equal("last", network.All.Last().Body);
    }

    [Fact]
    public void The_device_id_never_changes()
    {
        var first = new PloverSDKEnvironment(_folder["env"], "android").DeviceId!;
        Assert.Equal((36, first), (first.Length, new PloverSDKEnvironment(_folder["env"], "android").DeviceId));
        File.WriteAllText(_folder["env/ploversdk-cs/deviceid.txt"], "");
        Assert.Equal("", new PloverSDKEnvironment(_folder["env"], "android").DeviceId);
    }

    private sealed class Heard : IStatisticsAgent
    {
        public bool Fails { get; init; }
        public List<string> Names { get; } = [];
        public StatisticsType SType { get; set; }

        public void Init()
        {
            if (Fails)
                throw new InvalidOperationException("no kit");
        }

        public void LogEvent(StatisticsType sType, StatisticsEventType eType, Dictionary<string, object>? paramDict) { }
        public void LogEvent(StatisticsEventType eType, Dictionary<string, object>? paramDict) => Names.Add($"{eType}");
        public void LogEvent(string eventName) => Names.Add(eventName);
        public void LogEvent(string eventName, Dictionary<string, object>? paramDict) => Names.Add(eventName);
    }

    /// <summary>Ends all waits at once.</summary>
    private sealed class Hasty : TimeProvider
    {
        public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period) =>
            System.CreateTimer(callback, state, TimeSpan.FromMilliseconds(5), period);
    }
}
