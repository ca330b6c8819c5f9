/*
 * Runs two once-a-second countdowns, one for the player and one for the other side, that share one
 * panel and one set of digits. The two Show methods go through Start, which sets a deadline and
 * starts a loop of Tick calls. A tick checks that its countdown still applies, pauses the clock
 * and input, and draws the time left. StopCount ends a loop and gives input back only if the other
 * loop isn't playing. Init must run before a countdown is requested, since Start does nothing
 * without the controller.
 */
namespace Vellaro.Match3.Views;

/// <summary>The panel that counts down while a side is disconnected. Meanwhile the clock is paused and the board takes no input.</summary>
public class UITimeoutCountView : MonoBase
{
    [Field] private Image _minuteTensImg = null!;
    [Field] private Image _minuteUnitsImg = null!;
    [Field] private Image _secondTensImg = null!;
    [Field] private Image _secondUnitsImg = null!;
    [Field] private Sprite[] _numSprites = [];
    [Field] private Label _tipText = null!;
    [Field] private Label _tipsTextState = null!;

    /// <summary>The player's own background, then the opponent's.</summary>
    [Field] private SceneObject[] _timeBg = [];

    /// <summary>
    /// Both loops may run at once. These fields aren't cleared when a loop is killed, so IsPlaying,
    /// not null, tells whether a side is still counting.
    /// </summary>
    private Tween? _userCountTweener;
    private Tween? _otherCountTweener;
    private Match3Controller? _match3Controller;
    private LevelPresenter? _levelPresenter;

    public override void Init()
    {
        _match3Controller = Match3Controller.Instance;
        _levelPresenter = _match3Controller?.LevelPresenter;
    }

    public void ShowOtherTimeoutCount(int timeLeft)
    {
        VLDebug.Log($"ShowOtherTimeoutCount:{timeLeft}");
        Start(false, timeLeft);
    }

    public void ShowUserTimeoutCount(int timeLeft)
    {
        VLDebug.Log($"ShowUserTimeoutCount:{timeLeft}");
        Start(true, timeLeft);
    }

    public void HideOtherTimeoutCount()
    {
        VLDebug.Log("HideOtherTimeoutCount:");
        StopCount(false);
        Close();
    }

    public void HideUserTimeoutCount()
    {
        VLDebug.Log("HideUserTimeoutCount:");
        StopCount(true);
        Close();
    }

    /// <summary>
    /// Shows 00:00 for the delay before closing. `onComplete` runs even when Close leaves the panel
    /// open for a countdown that is still playing.
    /// </summary>
    public void DelayHideUserTimeoutCount(float delay, Action? onComplete)
    {
        VLDebug.Log("DelayHideUserTimeoutCount:");
        StopCount(true);
        ShowCount(0);
        TansyTools.Instance.TLateExec(Object, delay, () =>
        {
            Close();
            onComplete?.Invoke();
        });
    }

    /// <summary>Stays open while either countdown is still running.</summary>
    public override void Close()
    {
        // The player's countdown takes precedence when both run, the same choice that Tick makes
        // for the digits.
        if (_userCountTweener is { IsPlaying: true })
            ShowBackground(true);
        else if (_otherCountTweener is { IsPlaying: true })
            ShowBackground(false);
        else
            Object.SetActive(false);
    }

    protected override void OnDestroyed()
    {
        StopCount(true);
        StopCount(false);
        base.OnDestroyed();
    }

    private void Start(bool isUser, int timeLeft)
    {
        if (_match3Controller == null)
            return;
        ShowBackground(isUser);
        var hasMate = ConfigStateManager.Instance.BattleType == BattleType.TeamSoloMode;
        // In team mode the other side is a mate, so the state text speaks of connecting instead of
        // winning or losing.
        _tipText.Text = Localized(isUser ? "battle.tip.waiting.connection" : hasMate ? "battle.tip.waitingformate" : "battle.tip.waitingforopponent");
        _tipsTextState.Text = Localized(hasMate ? "battle.tip.waiting.connect"
            : isUser ? "battle.tip.waiting.lose" : "battle.tip.waiting.win");
        // Kills this side's earlier loop before its field is overwritten; otherwise that loop
        // would go on ticking towards its old deadline with no reference left to stop it.
        StopCount(isUser);
        // A fixed end time keeps the countdown right even if ticks come late.
        var end = Time.UtcNow + TimeSpan.FromSeconds(timeLeft);
        var loop = _tansyTools.DOLoopExec(1f, () => Tick(isUser, end), false);
        if (isUser)
            _userCountTweener = loop;
        else
            _otherCountTweener = loop;
        Open();
    }

