using Vellaro.Match3;
using Vellaro.Match3.Managers;
using Vellaro.Match3.Services;
using Vellaro.Match3.Views;
using Vellaro.Tests.Data;
using Vellaro.Tools;
using LoginRecord = Vellaro.Match3.LuaDatas.SLoginResult;

namespace Vellaro.Tests;

public sealed class FilmTests : IDisposable
{
    private readonly SceneObject _scene = new("scene");
    private readonly Market _market = new();
    private readonly VLADManager _films;
    private readonly List<string> _log = [];

    public FilmTests()
    {
        if (!OrrinMainThreadDispatcher.Exists())
            _scene.AddComponent<OrrinMainThreadDispatcher>();
        Defines.HttpVal.Uri = "http://127.0.0.1/";
        _films = _scene.AddComponent<VLADManager>();
        _films.Use(new ISADAgent(_market));
        _films.OnRewardClose += (_, _) => _log.Add("closed");
    }

    public void Dispose()
    {
        EngineObject.DestroyNow(_scene);
        Defines.HttpVal.Uri = "";
    }

    /// <summary>News arrives on another thread, and takes effect in the next step.</summary>
    private static void Tell(Action news)
    {
        var thread = new Thread(() => news());
        thread.Start();
        thread.Join();
        GameLoop.Steps(2);
    }

    private void Show()
    {
        Tell(() => _market.RewardAvailable!(true));
        _films.ShowReward("here", "test", () => _log.Add("paid"), () => _log.Add("back"));
    }

    [Fact]
    public void A_video_pays_once_if_watched_and_always_returns_to_the_game()
    {
        Show();
        Assert.True(AudioOut.IsMuted);
        Assert.False(_films.IsInterReady("here") || _films.IsRewardReady("here"));
        _films.ShowReward("there", "test", () => _log.Add("taken"), () => _log.Add("busy"));
        Tell(_market.RewardGranted! + _market.RewardClosed);
        Show();
        Tell(_market.RewardClosed!);
        Show();
        Tell(_market.RewardShowFailed!);
        _films.ShowReward("here", "test", () => _log.Add("paid"), () => _log.Add("back"));
        Assert.Equal(["busy", "paid", "closed", "back", "closed", "back", "back", "back"], _log);
        Assert.False(AudioOut.IsMuted);
    }

    [Fact]
    public void What_an_ad_brings_in_is_reported_where_the_player_came_from()
    {
        var (before, kit) = (VLSDKManager.Attribution, new Attribution());
        VLSDKManager.Attribution = kit;
        Tell(() => _market.Shown!(new(0.02, "net", "unit", "here", "one")));
        VLSDKManager.Attribution = before;
        Assert.Equal(new AdRevenue("ironsource_sdk", 0.02, "USD", "net", "unit", "here"), kit.Revenue);
    }

    private sealed class Attribution : IAttributionKit
    {
        public AdRevenue? Revenue;
        public string DeepLink => "";
        public void Send(AttributionEvent report) { }
        public void Send(AdRevenue revenue) => Revenue = revenue;
    }

    /// <summary>If the video breaks off, it is not the player's fault.</summary>
    [Theory]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void A_built_in_video_reports_once_whether_it_counts(bool isLeft, bool counts)
    {
        var log = new List<bool>();
        var film = new SceneObject("film").AddComponent<UIFilmView>();
        film.OnClosed = log.Add;
        if (isLeft)
            film.Finish(false);
        EngineObject.DestroyNow(film.Object);
        Assert.Equal([counts], log);
    }

    [Fact]
    public void Failed_videos_are_loaded_again_after_growing_pauses()
    {
        var agent = new ISADAgent(_market);
        Assert.Equal([0, 5, 10, 15, 20, 25, 0], Enumerable.Range(0, 7).Select(_ => agent.CalculateRetryDuration(0)));
        var loads = _market.Loads;
        Tell(() => _market.InterLoadFailed!(7));
        Assert.Equal(loads + 1, _market.Loads);
        Tell(() => _market.InterLoadFailed!(508));
        GameLoop.Steps(60 * 6);
        Assert.Equal(loads + 1, _market.Loads);
    }

