using Vellaro.Match3;
using static Vellaro.Tests.Battle.BattleScreen;

namespace Vellaro.Tests.Battle;

public class WaitingBlastTests
{
    /// <summary>These take up to a second before they go off. Besides the marks on pieces that are about to go, something shows
    /// why.</summary>
    [Theory]
    [InlineData("level=19", "Sonic")]
    [InlineData("level=20", "Dust")]
    [InlineData("level=21", "CatPaw")]
    [InlineData("level=1 mode=43329", "Bat")]
    [InlineData("level=1 mode=43340", "WhitePiece")]
    public void The_battle_never_waits_for_a_blast_that_nobody_sees(string cast, string kind)
    {
        using var screen = new BattleScreen(cast: $"{cast} perks=0");
        var level = Controller.LevelPresenter;
        var cell = level.GridPresenter.ExistingCells.First(c => $"{c.Cover?.CoverType}" == kind || $"{c.MatchItem!.Cover?.CoverType}" == kind || $"{c.MatchItem.ItemType}" == kind);
        if (cast.Contains("mode"))
            level.ExecSwipe(cell, cell.Neighbours[0]);
        else
            level.CellPresenter.ExplodeCell(cell, null, null);
        Pass(0.4);
        Assert.Contains(level.FXPresenter!.Transform.Children, c => c.Object.ActiveSelf && !c.Name.StartsWith("FX_PreExplode", StringComparison.Ordinal));
    }
}
