using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>The usual course of a skill that waits for a cell. Until one is chosen, the skill can be cancelled and the clock
/// runs.</summary>
public abstract class PickingSkillView(string music, params string[] sounds) : BaseSkillView
{
    public override void Init(int cardId, int skinId)
    {
        base.Init(cardId, skinId);
        LoadAudios([music, .. sounds]);
        HideTip();
    }

    public override void ExecuteCard()
    {
        base.ExecuteCard();
        SignalBus.OnHigherMusic?.Invoke();
        SignalBus.OnPlayAudio?.Invoke("VS_change");
        SignalBus.OnContinueTime?.Invoke();
        IsCancelAvailable = true;
        HideTip();
        StartCheckingClick();
        Routines.Start(IEShowTip(), Object);
    }

    public override void FinishCard()
    {
        base.FinishCard();
        Hud?.UserView.IneractiveCancelBtn(true);
    }

    public override void CancelCard()
    {
        base.CancelCard();
        VLDebug.Log($"{GetType().Name[..^4]}取消");
        FadeOutTip();
    }

    /// <summary>The cell is known: from now on the skill counts as used.</summary>
    public override IEnumerator IEContinueCard(CellView cell)
    {
        SignalBus.OnLowerMusic?.Invoke();
        PlaySkillAudio(Path.GetFileNameWithoutExtension(music), Path.GetFileNameWithoutExtension(sounds[0]));
        SignalBus.OnPauseTime?.Invoke();
        IsCancelAvailable = false;
        After(_tipFadeDuration, HideTip);
        yield return IEActOn(cell);
    }

    protected abstract IEnumerator IEActOn(CellView cell);
}
