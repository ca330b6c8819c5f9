using Vellaro.Match3;
using Vellaro.Match3.Datas;
using Vellaro.Match3.Services;
using static Vellaro.Tests.Battle.BattleScreen;

namespace Vellaro.Tests.Battle;

public sealed class RoundBannerTests : IDisposable
{
    private readonly BattleScreen _screen = new();
    private readonly List<(string Sound, double At)> _heard = [];
    private readonly double _start = Time.Now;

    public RoundBannerTests()
    {
        SignalBus.OnPlayAudio += Hear;
        // Stops the battle, so that no other banner appears.
        Controller.FsmOwner.Enabled = false;
        SignalBus.OnStopTime!();
    }

    public void Dispose()
    {
        SignalBus.OnPlayAudio -= Hear;
        _screen.Dispose();
    }

    /// <summary>Out of three rounds. The battle continues when the banner has had its time.</summary>
    [Theory]
    [InlineData(true, 1, 1, "VS_Round1@0.1 VS_yt@1", 2.2, "round/word")]
    [InlineData(true, 2, 1, "VS_yt@0.1", 1, "round/word")]
    [InlineData(false, 2, 2, "VS_ot@0.1", 1, "turn")]
    [InlineData(false, 3, 1, "VS_fr@0.1 VS_ot@1", 2.2, "round/final")]
    public void A_banner_announces_each_round_and_turn_with_its_sounds(bool isUser, int round, int side, string sounds, double seconds, string shown)
    {
        var done = 0;
        Show(isUser, round, side, () => done++);
        Pass(seconds - 0.05);
        Assert.Equal(0, done);
        Pass(0.1);
        Assert.Equal(1, done);
        Assert.Equal(sounds, string.Join(' ', _heard.Select(h => FormattableString.Invariant($"{h.Sound}@{Math.Round(h.At - _start, 1)}"))));
        Assert.True(Find("banner/" + shown).ActiveInHierarchy);
    }

    [Fact]
    public void The_battle_continues_soon_after_a_banner_is_hidden()
    {
        var done = false;
        Show(true, 1, 1, null);
        Pass(3);
        Hud.EndRoundTip(() => done = true);
        Pass(0.2);
        Assert.False(done);
        Pass(0.1);
        Assert.True(done);
    }

    /// <summary>The notice used to cover the board for the whole turn, and its timer then treated the other player as gone.</summary>
    [Theory]
    [InlineData(0.5, false)]
    [InlineData(2, true)]
    public void The_waiting_notice_disappears_when_the_other_side_is_ready(double seconds, bool isNoticed)
    {
        Net.PlayType = PlayType.NetPlayer;
        Show(false, 1, 2, null);
        Net.RoundReady.IsUserReady = Net.RoundReady.IsAnimReady = true;
        Controller.LevelPresenter.GotoNextRound();
        Pass(seconds);
        Assert.Equal(isNoticed, Find("banner/waiting").ActiveInHierarchy);
        Net.RoundReady.IsServerReady = true;
        Controller.LevelPresenter.GotoNextRound();
        Pass(2);
        Assert.False(Find("banner/waiting").ActiveInHierarchy);
    }

    /// <summary>In lessons each side is handed its moves: tokens fly into the counters, which fill up when the last one lands.</summary>
    [Fact]
    public void In_lessons_the_moves_are_handed_out_one_by_one()
    {
        var (log, effects, done) = (new List<string>(), Controller.LevelPresenter.FXPresenter!, false);
        SignalBus.OnLogTutorial = log.Add;
        PersistentService.Instance.SaveTutorialLevel(2);
        int Tokens() => effects.Transform.Children.Count(t => t.Object.ActiveSelf && t.Name.StartsWith("FX_ExtraStep", StringComparison.Ordinal));
        try
        {
            BattleInfo.UserInfo!.Step = 0;
            Hud.UpdateStep();
            BattleInfo.UserInfo.Step = 2;
            Show(true, 2, 1, null);
            Pass(2.8);
            Hud.EndRoundTip(() => done = true);
            Pass(1);
            Assert.Equal((4, false, false), (Tokens(), done, Find("user/blue/steps/two/move").ActiveSelf));
            Pass(2);
            Assert.Equal((true, true), (done, Find("user/blue/steps/two/move").ActiveSelf));
            Pass(1.5);
            Assert.Equal((0, "L2_R2_S1"), (Tokens(), Assert.Single(log)));
        }
        finally
        {
            PersistentService.Instance.SaveTutorialLevel(5);
        }
    }

    /// <summary>A player who never answers has left; one who answers in time has not.</summary>
    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void A_rival_who_never_confirms_the_next_round_has_left(bool answers, int timeouts)
    {
        var gone = new List<bool>();
        SignalBus.OnTimeoutCountComplete = gone.Add;
        Hud.ShowRoundTipWaiting();
        Assert.True(Find("banner/waiting").ActiveInHierarchy);
        Pass(49);
        Assert.Empty(gone);
        if (answers)
            SignalBus.OnStopRoundSwitchWaiting!();
        Pass(60);
        Assert.Equal(timeouts, gone.Count(isUser => !isUser));
    }

    private static void Show(bool isUser, int round, int side, Action? onComplete)
    {
        BattleInfo.InitInfo!.rounds = 3;
        if (isUser)
            Hud.ShowUserRoundTip(round, side, 3, onComplete);
        else
            Hud.ShowOpRoundTip(round, side, 3, onComplete);
    }

    private void Hear(string sound) => _heard.Add((sound, Time.Now));
}
