using Vellaro.Match3.Managers;
using Vellaro.Tests.Data;
using ZEPHEngine.Lua;

namespace Vellaro.Tests.Battle;

/// <summary>Every skill and perk in the tables, including new ones: a turn with it must go the same way on both devices, end once,
/// and leave nothing behind.</summary>
public sealed class EveryPowerTests
{
    public static TheoryData<string, int> Powers()
    {
        var (tables, powers) = (new ConfigResourceLoader(), new TheoryData<string, int>());
        TestContent.Open();
        TestScripts.Start();
        tables.ReadConfigs();
        LuaEnvManager.DestroyInstance();
        foreach (var (kind, id) in PowerTrial.All(tables))
            powers.Add(kind, id);
        return powers;
    }

    [Theory]
    [MemberData(nameof(Powers))]
    public void Every_skill_and_perk_has_the_same_result_on_both_devices(string kind, int id)
    {
        TestContent.Open();
        // In both of the characters' looks.
        foreach (var (seed, look) in (ReadOnlySpan<(int, string)>)[(1, ""), (2, "look=1 rivalLook=1")])
        {
            var fault = PowerTrial.Run(kind, id, seed, look).Fault;
            Assert.True(fault == "", fault);
        }
    }

    /// <summary>Pieces that don't exist in every colour, a board where nothing falls, and one where the skill finds nothing to do: the
    /// other side's next move is already there when it gives up.</summary>
    [Theory]
    [InlineData(112, "mode=43342", 3001)]
    [InlineData(101, "mode=405 level=1", 5001)]
    [InlineData(122, "", 1008)]
    public void Skills_work_under_unusual_rules(int card, string rules, int seed)
    {
        TestContent.Open();
        for (var i = 0; i < 3; i++)
        {
            var fault = PowerTrial.Run("card", card, seed + i, rules).Fault;
            Assert.True(fault == "", fault);
        }
    }
}
