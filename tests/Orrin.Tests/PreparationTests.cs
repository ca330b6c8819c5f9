using System.Runtime;

namespace Orrin.Tests;

public class PreparationTests
{
    public enum Flavour
    {
        Sweet,
        Sour,
    }

    private readonly Dictionary<Flavour, int> _amounts = new() { [Flavour.Sweet] = 1 };

    [Fact]
    public void NothingIsLeftToCompileForATableWithTheProgramsOwnKeys()
    {
        Preparation.Run(typeof(PreparationTests).Assembly);
        var before = JitInfo.GetCompiledMethodCount(currentThread: true);
        var found = _amounts.TryGetValue(Flavour.Sour, out _);
        Assert.Equal(before, JitInfo.GetCompiledMethodCount(currentThread: true));
        Assert.False(found);
    }
}
