using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>Bursts all pieces of one neutral colour, which was drawn before the battle.</summary>
public class MiniWandView() : MarkingPerksView("ExecuteMiniWand", "VS_perks_createSpecial.wav"), IRandomPerks
{
    private List<int>? _randomColorIdxList;

    protected override string OpeningSound => "VS_perks_createSpecial";

    public void SetRandomIdxList(List<int> randomIdxList) => _randomColorIdxList = randomIdxList;

    protected override IEnumerator IEContinuePerks()
    {
        var cells = _gridPresenter.ExistingCells.FindAll(c => c.MatchItem is { } item && !item.IsExplodeCover()
            && item.ColorType is not (ColorType.None or ColorType.Color1 or ColorType.Color2 or ColorType.Color12));
        if (cells.Count == 0)
        {
            yield return IETellNothing();
            yield break;
        }
        ShowConfirmed();
        List<ColorType> colours = [.. cells.Select(c => c.MatchItem!.ColorType).Distinct()];
        var colour = colours[IRandomPerks.Take(_randomColorIdxList, () => RandomTool.Next(100)) % colours.Count];
        yield return IEMarkAndStrike(cells.FindAll(c => c.MatchItem!.ColorType == colour));
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _randomColorIdxList?.Clear();
        _randomColorIdxList = null;
    }
}
