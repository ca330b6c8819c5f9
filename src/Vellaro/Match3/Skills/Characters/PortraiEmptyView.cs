using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>Only the show. The battle's scripts decide on its effect when the skill is over.</summary>
public class PortraiEmptyView() : ActingSkillView("Music_Cowgirl.mp3", "Skill_Cowgirl_1.wav")
{
    [Field] private float _endDelay;

    protected override IEnumerator IEExecuteCard()
    {
        yield return IEOpen(1.4f);
        yield return Wait.Seconds(_endDelay);
        HidePortrait();
        FinishCard();
    }
}
