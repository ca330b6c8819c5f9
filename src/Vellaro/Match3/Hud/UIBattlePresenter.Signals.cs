namespace Vellaro.Match3.Presenters;

/// <summary>Screen updates for the battle's signals: moves, scores, the end.</summary>
public partial class UIBattlePresenter
{
    private void InitCallbacks()
    {
        ClearCallbacks();
        SignalBus.OnSwipeSuccess += Match3_OnSwipeSuccess;
        SignalBus.OnUserStepAdded += Match3_OnUserStepAdded;
        SignalBus.OnOpStepAdded += Match3_OnOtherStepAdded;
        SignalBus.OnAddScore1 += Match3_OnAddScore1;
        SignalBus.OnAddScore += Match3_OnAddScore;
        SignalBus.OnEnergyAdded += Match3_OnEnergyAdded;
        SignalBus.OnCardUsed += Match3_OnCardUsed;
        SignalBus.OnCardCancelEnergy += Match3_OnCardCancel;
        SignalBus.OnCardWilllingCancel += Match3_OnCardCancel;
        SignalBus.OnGridPosSetComplete += Match3_OnGridPosSetComplete;
        SignalBus.OnOtherIcon += OtherIconFinish;
        SignalBus.OnSelfIcon += SelfIconFinish;
        SignalBus.OnSkillFinish += FinishSkill;
        SignalBus.OnOpenResult += ShowBattleResult;
    }

    private void ClearCallbacks()
    {
        SignalBus.OnSwipeSuccess -= Match3_OnSwipeSuccess;
        SignalBus.OnUserStepAdded -= Match3_OnUserStepAdded;
        SignalBus.OnOpStepAdded -= Match3_OnOtherStepAdded;
        SignalBus.OnAddScore1 -= Match3_OnAddScore1;
        SignalBus.OnAddScore -= Match3_OnAddScore;
        SignalBus.OnEnergyAdded -= Match3_OnEnergyAdded;
        SignalBus.OnCardUsed -= Match3_OnCardUsed;
        SignalBus.OnCardCancelEnergy -= Match3_OnCardCancel;
        SignalBus.OnCardWilllingCancel -= Match3_OnCardCancel;
        SignalBus.OnGridPosSetComplete -= Match3_OnGridPosSetComplete;
        SignalBus.OnOtherIcon -= OtherIconFinish;
        SignalBus.OnSelfIcon -= SelfIconFinish;
        SignalBus.OnSkillFinish -= FinishSkill;
        SignalBus.OnOpenResult -= ShowBattleResult;
    }

    /// <summary>An accepted swap costs its side a move, unless a perk covers the cost.</summary>
    public virtual void Match3_OnSwipeSuccess(bool needCost)
    {
        if (!needCost)
            return;
        if (SignalBus.OnStepDecrease is { } free)
        {
            free();
            return;
        }
        if (_netService.IsStepLocked)
            return;
        var isUser = _netService.IsSelfTurn();
        if (BattleSides.Of(isUser) is not { } info)
            return;
        info.Step--;
        PanelOf(isUser).UpdateStep(info.Step);
    }

    public virtual void Match3_OnUserStepAdded() => ShowStepAdded(true);
    public virtual void Match3_OnOtherStepAdded() => ShowStepAdded(false);

    public virtual void Match3_OnAddScore1(bool isUser)
    {
        PanelOf(isUser).AddScore1();
        SignalBus.OnPlayAudioOnce?.Invoke("VS_score", 1f);
    }

    public virtual void Match3_OnAddScore(bool isUser, int score)
    {
        PanelOf(isUser).AddScore(score);
        SignalBus.OnPlayAudioOnce?.Invoke("VS_score", 1f);
    }

    /// <summary>The collected score is added to the total after a moment without new points.</summary>
    public virtual void CheckApplyScore()
    {
        var isUser = _netService.IsSelfTurn();
        ref var pending = ref isUser ? ref _userScoreTweener : ref _otherScoreTweener;
        pending?.Kill();
        pending = _tansyTools.DOLateExec((float)ApplyScoreDelay, PanelOf(isUser).ApplyScore);
    }

    public virtual void ShowMatchOverAni()
    {
        EngineObject.DestroyNow(Scenes.FindByName("BattlePlayerInfoView(Clone)"));
        isJump = true;
        HideOtherRoundTip();
        HideUserActivate();
        HideOpActivate();
        _tansyTools.DOLateExec(_match3Controller?.BattleConfig?.SpecialOverAni ?? 0f, Object, () => SignalBus.OnOpenResult?.Invoke());
    }

    public virtual void ShowBattleResult()
    {
        SignalBus.OnOpenResult -= ShowBattleResult;
        VLDebug.Log("ShowBattleResult");
        if (BattleInfo.UserInfo is not { } user)
        {
            VLDebug.LogWarning("Skip Settle Animation....");
            return;
        }
        SignalBus.OnBattleNetEnd?.Invoke();
        _netService.StopBattleWS(false);
        switch (BattleInfo.EndInfo?.modelType)
        {
            case 0 or 1:
                UserGiftLocalManager.Instance.SetUserGamePlayed();
                break;
            case 3:
                _resultView.ShowFriendResult();
                StartUIInput();
                return;
        }
        if (user.IsWin)
            _resultView.ShowWin();
        else
            _resultView.ShowLose();
        StartUIInput();
    }

    public virtual void ShowOpTimeoutCountdown(int timeLeft)
    {
        LogTimeLeft(false);
        _timeoutCountView.ShowOtherTimeoutCount(timeLeft);
    }

    public virtual void ShowUserTimeoutCountdown(int timeLeft)
    {
        LogTimeLeft(true);
        _timeoutCountView.ShowUserTimeoutCount(timeLeft);
    }

    public virtual void StopUserTimeoutCountdown() => _timeoutCountView.HideUserTimeoutCount();
    public virtual void StopOpTimeoutCountdown() => _timeoutCountView.HideOtherTimeoutCount();

    public virtual void DelayHideUserTimeoutCount(float delay, Action? onComplete) =>
        _timeoutCountView.DelayHideUserTimeoutCount(delay, onComplete);

    private void ShowStepAdded(bool isUser)
    {
        if (BattleSides.Of(isUser) is { } info)
            PanelOf(isUser).UpdateStep(info.Step);
        SignalBus.OnPlayAudio?.Invoke("VS_recover_step_1");
    }

    private void OtherIconFinish() => _otherView.ShowIcon();
    private void SelfIconFinish() => _userView.ShowIcon();

    private static void LogTimeLeft(bool isSelf) => ThinkingDataManager.Instance?.LogEvent("page_show", new Dictionary<string, object>
    {
        ["page_show_name"] = isSelf ? "player_disconnect" : "oppo_disconnect",
        ["page_show_source"] = BattleInfo.InitInfo?.roomNo is { Length: > 0 } room ? room : "no_roomNo",
    });
}
