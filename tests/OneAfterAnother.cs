using Xunit.Sdk;
using Xunit.v3;

// Much of the engine's and the game's state is static, so a process can only hold one game.
[assembly: Parallelization(Mode = ParallelMode.None)]
[assembly: TestCollectionOrderer(typeof(OneAfterAnother))]
[assembly: TestMethodOrderer(typeof(OneAfterAnother))]
[assembly: TestCaseOrderer(typeof(OneAfterAnother))]

/// <summary>Classes, their tests and the cases of each run in the order of their names, wherever the project lies. With a number in
/// TEST_ORDER they run in another order, always the same one for the same number, to find tests that depend on what others leave
/// behind.</summary>
public sealed class OneAfterAnother : ITestCollectionOrderer, ITestMethodOrderer, ITestCaseOrderer
{
    public IReadOnlyCollection<TTestCollection> OrderTestCollections<TTestCollection>(IReadOnlyCollection<TTestCollection> classes)
        where TTestCollection : ITestCollection => Order(classes, c => c.TestCollectionDisplayName);

    public IReadOnlyCollection<TTestMethod?> OrderTestMethods<TTestMethod>(IReadOnlyCollection<TTestMethod?> tests)
        where TTestMethod : notnull, ITestMethod => Order(tests, test => test?.MethodName);

    public IReadOnlyCollection<TTestCase> OrderTestCases<TTestCase>(IReadOnlyCollection<TTestCase> cases)
        where TTestCase : notnull, ITestCase => Order(cases, one => one.TestCaseDisplayName);

    private static T[] Order<T>(IReadOnlyCollection<T> what, Func<T, string?> nameOf)
    {
        var all = what.OrderBy(nameOf, StringComparer.Ordinal).ToArray();
        if (int.TryParse(Environment.GetEnvironmentVariable("TEST_ORDER"), out var order))
            new Random(order).Shuffle(all);
        return all;
    }
}
