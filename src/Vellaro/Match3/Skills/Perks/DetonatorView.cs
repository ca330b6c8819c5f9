using System.Collections;

namespace Vellaro.Match3.Views;

/// <summary>Sets off every special piece on the board.</summary>
public class DetonatorView() : MarkingPerksView("ExecuteDetonator", "VS_perks_detonator.wav")
{
    public override bool CheckAIInput()
    {
        AIExecCells.Clear();
        return _gridPresenter.ExistingCells.Exists(c => c.MatchItem is { Cover: null } item && IsTarget(item));
    }

    protected override IEnumerator IEContinuePerks()
    {
        List<CellView> targets = [.. _itemPresenter.Items.Where(i => IsTarget(i) && !i.IsExplodeCover()).Select(i => i.Cell).OfType<CellView>()];
        if (targets.Count == 0)
        {
            yield return IETellNothing();
            yield break;
        }
        SignalBus.OnPlayAudio?.Invoke("VS_perks_detonator");
        ShowConfirmed();
        yield return IEMarkAndStrike(targets);
    }

    private static bool IsTarget(ItemView item) =>
        item.ItemType is ItemType.Bomb or ItemType.HRocket or ItemType.VRocket or ItemType.Lightning or ItemType.Cross;
}
