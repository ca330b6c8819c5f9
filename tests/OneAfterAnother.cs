using Xunit.Abstractions;
using Xunit.Sdk;

// Much of the engine's and the game's state is static, so a process can only hold one game.
[assembly: CollectionBehavior(DisableTestParallelization = true)]

/// Classes run in the order that the variable TEST_ORDER stands for. `./test` draws it and prints it, so that a test that
/// only fails after certain others can be repeated.
public sealed class OneAfterAnother : ITestCollectionOrderer
{
    public IEnumerable<ITestCollection> OrderTestCollections(IEnumerable<ITestCollection> classes)
    {
        var all = classes.OrderBy(c => c.DisplayName, StringComparer.Ordinal).ToArray();
        new Random(int.Parse(Environment.GetEnvironmentVariable("TEST_ORDER") ?? "0")).Shuffle(all);
        return all;
    }
}
