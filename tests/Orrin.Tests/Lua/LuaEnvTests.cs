using System.Collections;
using Orrin.Lua;

namespace Orrin.Tests.Lua;

public class LuaEnvTests : IDisposable
{
    private readonly LuaEnv _env = new();

    public void Dispose() => _env.Dispose();

    private object? Run(string code) => _env.DoString(code) is { Length: > 0 } results ? results[0] : null;

    [Fact]
    public void Tables_are_read_and_written_in_place()
    {
        using var t = (LuaTable)Run("t = { n = 3, s = 'x', f = 1.5, sub = { 1, 2 }, add = function(self, a, b) return self.n + a + b end } return t")!;
        t.Set("n", 4);
        Assert.Equal(4, Run("return t.n"));
        Assert.Equal("x", t.Get<string>("s"));
        Assert.Equal(9, t.CallFunc<int, int, int>("add", 2, 3));
        Assert.Equal(0f, t.CallFunc<float>("missing"));
        Assert.Null(t.Get<string>("missing"));
        Assert.Equal([1, 2], t.Get<List<int>>("sub"));
        Assert.Contains("can not assign nil to Int32", Assert.Throws<InvalidCastException>(() => t.Get<int>("missing")).Message);
    }

    [Fact]
    public void Callbacks_that_outlive_their_machine_do_nothing()
    {
        using var t = (LuaTable)Run("return { Say = function() return 5 end }")!;
        var (count, bargain, talker, routine) = (t.Get<Func<int, int>>("Say"), t.Get<Bargain>("Say"), t.Cast<ITalker>(), t.Get<IEnumerator>("Say"));
        var price = 3;
        Assert.Equal((5, 5, 5), (count(1), bargain("hat", ref price), talker.Say("hat")));
        _env.Dispose();
        price = 3;
        Assert.Equal((0, 0, 3, 0, false, 0), (count(1), bargain("hat", ref price), price, talker.Say("hat"), routine.MoveNext(), t.CallFunc<int>("Say")));
    }
}