    private void Tick(bool isUser, DateTimeOffset end)
    {
        // Once the match has ended, the player's countdown stops at once, but the other side's
        // goes on until the result has been received.
        if (_match3Controller?.IsEndState() == true && (isUser || _levelPresenter?.IsResultRecv == true))
        {
            Hide(isUser);
            return;
        }
        var left = (end - Time.UtcNow).TotalSeconds;
        if (left <= 0)
        {
            SignalBus.OnTimeoutCountComplete?.Invoke(isUser);
            // The player's loop is killed directly, so the panel stays open and input isn't given
            // back. The other side's goes through StopCount and Close, which may do both.
            if (isUser)
            {
                _userCountTweener?.Kill();
                return;
            }
            StopCount(false);
            Close();
            return;
        }
        if (!_levelPresenter.Alive())
            return;
        if (!(isUser ? _levelPresenter.IsUserTimeoutCountdown : _levelPresenter.IsOpTimeoutCountdown))
        {
            Hide(isUser);
            return;
        }
        // Repeated on each tick, so a clock or input that was started again in the meantime is
        // stopped by the next one.
        SignalBus.OnPauseTime?.Invoke();
        _match3Controller?.UIBattlePresenter?.StopUIInput();
        _match3Controller?.UIBattlePresenter?.CloseUIInput();
        _match3Controller?.StopCheckInput();
        var seconds = (int)Math.Round(left, MidpointRounding.ToEven);
        // The other side's loop keeps running but leaves the digits alone while the player's is
        // playing.
        if (isUser || _userCountTweener is not { IsPlaying: true })
            ShowCount(seconds);
        if (isUser)
            _netService.UserTimeoutCount = seconds;
    }

    private void Hide(bool isUser)
    {
        if (isUser)
            HideUserTimeoutCount();
        else
            HideOtherTimeoutCount();
    }

    private void StopCount(bool isUser)
    {
        (isUser ? _userCountTweener : _otherCountTweener)?.Kill();
        var otherStillCounts = (isUser ? _otherCountTweener : _userCountTweener) is { IsPlaying: true };
        if (!otherStillCounts && MayPlayAgain(_match3Controller))
        {
            _match3Controller!.UIBattlePresenter!.StartUIInput();
            _match3Controller.UIBattlePresenter.OpenUIInput();
            _match3Controller.StartCheckInput();
        }
    }

    /// <summary>
    /// The pattern also proves that the controller and its presenter exist, which StopCount relies
    /// on when it uses them without checks.
    /// </summary>
    private bool MayPlayAgain(Match3Controller? controller) =>
        controller is { Exists: true, FsmOwner: not null, UIBattlePresenter: { Exists: true } hud }
        && _netService.IsSelfTurn() && hud.GetRoundTimeLeft() != -1f && controller.IsAwaitingTouch;

    private void ShowBackground(bool isUser)
    {
        // Reads as (i == 0) == isUser: the first background shows for the player, the rest for the
        // opponent.
        for (var i = 0; i < _timeBg.Length; i++)
            _timeBg[i].SetActive(i == 0 == isUser);
    }

    private void ShowCount(int seconds)
    {
        seconds = Math.Max(0, seconds);
        // 754 seconds give 1, 2, 3 and 4, shown as 12:34. From 6000 seconds up the first digit
        // stays at 9, since there is no single digit for ten or more.
        Show(_minuteTensImg, seconds < 6000 ? seconds / 600 : 9);
        Show(_minuteUnitsImg, seconds / 60 % 10);
        Show(_secondTensImg, seconds % 60 / 10);
        Show(_secondUnitsImg, seconds % 10);
    }

    private void Show(Image image, int digit)
    {
        if (image.Alive() && digit < _numSprites.Length)
            image.Sprite = _numSprites[digit];
    }

    private string Localized(string key) => _tansyTools.GetLocalizedString(key);
}
