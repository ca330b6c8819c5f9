using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>Makes several good swaps, pauses, and lets the matches burst.</summary>
public class OwlView : SwappingView
{
    protected override IEnumerator IEExecuteCard()
    {
        yield return IEFindSwaps();
        yield return Wait.Seconds(_endDelay);
        HidePortrait();
        ShowBlow();
        FinishCard();
    }
}
