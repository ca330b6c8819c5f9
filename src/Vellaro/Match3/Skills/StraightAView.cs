using System.Collections;

namespace Vellaro.Match3.Views;

/// Makes several good swaps and has the board checked at once; the turn goes on when all has burst.
public class StraightAView : SwappingView
{
    protected override IEnumerator IEExecuteCard()
    {
        yield return IEFindSwaps();
        yield return null;
        ShowBlow();
        SettleThen(IEEnd);
    }

    private IEnumerator IEEnd()
    {
        HidePortrait();
        FinishCard();
        yield break;
    }
}
