namespace Vellaro.Match3.Presenters;

/// <summary>Perks that choose random cells get their numbers in advance: both devices draw them at the same moment, and the perks of
/// both sides share them.</summary>
public partial class PerksPresenter
{
    private const int StarMaker = 208;
    private const int MiniWand = 209;
    private const int RepeatingCard = 138;
    private const int CollectingCard = 151;
    private const int MostUses = 100;

    private static bool HasCard(params int[] cards) =>
        cards.Contains(BattleInfo.UserInfo?.CardId ?? 0) || cards.Contains(BattleInfo.OpInfo?.CardId ?? 0);

    private static List<int> Numbers(int count) => [.. Enumerable.Range(0, count).Select(_ => RandomTool.Next(100))];

    private static List<int> Counts(IRandomPerks perks, int count)
    {
        var (min, max) = perks.GetExplodeCellCountRange();
        return [.. Enumerable.Range(0, count).Select(_ => RandomTool.Range(min, max))];
    }

    private void DrawLists()
    {
        var views = UserPerks.Concat(OpPerks).ToArray();
        var (wands, stars) = (Of(MiniWand), Of(StarMaker));
        var repeats = HasCard(RepeatingCard);
        if (wands.Length > 0)
        {
            var numbers = Numbers((repeats ? MostUses : wands.Length) * 10);
            Array.ForEach(wands, w => w.SetRandomIdxList(numbers));
        }
        if (stars.Length == 0)
            return;
        var cells = Numbers((repeats ? MostUses : stars.Length) * 70);
        var counts = Counts(stars[0], repeats ? MostUses : 10);
        Array.ForEach(stars, s =>
        {
            s.SetRandomIdxList(cells);
            s.SetRandomCountList(counts);
        });

        IRandomPerks[] Of(int id) => [.. views.Where(v => v.PerksId == id).OfType<IRandomPerks>()];
    }

    private static void DrawLists(BasePerksView view)
    {
        if (view is not IRandomPerks perks)
            return;
        perks.SetRandomIdxList(Numbers(view.PerksId == StarMaker ? 70 : 10));
        if (view.PerksId == StarMaker)
            perks.SetRandomCountList(Counts(perks, HasCard(RepeatingCard, CollectingCard) ? 1 : 10));
    }
}

/// <summary>A perk that uses random numbers drawn for it in advance.</summary>
public interface IRandomPerks
{
    void SetRandomIdxList(List<int> randomIdxList);
    void SetRandomCountList(List<int> randomCountList) { }
    (int Min, int Max) GetExplodeCellCountRange() => (5, 9);

    /// <summary>Takes the next number; when there are none left, both devices draw one.</summary>
    static int Take(List<int>? numbers, Func<int> draw)
    {
        if (numbers is not { Count: > 0 })
            return draw();
        var next = numbers[0];
        numbers.RemoveAt(0);
        return next;
    }
}
