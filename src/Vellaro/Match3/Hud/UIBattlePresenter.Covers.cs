namespace Vellaro.Match3.Presenters;

/// <summary>The input blockers for the screen and the board, the dark mask and the loading cover.</summary>
public partial class UIBattlePresenter
{
    public virtual void CloseUIInput()
    {
        IsUIInputAvailable = false;
        _coverTsfm.SetActive(true);
    }

    public virtual void OpenUIInput()
    {
        IsUIInputAvailable = true;
        _coverTsfm.SetActive(false);
    }

    public virtual void StartUIInput() => _inputOverlayBtn.Object.SetActive(false);

    /// <summary>Taps on the board go to the overlay.</summary>
    public virtual void StopUIInput() => _inputOverlayBtn.Object.SetActive(true);

    public virtual void ShowWholeMask()
    {
        _frontBlackMask.Object.SetActive(true);
        _frontBlackMask.Color = new Color(0f, 0f, 0f, 0.8f);
        _frontBlackMask.CatchesPointer = true;
    }

    public virtual void HideWholeMask(float duration, Action? onComplete) =>
        Tween.To(() => _frontBlackMask.Color.A, a => _frontBlackMask.Color = _frontBlackMask.Color.WithAlpha(a), 0f, duration)
            .SetTarget(_frontBlackMask)
            .OnComplete(() =>
            {
                StopUIInput();
                _frontBlackMask.CatchesPointer = false;
                _frontBlackMask.Object.SetActive(false);
                onComplete?.Invoke();
            });

    public virtual void OpenLoading()
    {
        IsLoadingOpened = true;
        if (BattleResourceLoader.Instance.LoadingPrefab is { } template)
            Templates.Instantiate(template, _loading.Transform);
        _loading.Object.SetActive(true);
        _loading.Alpha = 1f;
    }

    public virtual void CloseLoading(Action? onComplete)
    {
        IsLoadingOpened = false;
        // Finish preparing images and clean up after loading while the loading picture still covers the battle.
        Graphics.FinishPreparing();
        Garbage.CollectForBattle();
        Tween.To(() => _loading.Alpha, a => _loading.Alpha = a, 0f, 0.2)
            .SetEase(Ease.Linear)
            .BindTo(Object)
            .OnComplete(() =>
            {
                _loading.Object.SetActive(false);
                onComplete?.Invoke();
            });
    }

    private void InitCoverBtn()
    {
        _inputOverlayBtn.Clicked -= OnOverlayClicked;
        _inputOverlayBtn.Clicked += OnOverlayClicked;
    }

    /// <summary>An impatient tap in the opponent's turn brings up the turn's tip.</summary>
    private void OnOverlayClicked()
    {
        if (!BattleInfo.IsInBattle || BattleInfo.GenInfo == null || _netService.IsSelfTurn())
            return;
        SignalBus.OnScaleOpponentTurnText?.Invoke();
        if (!_roundTipView.isPlayingAni && !isJump)
            ShowOtherRoundSelfClick();
    }

    /// <summary>The tip's clip may still be playing.</summary>
    private void HideOtherRoundTip()
    {
        _otherRoundTip.Stop();
        _otherRoundTip.Transform.LocalScale = Vector3.Zero;
    }

    private void ShowOtherRoundSelfClick()
    {
        var wasPlaying = _otherRoundTip.IsPlaying(_otherRoundTip.Current);
        _otherRoundTip.Stop();
        _otherRoundTip.Play(wasPlaying ? "Play" : "Default");
        _cat.OrNone()?.PlayAnim("animation2", true);
    }
}
