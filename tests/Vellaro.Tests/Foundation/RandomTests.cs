using Vellaro.Match3;
using Vellaro.Tools;

namespace Vellaro.Tests;

/// <summary>Both devices of a battle must draw the same numbers, and the same amount of them.</summary>
public class RandomTests
{
    [Theory]
    [InlineData(0UL, 123U)]
    [InlineData(2147483647UL, 2147483647U)]
    [InlineData(2147483648UL, 1U)]
    [InlineData(4294967296UL, 2U)]
    public void Every_seed_gives_a_valid_state(ulong seed, uint state)
    {
        RandomTool.SetSeed(seed);
        Assert.Equal(state, RandomTool.GetSeed());
    }

    [Fact]
    public void The_random_sequence_never_changes()
    {
        RandomTool.SetSeed(1);
        Assert.Equal([48271, 182605794, 1291394886], [RandomTool.Next(), RandomTool.Next(), RandomTool.Next()]);

        RandomTool.SetSeed(1);
        Assert.Equal([1, 4, 5], [RandomTool.Range(0, 10), RandomTool.Range(10, 0), RandomTool.Range(5, 5)]);
        Assert.Equal(182605794U, RandomTool.GetSeed());

        RandomTool.SetSeed(1);
        Assert.Equal([48271, 0, 3], [RandomTool.Next(0), RandomTool.Next(-1), RandomTool.RangeInclusive(3, 3)]);
        Assert.Equal(1291394886U, RandomTool.GetSeed());
        Assert.InRange(RandomTool.Range(int.MinValue, int.MaxValue), int.MinValue, int.MaxValue);
        Assert.InRange((uint)RandomTool.Range(3_000_000_000U, 4_000_000_000U), 3_000_000_000U, 4_000_000_000U);
    }

    [Theory]
    [InlineData(3, 3)]
    [InlineData(10, 5)]
    [InlineData(0, 0)]
    [InlineData(-1, 0)]
    public void Each_random_pick_draws_one_number_and_picks_are_distinct(int wanted, int picked)
    {
        RandomTool.SetSeed(77);
        var items = TansyTools.Instance.GetSyncRandomItems(new List<int> { 1, 2, 3, 4, 5 }, wanted);
        var after = RandomTool.GetSeed();
        Assert.Equal(picked, items.Distinct().Count());

        RandomTool.SetSeed(77);
        for (var i = 0; i < picked; i++)
            RandomTool.Next();
        Assert.Equal(RandomTool.GetSeed(), after);
    }
}
