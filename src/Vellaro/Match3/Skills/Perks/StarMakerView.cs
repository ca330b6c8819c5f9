using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>Turns plain pieces into the colour of the side that uses it. Which ones and how many is drawn before the battle.</summary>
public class StarMakerView() : MarkingPerksView("ExecuteStarMaker", "Perks_Gemmaker.wav", "VS_perks_lightDot.mp3"), IRandomPerks
{
    private const float LastSeconds = 1f;

    [Field] private int _minBlueCount = 5;
    [Field] private int _maxBlueCount = 9;

    private List<int>? _randomCellIdxList;
    private List<int>? _randomCellCountList;

    protected override string OpeningSound => "VS_perks_lightDot";
    protected override bool CountsWhenPassive => false;

    public void SetRandomIdxList(List<int> randomIdxList) => _randomCellIdxList = randomIdxList;
    public void SetRandomCountList(List<int> randomCountList) => _randomCellCountList = randomCountList;
    public (int Min, int Max) GetExplodeCellCountRange() => (_minBlueCount, _maxBlueCount);

    public ColorType FindTargetColorType() => ActingColour;

    protected override IEnumerator IEContinuePerks()
    {
        SignalBus.OnPlayAudio?.Invoke("Perks_Gemmaker");
        var colour = FindTargetColorType();
        var count = IRandomPerks.Take(_randomCellCountList, () => RandomTool.Range(_minBlueCount, _maxBlueCount));
        var free = PlainCells().FindAll(c => c.MatchItem!.ColorType != colour);
        if (free.Count == 0)
        {
            yield return IETellNothing();
            yield break;
        }
        var picked = new List<CellView>();
        while (picked.Count < count && free.Count > 0)
        {
            var at = IRandomPerks.Take(_randomCellIdxList, () => RandomTool.Next(100)) % free.Count;
            picked.Add(free[at]);
            free.RemoveAt(at);
        }
        picked = [.. picked.Order(new CellXYComparer())];
        ShowConfirmed();
        yield return IEMark(picked, cell =>
        {
            var piece = cell.MatchItem;
            After(HideSeconds, () => Routines.Start(Match3Util.IEChangeItemColor(piece, colour), Object));
            if (cell == picked[^1])
                After(LastSeconds, FinishPerks);
        });
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _randomCellIdxList?.Clear();
        _randomCellCountList?.Clear();
        (_randomCellIdxList, _randomCellCountList) = (null, null);
    }
}
