using Xunit.Sdk;
using Xunit.v3;

// Much of the engine's and the game's state is static, so a process can only hold one game.
[assembly: Parallelization(Mode = ParallelMode.None)]
[assembly: TestCollectionOrderer(typeof(OneAfterAnother))]

/// Classes run in the order of their names. With a number in TEST_ORDER they run in another order, always the same one for the
/// same number, to find tests that depend on what others leave behind.
public sealed class OneAfterAnother : ITestCollectionOrderer
{
    public IReadOnlyCollection<TTestCollection> OrderTestCollections<TTestCollection>(IReadOnlyCollection<TTestCollection> classes)
        where TTestCollection : ITestCollection
    {
        var all = classes.OrderBy(c => c.TestCollectionDisplayName, StringComparer.Ordinal).ToArray();
        if (int.TryParse(Environment.GetEnvironmentVariable("TEST_ORDER"), out var order))
            new Random(order).Shuffle(all);
        return all;
    }
}
