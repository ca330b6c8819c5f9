using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>The banner that announces a round and whose turn it is.</summary>
public class UIRoundTipView : Component
{
    /// <summary>After this many seconds without the next round, the opponent counts as gone.</summary>
    private const int _maxWaitingTime = 50;

    [Field] protected Transform? _containerTsfm;
    [Field] private Sprite[] _numSprites = [];
    [Field] private Image? _roundNumImg;
    [Field] private Image? _roundImg;
    [Field] private Image? _finalRoundImg;
    [Field] private Image? _turnImg;
    [Field] private Label? _waiting;
    [Field] private Sprite? _userTurnSprite;
    [Field] private Sprite? _otherTurnSprite;
    [Field] private Sprite? _otherGiveupSprite;

    private ClipPlayer? _animPlayer;
    private string _curAnim = "";
    private Routine? _waitingHandle;
    private DateTimeOffset _preWaitingTime;
    private bool _isWaitingAvailable;
    private Action? _stopWaiting;

    public bool isPlayingAni;

    // Looked up when needed: a mode's banner has its own setup but still inherits the other banners.
    private ClipPlayer? _anim => _animPlayer ??= GetComponent<ClipPlayer>();
    private static Match3Controller? _match3Controller => Match3Controller.Instance;
    private static BattleDatas _battleConfig => _match3Controller?.BattleConfig ?? BattleDatas.Default;
    private static TansyTools _tansyTools => TansyTools.Instance;

    public virtual void Init() => SignalBus.OnStopRoundSwitchWaiting = _stopWaiting = StopWaitingCount;

    public virtual void ShowCustomTip(string addressableKey, Action? onComplete)
    {
        if (Assets.Load<Sprite>(addressableKey) is { } sprite && _turnImg.Alive())
        {
            _turnImg.Sprite = sprite;
            _turnImg.SetNativeSize();
        }
        ShowTurn(null, onComplete);
    }

    public virtual void OnlyShowTureTip(bool isUser, Action? onComplete)
    {
        SetTurnSprite(isUser);
        ShowTurn(isUser, onComplete);
    }

    public virtual Transform? GetMiddleImageTransform() => _turnImg?.Transform;

    public virtual Vector3 GetMiddleImageLocalPositionInverseParent(Transform parent) =>
        parent.ToLocalPoint(_turnImg.OrNone()?.Transform.Position ?? Vector3.Zero);

    public virtual void ShowTip(bool isUser, int roundIndex, int sideIndex, int totalRound, Action? onComplete)
    {
        SetTurnSprite(isUser);
        Begin();
        var rounds = BattleInfo.InitInfo?.rounds ?? totalRound;
        var isFinal = roundIndex >= rounds;
        _roundImg.OrNone()?.Object.SetActive(!isFinal);
        _roundNumImg.OrNone()?.Object.SetActive(!isFinal);
        _finalRoundImg.OrNone()?.Object.SetActive(isFinal);
        if (!isFinal && _numSprites.Length > 0 && _roundNumImg.Alive())
            _roundNumImg.Sprite = _numSprites[Math.Clamp(roundIndex, 1, _numSprites.Length) - 1];

        var tutorialLevel = PersistentService.Instance.LoadTutorialLevel();
        var config = _battleConfig;
        if (sideIndex == 1 && (roundIndex == 1 || roundIndex == rounds || tutorialLevel < 5))
        {
            Play("Default");
            Later(config.Round_TurnDuration, onComplete);
            SoundAfter(config.Round_Turn_RoundAudioDelay, isFinal || roundIndex > 4 ? "VS_fr" : $"VS_Round{roundIndex}");
            SoundAfter(config.Round_Turn_TurnAudioDelay, TurnSound(isUser));
        }
        else if (sideIndex == 1)
        {
            Play("RoundTurn");
            Later(config.RoundTurnDuration, onComplete);
            SoundAfter(config.RoundTurnAudioDelay, TurnSound(isUser));
        }
        else
        {
            Play("Turn");
            Later(config.TurnDuration, onComplete);
            SoundAfter(config.TurnAudioDelay, TurnSound(isUser));
        }
        if (tutorialLevel < 5)
            SignalBus.OnLogTutorial?.Invoke($"L{tutorialLevel}_R{roundIndex}_S{sideIndex}");
    }

