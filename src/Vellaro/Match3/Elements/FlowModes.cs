using System.Collections;

namespace Vellaro.Match3.Tools;

/// <summary>Sets off all special pieces as soon as the board has settled, then refills it.</summary>
public class ModePop : BaseModeElement
{
    public override void Init(ModeData modeData)
    {
        base.Init(modeData);
        SignalBus.OnDropEnd += OnDropEnd;
    }

    public override void Release()
    {
        base.Release();
        SignalBus.OnDropEnd -= OnDropEnd;
    }

    /// <summary>Leaves `needDrop` alone when nothing pops: another element may have set it.</summary>
    public void OnDropEnd(ref bool needDrop)
    {
        var cells = GridPresenter.ExistingCells.FindAll(c => c.MatchItem is { Cover: null } item && Pops(item));
        if (cells.Count == 0)
            return;
        needDrop = true;
        CellPresenter.ExplodeCells(cells, () => Routines.Start(IECheckDropping(), CellPresenter.Object), true, Report);
    }

    private static bool Pops(ItemView item) => item.ItemType switch
    {
        ItemType.Bomb or ItemType.HRocket or ItemType.VRocket or ItemType.Lightning => !item.IsOneTurn,
        ItemType.Cross => !item.IsSkillCreated,
        _ => false,
    };

    /// <summary>Two skills depend on what explodes.</summary>
    private static void Report(List<CellView> cells)
    {
        foreach (var cell in cells)
            SignalBus.OnAstronautSkillCatchCell?.Invoke(cell);
        if (cells.Count(c => c.MatchItem?.ItemType == ItemType.FairyBean) is > 1 and var beans)
            SignalBus.OnDragonBallSkillCatchCell?.Invoke(beans);
    }

    private IEnumerator IECheckDropping()
    {
        while (CellPresenter.CellRoutes.Exists(r => r.Cells.Exists(c => c.LockCount != 0)))
            yield return null;
        yield return null;
        CellPresenter.OpenDropAndCreate(false);
    }
}

/// <summary>Reports pieces of the waiting side's colour that the other side's move blows up.</summary>
public class ModeRedDanger : BaseModeElement
{
    private readonly List<ItemView> _itemList = [];

    public override void Init(ModeData modeData)
    {
        base.Init(modeData);
        SignalBus.OnModeRedDanger += OnModeRedDanger;
        SignalBus.OnSwipeSuccess += OnSwipeSuccess;
        SignalBus.OnExplodeItem += OnExplodeItem;
    }

    public override void Release()
    {
        base.Release();
        SignalBus.OnModeRedDanger -= OnModeRedDanger;
        SignalBus.OnSwipeSuccess -= OnSwipeSuccess;
        SignalBus.OnExplodeItem -= OnExplodeItem;
    }

    public int OnModeRedDanger(Combo combo) => 0;

    public void OnSwipeSuccess(bool needCost)
    {
        var net = NetService.Instance;
        var waiting = net.IsLeader == net.IsSelfTurn() ? ColorType.Color2 : ColorType.Color1;
        _itemList.AddRange(LevelPresenter.SwapMatchCombos.SelectMany(m => m.ComboCells).Select(c => c.MatchItem)
            .OfType<ItemView>().Where(i => i.ColorType == waiting));
    }

    public void OnExplodeItem(ItemView item)
    {
        if (_itemList.Remove(item))
            SignalBus.OnModeRedDangerExplodeItem?.Invoke(item);
    }
}

/// <summary>Scripts decide what this mode permits.</summary>
public class ModeFreelyMove : BaseModeElement
{
    public override void Init(ModeData modeData)
    {
        base.Init(modeData);
        LevelPresenter.IsFreelyMove = true;
    }

    public override void Release()
    {
        base.Release();
        LevelPresenter.IsFreelyMove = false;
    }
}
