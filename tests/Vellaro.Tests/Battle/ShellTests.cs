using Vellaro.Match3;
using static Vellaro.Tests.Battle.BattleScreen;

namespace Vellaro.Tests.Battle;

public class ShellTests
{
    /// <summary>There are two places for perks won in battle. A third shell takes nothing away.</summary>
    [Fact]
    public void Each_shell_adds_a_perk()
    {
        using var screen = new BattleScreen(cast: "mode=43325 perks=0");
        var perks = Controller.PerksPresenter!;
        var shell = new ItemView { ItemType = ItemType.Conch };
        SignalBus.OnTreasure!(shell, 0);
        var first = perks.UserPerks3;
        Assert.Equal([first], perks.UserPerks);
        SignalBus.OnTreasure(shell, 0);
        SignalBus.OnTreasure(shell, 0);
        Assert.Equal([first, perks.UserPerks4], perks.UserPerks);
        Assert.NotNull(perks.UserPerks4);
    }
}
