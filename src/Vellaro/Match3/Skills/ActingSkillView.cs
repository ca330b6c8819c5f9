using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>The usual course of a skill that acts by itself: its music and sounds, the first two by name, and one routine that ends with
/// `FinishCard`.</summary>
public abstract class ActingSkillView(string music, params string[] sounds) : BaseSkillView
{
    /// <summary>Played as the skill begins; the routine plays the other sounds.</summary>
    protected virtual string FirstSound => sounds.Length > 0 ? Path.GetFileNameWithoutExtension(sounds[0]) : "";

    public override void Init(int cardId, int skinId)
    {
        base.Init(cardId, skinId);
        LoadAudios([.. sounds.Prepend(music).Where(name => name != "")]);
    }

    public override void ExecuteCard()
    {
        base.ExecuteCard();
        PlaySkillAudio(Path.GetFileNameWithoutExtension(music), FirstSound);
        Routines.Start(IEExecuteCard(), Object);
    }

    protected abstract IEnumerator IEExecuteCard();

    /// <summary>The opening of most skills: the board's mask and the half portrait, with some time to show them.</summary>
    protected IEnumerator IEOpen(float seconds)
    {
        _levelPresenter.ShowSkillMask();
        yield return IEShowPortraitAnim();
        yield return Wait.Seconds(seconds);
    }
}
