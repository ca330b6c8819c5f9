using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>A bomb replaces a piece in the middle of the board and explodes.</summary>
public class BombDeliveryView() : CreatingPerksView("ExecuteBombDelivery")
{
    [Field] private float _bombExplodeDelay = 1f;
    [Field] private float _backHideDelay = 1f;

    protected override IEnumerator IEContinuePerks()
    {
        if (FindTarget() is not { } cell)
        {
            TakeBack();
            yield break;
        }
        ShowConfirmed();
        Deliver(cell, ItemType.Bomb, false, _ =>
        {
            After(_bombExplodeDelay, () => Strike([cell], FinishPerks));
            After(_backShowupDelay, () =>
            {
                var glow = Show(_backFXPrefab, cell.Position);
                After(_backHideDelay, () => Hide(glow, 2f));
            });
        });
    }

    /// <summary>The middle, or else a cell around it, or else the first one available.</summary>
    private CellView? FindTarget()
    {
        var cells = _gridPresenter.ExistingCells;
        var middle = _gridPresenter[_gridPresenter.Height / 2, _gridPresenter.Width / 2];
        var near = middle is { Exists: true } ? middle.Arounds.OfType<CellView>().Prepend(middle) : [];
        return near.Concat(cells).FirstOrDefault(c => IsBare(c.MatchItem) && c.MatchItem!.ItemType == ItemType.NormalColor)
            ?? cells.Find(c => IsBare(c.MatchItem)
                && c.MatchItem!.ItemType is ItemType.Bomb or ItemType.HRocket or ItemType.VRocket or ItemType.Lightning);
    }
}
