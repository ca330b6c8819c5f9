using System.Collections;

namespace Vellaro.Match3.Views;

/// Makes several good swaps, pauses, and lets the matches burst.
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
