using System.Collections;

namespace Vellaro.Match3.Tools;

/// <summary>Pieces that leap off the board once they can't fall any further, and open for the side whose turn it is.</summary>
public abstract class PrizeElement(ItemType itemType) : BaseUnusualElement
{
    private const int Energy = 5;
    private const int LeapOrder = 110;
    private const int OpenOrder = 250;

    private int _opening;

    public override void Init()
    {
        SignalBus.OnDropEnd += OnDropEnd;
        base.Init();
    }

    public override void Release()
    {
        base.Release();
        SignalBus.OnDropEnd -= OnDropEnd;
        _opening = 0;
    }

    /// <summary>The board refills once, after the last one has left.</summary>
    public void OnDropEnd(ref bool needDrop)
    {
        var landed = ItemPresenter.Items.FindAll(i => i.ItemType == itemType && i.Cell is { Next: null });
        if (landed.Count == 0)
            return;
        needDrop = true;
        foreach (var (item, x) in Choose(landed))
        {
            _opening++;
            Routines.Start(IEOpen(item, item.Cell!, new Vector3(x, item.Position.Y + 2f, -1f)), CellPresenter.Object);
        }
    }

    /// <summary>The pieces that open now, and how far each one leaps to the side.</summary>
    protected abstract IEnumerable<(ItemView Item, float X)> Choose(List<ItemView> landed);

    private IEnumerator IEOpen(ItemView item, CellView cell, Vector3 target)
    {
        SignalBus.OnExplodeItem?.Invoke(item);
        SignalBus.OnPlayAudio?.Invoke("VS_mixer_box");
        item.PlayAnim("Jump");
        cell.LockCount++;
        item.SetOrder(LeapOrder);
        if (item.transform.Alive())
            yield return item.transform.PathTo([new((item.Position.X + target.X) / 2f, item.Position.Y + 6f, 0f), target], 1)
                .SetEase(Ease.OutQuad);
        item.PlayAnim("Open");
        item.SetOrder(OpenOrder);
        yield return Wait.Seconds(0.7f);
        SignalBus.OnTreasure?.Invoke(item, Energy);
        yield return Wait.Seconds(0.7f);
        item.PlayAnim("Close");
        (cell.MatchItem, cell.PresetItem, item.Cell, item.ItemType) = (null, null, null, ItemType.None);
        (item.IsSpecialCreated, item.IsExplodeFX, item.IsOneTurn) = (false, false, false);
        yield return Wait.Seconds(0.35f);
        item.RemoveItem();
        cell.LockCount = 0;
        yield return Wait.Seconds(0.35f);
        // A skill that ended in the meantime has already refilled the board, and the next match may be under way.
        if (--_opening == 0 && cell.IsEmpty)
            CellPresenter.OpenDropAndCreate(false);
    }
}

/// <summary>Chests. They are topped up every turn, except in solo battles, which get new ones at once.</summary>
public class UnusualTreasure() : PrizeElement(ItemType.Treasure)
{
    private const int Worth = 213;

    private static bool IsSolo => ConfigStateManager.Instance.BattleType == BattleType.SoloMode;

    public override void Init()
    {
        SignalBus.OnPreItemDrop += OnPreLastItemCreated;
        if (!IsSolo)
        {
            SignalBus.OnRoundChange += OnRoundChange;
            SignalBus.OnTurnChange += OnTurnChange;
        }
        SignalBus.OnUnusualTreasure += OnUnusualTreasure;
        UnusualType = UnusualType.Treasure;
        base.Init();
    }

    public override void Release()
    {
        base.Release();
        SignalBus.OnPreItemDrop -= OnPreLastItemCreated;
        SignalBus.OnRoundChange -= OnRoundChange;
        SignalBus.OnTurnChange -= OnTurnChange;
        SignalBus.OnUnusualTreasure -= OnUnusualTreasure;
    }

    public void OnRoundChange()
    {
        if (BattleInfo.GenInfo?.Round >= 2)
            OnTurnChange();
    }

    public void OnTurnChange()
    {
        SignalBus.OnPreItemDrop -= OnPreLastItemCreated;
        if (FindItemCount(ItemType.Treasure) < UnusualData.max)
            SignalBus.OnPreItemDrop += OnPreLastItemCreated;
    }

    /// <summary>All missing chests appear at once. The draws have no effect, but both devices make them.</summary>
    public void OnPreLastItemCreated(List<CellView> startCells)
    {
        var missing = UnusualData.max - FindItemCount(ItemType.Treasure);
        WaitingPieces.DrawSuccesses(missing, UnusualData.ratio);
        if (missing < 1)
            return;
        TansyTools.Instance.GetSyncRandomItems(startCells, missing).ForEach(CreateTreasure);
        if (!IsSolo && FindItemCount(ItemType.Treasure) >= UnusualData.max)
            SignalBus.OnPreItemDrop -= OnPreLastItemCreated;
    }

    /// <summary>Replaces the waiting piece that would land highest.</summary>
    public void CreateTreasure(CellView startCell)
    {
        if (startCell.PrecreateItems is { Count: > 0 and var count } waiting)
            WaitingPieces.Replace(new() { ItemView = waiting[^1], CellView = startCell, Index = count - 1 },
                ItemPresenter.CreateStartTreasureItem(null, startCell));
    }

    /// <summary>The value of a swap that clears everything below a chest.</summary>
    public int OnUnusualTreasure(Combo combo)
    {
        var chests = ItemPresenter.Items.FindAll(i => i is { ItemType: ItemType.Treasure, Cell: not null }).ConvertAll(i => i.Cell!);
        if (chests.Count == 0)
            return 0;
        CellView[] judged = chests.Count == 1 ? [chests[0]] : [chests[0], chests[^1]];
        var cleared = FindCleared(combo);
        return Worth * judged.Count(chest =>
        {
            var below = Below(chest).Except(judged).ToList();
            return below.Count > 0 && below.TrueForAll(cleared.Contains);
        });
    }

    /// <summary>Two at a time: the first and the last, one to each side.</summary>
    protected override IEnumerable<(ItemView, float)> Choose(List<ItemView> landed) =>
        landed.Count == 1 ? [(landed[0], 0f)] : [(landed[0], -2.5f), (landed[^1], 2.5f)];

    private static IEnumerable<CellView> Below(CellView cell)
    {
        for (var at = cell.Next; at != null; at = at.Next)
            yield return at;
    }

    private static HashSet<CellView> FindCleared(Combo combo)
    {
        var cleared = new HashSet<CellView>();
        foreach (var part in combo.ComboCells ?? [])
        {
            if (part.MatchItem == null || (part == combo.NativeCell ? combo.MovedCell : part) is not { Cover: null } cell)
                continue;
            cleared.Add(cell);
            cleared.UnionWith(cell.MatchItem?.ItemType switch
            {
                ItemType.VRocket => Match3Util.GetColumnCells(cell),
                ItemType.HRocket => Match3Util.GetRowCells(cell),
                ItemType.Bomb => Match3Util.GetBombSquare(cell),
                _ => [],
            });
        }
        return cleared;
    }
}

/// <summary>Opens shells that other code puts on the board.</summary>
public class UnusualConch() : PrizeElement(ItemType.Conch)
{
    protected override IEnumerable<(ItemView, float)> Choose(List<ItemView> landed) => landed.Select(i => (i, -2.5f));
}
