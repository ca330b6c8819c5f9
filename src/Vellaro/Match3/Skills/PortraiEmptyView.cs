using System.Collections;

namespace Vellaro.Match3.Views;

/// Nothing but the show. What it is good for, the battle's scripts say when the skill is over.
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
