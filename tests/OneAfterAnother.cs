using Xunit.Abstractions;
using Xunit.Sdk;

// Much of the engine's and the game's state is static, so a process can only hold one game.
[assembly: CollectionBehavior(DisableTestParallelization = true)]

/// Classes run in the order of their names. With a number in TEST_ORDER they run in another order, always the same one for the
/// same number, to find tests that depend on what others leave behind.
public sealed class OneAfterAnother : ITestCollectionOrderer
{
    public IEnumerable<ITestCollection> OrderTestCollections(IEnumerable<ITestCollection> classes)
    {
        var all = classes.OrderBy(c => c.DisplayName, StringComparer.Ordinal).ToArray();
        if (int.TryParse(Environment.GetEnvironmentVariable("TEST_ORDER"), out var order))
            new Random(order).Shuffle(all);
        return all;
    }
}
