/*
 * Checks how many numbers PerksPresenter takes from the shared RandomTool, and in which order.
 * Each test first draws the expected numbers itself from seed 11 and notes the seed reached, then
 * sets seed 11 again and lets the presenter draw. Equal seeds at the end mean that both sides drew
 * equally often, even where the lists alone would not show it. The constructor registers a
 * ChancePerk template for each perk id before any perk is created, and Dispose empties that shared
 * dictionary.
 */
using Vellaro.Match3;
using Vellaro.Match3.Datas;
using Vellaro.Match3.Managers;
using Vellaro.Match3.Presenters;
using Vellaro.Match3.Views;

namespace Vellaro.Tests.Board;

/// <summary>Perks with random choices get their numbers at the start. One draw more or less, and the two devices diverge.</summary>
public sealed class PerkDrawTests : IDisposable
{
    private const int Star = 208;
    private const int Wand = 209;

    private readonly HeadlessBattle _battle = new(7, true, level: "Level_1");
    private readonly PerksPresenter _perks;

    public sealed class ChancePerk : BasePerksView, IRandomPerks
    {
        public List<int>? Numbers;
        /// <summary>
        /// Stays null unless counts are handed over, which is how the test tells that a wand gets
        /// none.
        /// </summary>
        public List<int>? Counts;

        public void SetRandomIdxList(List<int> randomIdxList) => Numbers = randomIdxList;
        public void SetRandomCountList(List<int> randomCountList) => Counts = randomCountList;
        /// <summary>
        /// Must agree with the bounds in RandomTool.Range(5, 9) below, or the expected counts
        /// differ from the drawn ones.
        /// </summary>
        public (int Min, int Max) GetExplodeCellCountRange() => (5, 9);
    }

    public PerkDrawTests()
    {
        Assert.True(_battle.RunTo("CheckInputState"));
        foreach (var id in (int[])[Star, Wand])
        {
            var template = new SceneObject($"Perks_{id}", _battle.Controller.Transform);
            template.AddComponent<ChancePerk>().PerksId = id;
            // The dictionary key is the template's name, such as Perks_208.
            BattleResourceLoader.Instance.PerksPrefabDict[template.Name] = template;
        }
        _battle.Controller.PerksPresenter = _perks = new SceneObject("perks", _battle.Controller.Transform).AddComponent<PerksPresenter>();
        _perks.Init();
    }

    public void Dispose()
    {
        BattleResourceLoader.Instance.PerksPrefabDict.Clear();
        _battle.Dispose();
    }

    /// <summary>Depending on the perks: the numbers of all wands, then those of all stars, then how many cells each star hits.</summary>
    [Theory]
    [InlineData(Star, Wand, Wand, 0, 0, 20, 70, 10)]
    [InlineData(0, 0, Star, 0, 0, 0, 70, 10)]
    [InlineData(Wand, 0, 0, 0, 0, 10, 0, 0)]
    [InlineData(Star, Wand, 0, 0, 138, 1000, 7000, 100)]
    public void Both_devices_draw_the_same_numbers(int user1, int user2, int other1, int other2, int card, int wands, int stars, int counts)
    {
        Bring(BattleInfo.UserInfo, user1, user2);
        Bring(BattleInfo.OpInfo, other1, other2);
        BattleInfo.OpInfo.CardId = card;
        RandomTool.SetSeed(11);
        // All three lists come from one sequence, so their order counts. In the first row two
        // wands take 2 x 10 numbers, then one star takes 70 and 10 counts. Card 138 in the last
        // row raises this to 1000, 7000 and 100, although the other side holds the card.
        var expectedWands = Draw(wands, () => RandomTool.Next(100));
        var expectedStars = Draw(stars, () => RandomTool.Next(100));
        var expectedCounts = Draw(counts, () => RandomTool.Range(5, 9));
        var after = RandomTool.GetSeed();

        RandomTool.SetSeed(11);
        _perks.CreatePerks();
        Assert.Equal(after, RandomTool.GetSeed());
        foreach (var perk in _perks.UserPerks.Concat(_perks.OpPerks).Cast<ChancePerk>())
        {
            // Perks of one kind share the whole list: with two wands each gets all 20 numbers, not
            // 10 of its own.
            Assert.Equal(perk.PerksId == Wand ? expectedWands : expectedStars, perk.Numbers);
            Assert.Equal(perk.PerksId == Wand ? null : expectedCounts, perk.Counts);
        }
    }

    /// <summary>A perk won in battle draws its own numbers; with a card that hands out many, a star gets a single count.</summary>
    [Theory]
    [InlineData(Star, 0, 70, 10)]
    [InlineData(Star, 151, 70, 1)]
    [InlineData(Wand, 151, 10, 0)]
    [InlineData(0, 0, 0, 0)]
    public void A_perk_won_in_battle_draws_its_own_random_numbers(int perk, int card, int numbers, int counts)
    {
        BattleInfo.UserInfo.CardId = card;
        RandomTool.SetSeed(11);
        // Only the number of draws matters here, so the values are thrown away. This relies on a
        // draw moving the seed equally far whatever its bounds.
        Draw(numbers + counts, () => RandomTool.Next());
        var after = RandomTool.GetSeed();
        RandomTool.SetSeed(11);
        _perks.CreatePerksByPerksId(1, perk);
        Assert.Equal(after, RandomTool.GetSeed());
        // The perk gets index 3 although it is the only one in the list; id 0 creates nothing and
        // draws nothing.
        Assert.Equal(perk == 0 ? [] : [3], _perks.UserPerks.Select(p => p.PerksIndex));
    }

    /// <summary>
    /// Both slots are unlocked even when empty, so only the id decides whether a perk is created.
    /// </summary>
    private static void Bring(PlayerData side, int first, int second) =>
        (side.Perks1Id, side.IsPerks1Unlocked, side.Perks2Id, side.IsPerks2Unlocked) = (first, true, second, true);

    /// <summary>
    /// Spreading into a list runs the draws at once. A lazy sequence would draw only when compared,
    /// after the seed has been set again.
    /// </summary>
    private static List<int> Draw(int count, Func<int> draw) => [.. Enumerable.Range(0, count).Select(_ => draw())];
}
