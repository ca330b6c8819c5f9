namespace Vellaro.Match3.Views;

/// <summary>The numbers, sounds and vibrations for the last seconds of the player's own turn.</summary>
public partial class UICountdownboardView
{
    private const string SecondsFormat = "shop.item.prop.time";
    private const int FirstCue = 10;

    private int _timeCount;
    private SceneObject? _number;
    private bool isSelfCountDownTipEnable = true;

    private void GiveCues(UICountdownView bar)
    {
        if (BattleInfo.GenInfo == null || BattleInfo.UserInfo == null)
        {
            _countdownTweener?.Kill();
            VLDebug.LogWarning("BattleInfo.GenInfo is null or UserInfo is null");
            return;
        }
        if (!_netService.IsSelfTurn())
            return;
        if (_currentTime is > 0f and < 10f && isSelfCountDownTipEnable)
        {
            isSelfCountDownTipEnable = false;
            TellTutorial();
        }
        if (_currentTime > 0f && _currentTime <= _timeCount)
        {
            GiveCue(_timeCount);
            bar.SetText(SecondsText());
            if (_timeCount <= 3)
                ShowNumber(_timeCount);
            _timeCount--;
        }
        else if (_currentTime == 0f)
        {
            // A clock that was set to less than a second hasn't got here yet.
            _timeCount = 0;
            bar.SetText(SecondsText());
            SignalBus.OnStopAudio?.Invoke(TickSound);
        }
    }

    private string SecondsText() => _tansyTools.Say(SecondsFormat, _timeCount);

    private static void GiveCue(int second)
    {
        switch (second)
        {
            case 6:
                VLVibration.Vibrate(3, 0.45f);
                break;
            case 5:
                SignalBus.OnPlayAudioLoop?.Invoke(TickSound);
                break;
            case 3 or 2 or 1:
                SignalBus.OnPlayAudio?.Invoke($"VS_countdown_{second}");
                VLVibration.VibratePeek();
                break;
        }
    }

    private void ShowNumber(int number)
    {
        if (_match3Controller is not { LevelPresenter.FXPresenter: { } effects, UIBattlePresenter: { } hud })
            return;
        _number = effects.CreateFX(FXType.FX_TimeCount, hud.GetUIBackBottomPos(), 1f, "");
        _number.OrNone()?.GetComponent<TimedownFxView>()?.SetSprite(number);
    }

    /// <summary>The countdown number disappears once the player has moved in time.</summary>
    private void HideNumber()
    {
        _levelPresenter.OrNone()?.FXPresenter.OrNone()?.RemoveFX(_number);
        _number = null;
    }

    private static void TellTutorial()
    {
        using var module = LuaEnvManager.GetInstance()?.RequireAndGetLocalTable("Game/Events/TutorialEventCenter");
        using var notice = module?.Get<LuaTable>("OnShowTimeCountDownWillBeComing");
        notice?.CallAction("Invoke");
    }
}
