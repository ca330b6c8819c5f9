using System.Collections;
using Orrin.Lua;
using ZEPHEngine.Samples;

namespace Orrin.Tests.Lua;

public class HotfixTests : IDisposable
{
    private readonly LuaEnv _env = new();

    public HotfixTests()
    {
        Exposed.Add(typeof(Plain).Assembly);
        _env.DoString("S = CS.ZEPHEngine.Samples");
    }

    public void Dispose() => _env.Dispose();

    /// <summary>The replacement, the call, and its result with and without the replacement.</summary>
    public static TheoryData<string, Func<object?>, object?, object?> Kinds => new()
    {
        { "S.Plain, 'Grow', function(self, by) return by + 100 end", () => new Plain().Grow(2), 102, 3 },
        { "S.Plain, 'Grow', function(self, by) return original(S.Plain, 'Grow')(self, by) * 2 end", () => new Plain().Grow(2), 6, 3 },
        { "S.Derived, 'Grow', function(self, by) return base(S.Derived, 'Grow')(self, by) end", () => new Derived(3).Grow(2), 3, 21 },
        { "S.Plain, 'Join', function(a, b) return b .. a end", () => Plain.Join("a", "b"), "ba", "ab" },
        { "S.Plain, 'Many', function(self, a, b, c, d, e, f, g, h, i) return a - i end", () => new Plain().Many(1, 1, 1, 1, 1, 1, 1, 1, 9), -8, 17 },
        { "S.Derived, 'Depth', function(self, n) return 50 + original(S.Derived, 'Depth')(self, n) end", () => (new Derived(3).Depth(0), new Plain().Depth(2)), (50, 2), (0, 2) },
        { "S.Plain, 'Depth', function(self, n) return 10 + original(S.Plain, 'Depth')(self, n) end", () => new Plain().Depth(2), 32, 2 },
        { "S.Plain, 'get_Made', function(self) return 'made up' end", () => new Plain().Made, "made up", "plain" },
        { "S.Plain, '.ctor', function(self) self.Made = 'anew' end", () => new Plain().Made, "anew", "plain" },
        { "S.Derived, '.ctor', function(self, n) original(S.Derived, '.ctor')(self, n + 1) end", () => new Derived(3).Secret(0), 5, 4 },
        { "S.Derived, 'Secret(String)', function(self) return private(self)._secret + 50 end", () => new Derived(3).CallSecret(), 53, 3 },
        { "S.Derived, 'Same', function(self, v) return nil end", () => new Derived(3).Same(4), 0, 4 },
        { "S.Derived, 'Kind', function(self, v) return v end", () => new Derived(3).Kind("x"), "x", "String" },
        { "S.Box, 'Or', function(self, other) return other end", () => new Box<string>("a").Or("b") + new Box<int>(1).Or(2), "b2", "a1" },
        { "S.Derived, 'Doubled', function(self) return { 7, 8 } end", () => new Derived(3).Doubled().Sum(), 15, 10 },
        { "S.Derived, 'Wait', function(self) end", () => new Derived(3).Wait() == Task.CompletedTask, true, false },
        { "S.Derived, 'Steps', function(self) return function() coroutine.yield(8) end end", () => Run(new Derived(3).Steps()), 8, 4 },
        { "S.Derived, 'Peek', function(self, at) return -at end", () => new Derived(3).Peek(5), -5, 8 },
        { "S.Derived, 'set_Settled', function(self, n) private(self)._secret = n end", () => new Derived(3) { Settled = 9 }.CallSecret(), 9, 3 },
        { "S.Derived, 'Split', function(self, text, at) return true, at + 5, '!' end", Split, "True6!", "False2b" },
        {
            "S.Derived, 'Split', function(self, text, at) local r, a, f = original(S.Derived, 'Split')(self, text, at) return not r, a, f end",
            Split, "True2b", "False2b"
        },
    };

    [Theory]
    [MemberData(nameof(Kinds))]
    public void A_replacement_runs_until_it_is_taken_away(string replacement, Func<object?> call, object? replaced, object? own)
    {
        Assert.Equal(own, call());
        _env.DoString($"hotfix({replacement})");
        Assert.Equal(replaced, call());
        _env.DoString($"hotfix({string.Join(',', replacement.Split(',')[..2])}, nil)");
        Assert.Equal(own, call());
    }

    [Theory]
    [InlineData("S.Derived, 'Join'", "from Plain")]
    [InlineData("S.Derived, 'Nothing'", "has no method")]
    [InlineData("S.Derived, 'Length'", "cannot be replaced")]
    [InlineData("S.Derived, 'Place'", "cannot be replaced")]
    [InlineData("S.Closed, 'One'", "cannot be replaced")]
    [InlineData("CS.Orrin.SceneObject, 'SetActive'", "cannot be replaced")]
    public void Replacing_an_unsuitable_method_fails_with_the_reason(string target, string why) =>
        Assert.Contains(why, Assert.Throws<LuaException>(() => _env.DoString($"hotfix({target}, function() end)")).Message);

    [Fact]
    public void An_inherited_method_is_replaced_for_each_class_by_itself()
    {
        _env.DoString("""
            hotfix(S.Plain, 'Depth', function() return 1 end)
            hotfix(S.Derived, 'Depth', function() return 2 end)
            """);
        Assert.Equal((1, 2), (new Plain().Depth(5), new Derived(3).Depth(5)));
        _env.DoString("hotfix(S.Plain, 'Depth', nil)");
        Assert.Equal((5, 2), (new Plain().Depth(5), new Derived(3).Depth(5)));
        _env.DoString("hotfix(S.Derived, 'Depth', nil)");
        Assert.Equal(5, new Derived(3).Depth(5));
    }

    [Fact]
    public void Replacements_end_with_their_machine()
    {
        _env.DoString("hotfix(S.Plain, 'Join', function() return 'x' end)");
        _env.Dispose();
        Assert.Equal("ab", Plain.Join("a", "b"));
    }

    private static object Run(IEnumerator steps)
    {
        var sum = 0;
        while (steps.MoveNext())
            sum += steps.Current as int? ?? 0;
        return sum;
    }

    private static string Split()
    {
        var at = 1;
        var more = new Derived(3).Split("ab", ref at, out var found);
        return $"{more}{at}{found}";
    }
}
