using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>Makes several good swaps, then has the board checked at once. The turn continues when everything has burst.</summary>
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