    /// <summary>Every fourth, third or single battle, depending on the player's record trophies. Buyers are spared for a long
    /// time.</summary>
    [Theory]
    [InlineData(1600, 0, 0, 0, "")]
    [InlineData(2000, 0, 0, 0, "4 8")]
    [InlineData(3000, 0, 0, 0, "3 6 9")]
    [InlineData(4000, 0, 0, 0, "1 2 3 4 5 6 7 8 9")]
    [InlineData(4000, 2, 15, 49, "")]
    [InlineData(2000, 2, 15, 50, "4 8")]
    public void Videos_between_battles_depend_on_trophies_and_purchases(int cups, int payLevel, int days, int games, string battles)
    {
        foreach (var key in new[] { ADTradeManager.Key_AD_Inter_Cd_Time, ADTradeManager.Key_AD_Inter_GameTimes })
            Preferences.DeleteKey(key);
        (ConfigResourceLoader.Instance.Inter_Cup, ConfigResourceLoader.Instance.Inter_Level) = ([1700, 2900, 3800], [3, 2, 1]);
        var scripts = TestScripts.Start().Env!;
        scripts.DoString($"user = {{ payTime = {days}, payGameCount = {games}, team = {{ max_cup = {cups} }} }}");
        HttpService.Instance.LoginResult = scripts.Global.Get<LoginRecord>("user");
        VLIAPManager.Instance.PayLevel = payLevel;
        try
        {
            Assert.Equal(battles, string.Join(' ', Enumerable.Range(1, 9).Where(_ => ADTradeManager.Instance.GameOverShowInter())));
        }
        finally
        {
            VLIAPManager.Instance.PayLevel = 0;
            HttpService.Instance.LoginResult = null;
        }
    }

    private sealed class Market : IAdMediation
    {
#pragma warning disable CS0067 // Not every test uses all events.
        public Action? InterReady, InterShowFailed, InterClicked, InterClosed, RewardGranted, RewardClosed, RewardShowFailed, RewardClicked, BannerClicked, BannerPresented;
        public Action<int>? InterLoadFailed;
        public Action<bool>? RewardAvailable;
        public Action<AdImpression?>? Shown;
        event Action? IAdMediation.InterReady { add => InterReady += value; remove => InterReady -= value; }
        event Action? IAdMediation.InterShowFailed { add => InterShowFailed += value; remove => InterShowFailed -= value; }
        event Action? IAdMediation.InterClicked { add => InterClicked += value; remove => InterClicked -= value; }
        event Action? IAdMediation.InterClosed { add => InterClosed += value; remove => InterClosed -= value; }
        event Action? IAdMediation.RewardGranted { add => RewardGranted += value; remove => RewardGranted -= value; }
        event Action? IAdMediation.RewardClosed { add => RewardClosed += value; remove => RewardClosed -= value; }
        event Action? IAdMediation.RewardShowFailed { add => RewardShowFailed += value; remove => RewardShowFailed -= value; }
        event Action? IAdMediation.RewardClicked { add => RewardClicked += value; remove => RewardClicked -= value; }
        event Action? IAdMediation.BannerClicked { add => BannerClicked += value; remove => BannerClicked -= value; }
        event Action? IAdMediation.BannerPresented { add => BannerPresented += value; remove => BannerPresented -= value; }
        event Action<int>? IAdMediation.InterLoadFailed { add => InterLoadFailed += value; remove => InterLoadFailed -= value; }
        event Action<bool>? IAdMediation.RewardAvailable { add => RewardAvailable += value; remove => RewardAvailable -= value; }
        event Action<AdImpression?>? IAdMediation.Shown { add => Shown += value; remove => Shown -= value; }
#pragma warning restore CS0067
        public int Loads;

        public void SetConsent(bool isGiven) { }
        public void SetMetaData(string key, string value) { }
        public void TrackNetwork() { }
        public void Init(string key) { }
        public void LoadInter() => Loads++;
        public void ShowInter(string place) { }
        public void ShowReward(string place) { }
        public void LoadBanner() { }
        public void DestroyBanner() { }
        public void SetUserId(string uid) { }
        public void SetPaused(bool isPaused) { }
    }
}