    public virtual void ShowOpponentGiveUp(Action? onComplete)
    {
        if (_turnImg.Alive())
            _tansyTools.SetLocalizedSpriteEvent(_turnImg, "Settle_OpponentGiveup", "BattleSpriteTable", true);
        Begin();
        Play("Turn");
        Later(1.25f, () => _anim?.Play("EndTurn"));
        Later(1.75f, () =>
        {
            isPlayingAni = false;
            _curAnim = "EndTurn";
            onComplete?.Invoke();
        });
    }

    public virtual void HideTip(Action? onComplete)
    {
        isPlayingAni = false;
        // The banner's exit animation doesn't move the waiting text.
        _waiting.OrNone()?.Object.SetActive(false);
        Routines.Start(IEHideTip(onComplete), Object);
    }

    protected virtual IEnumerator IEHideTip(Action? onComplete)
    {
        var started = Time.Now;
        switch (_curAnim)
        {
            case "Default" or "RoundTurn" when PersistentService.Instance.LoadTutorialLevel() < 5:
                yield return IETutorialHide();
                break;
            case "Default" or "RoundTurn":
                _anim?.Play("EndRound");
                break;
            case "Turn":
                _anim?.Play("EndTurn");
                break;
        }
        var left = _battleConfig.TipHideRecallDelay - (Time.Now - started);
        if (left > 0)
            yield return Wait.Seconds(left);
        onComplete?.Invoke();
    }

    private IEnumerator IETutorialHide() => new StepTokens(this, _match3Controller, _battleConfig, _containerTsfm, _anim).Run();

    public virtual void ShowWaiting()
    {
        _waiting.OrNone()?.Object.SetActive(true);
        Object.SetActive(true);
        StopRoutine(_waitingHandle);
        _waitingHandle = StartRoutine(WatchWaiting());
    }

    public virtual void StopWaitingCount()
    {
        _isWaitingAvailable = false;
        if (Object.ActiveInHierarchy)
            StopRoutine(_waitingHandle);
    }

    protected override void OnDestroyed()
    {
        StopRoutine(_waitingHandle);
        if (_stopWaiting != null && SignalBus.OnStopRoundSwitchWaiting == _stopWaiting)
            SignalBus.OnStopRoundSwitchWaiting = null;
        Routines.StopAll(Object);
    }

    private IEnumerator WatchWaiting()
    {
        _isWaitingAvailable = true;
        _preWaitingTime = Time.UtcNow;
        while (_isWaitingAvailable)
        {
            yield return Wait.Seconds(1);
            if ((Time.UtcNow - _preWaitingTime).TotalSeconds < _maxWaitingTime)
                continue;
            SignalBus.OnTimeoutCountComplete?.Invoke(false);
            _preWaitingTime = Time.UtcNow;
            yield break;
        }
    }

    private void SetTurnSprite(bool isUser)
    {
        if (!_turnImg.Alive())
            return;
        var word = (isUser, ConfigStateManager.Instance.BattleType) switch
        {
            (true, BattleType.SoloMode) => "Game_Go",
            (true, _) => "Game_YourTurn",
            (_, BattleType.TeamSoloMode) => "Game_MateTurn",
            _ => "Game_OpponentTurn",
        };
        _tansyTools.SetLocalizedSpriteEvent(_turnImg, word, "BattleSpriteTable", true);
    }

    private void ShowTurn(bool? isUser, Action? onComplete)
    {
        Begin();
        Play("Turn");
        Later(_battleConfig.TurnDuration, onComplete);
        if (isUser is { } side)
            SoundAfter(_battleConfig.TurnAudioDelay, TurnSound(side));
    }

    private void Begin()
    {
        isPlayingAni = true;
        Object.SetActive(true);
        _anim?.Stop();
        _waiting.OrNone()?.Object.SetActive(false);
    }

    private void Play(string state)
    {
        _curAnim = state;
        _anim?.Play(state);
    }

    private static string TurnSound(bool isUser) => isUser ? "VS_yt" : "VS_ot";
    private void SoundAfter(float seconds, string name) => Later(seconds, () => SignalBus.OnPlayAudio?.Invoke(name));

    /// <summary>Anything still pending is dropped if the banner is hidden early.</summary>
    private void Later(float seconds, Action? action)
    {
        if (action != null)
            _tansyTools.DOLateExec(seconds, Object, action);
    }
}
