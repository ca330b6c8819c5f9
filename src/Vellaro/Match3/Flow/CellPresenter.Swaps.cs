namespace Vellaro.Match3.Presenters;

/// <summary>Two pieces swap places, or merge when both are special.</summary>
public partial class CellPresenter
{
    private CellView? _movedCell0;
    private CellView? _movedCell1;
    private ItemView? _movedItem0;
    private ItemView? _movedItem1;

    /// <summary>The move goes from the first cell to the second.</summary>
    public CellView? MovedCell0 => _movedCell0;
    public CellView? MovedCell1 => _movedCell1;

    public void SetSwapCells(CellView cell0, CellView cell1)
    {
        (_movedCell0, _movedCell1) = (cell0, cell1);
        SignalBus.OnNext?.Invoke();
    }

    public void ResetMovedCells() => (_movedCell0, _movedCell1) = (null, null);

    /// <summary>When two pieces merge, they don't swap places: the moved piece slides onto the other, and both cells stay locked
    /// until the merge has exploded.</summary>
    public void SwapCells(Action? onUnavailable, Action? onSwapComplete, Action? onMergeSpecial)
    {
        if (!AreFilled(_movedCell0, _movedCell1) || IsMovedItemCannotMatch())
        {
            onUnavailable?.Invoke();
            return;
        }
        var (cell0, cell1) = (_movedCell0!, _movedCell1!);
        if (!CanMergeTwoItems(cell0, cell1))
        {
            Exchange(cell0, cell1, onSwapComplete);
            return;
        }
        cell0.LockCount++;
        cell1.LockCount++;
        cell0.MatchItem!.Lift(true);
        MoveMatchItem(cell0.MatchItem, cell1.Position).OnComplete(() =>
        {
            (_movedItem0, _movedItem1) = (cell0.MatchItem, cell1.MatchItem);
            onMergeSpecial?.Invoke();
        });
    }

    public void MergeItems(Action? onStart, Action? onComplete, Action<List<CellView>>? onGetAllExplodeCells)
    {
        onStart?.Invoke();
        ExplodeMergeItem(_movedItem0, _movedItem1, onComplete, onGetAllExplodeCells);
    }

    public void ExplodeMergeItem(ItemView? item0, ItemView? item1, Action? onComplete, Action<List<CellView>>? onGetAllExplodeCells)
    {
        var (cell0, cell1) = (item0?.Cell, item1?.Cell);
        if (cell0 != null && cell1 != null && Merges.Join(item0!, item1!) is { } partner)
        {
            if (partner.Cover != null)
                partner.RemoveCover();
            // The cover on the cell where the move began stays there.
            if (cell0.Cover.Alive())
                cell0.Cover.IsExplodeAvailable = false;
        }
        ExplodeMergeCells(onComplete, cell0, cell1, onGetAllExplodeCells);
    }

    /// <summary>Visual only: no rules are checked.</summary>
    public void OnlySwapCells(CellView? cell0, CellView? cell1, Action? onSwapFinished)
    {
        if (AreFilled(cell0, cell1))
            Exchange(cell0!, cell1!, onSwapFinished);
    }

    /// <summary>The swap made no match, so both pieces go back.</summary>
    public void RecoverSwapCells() => OnlyRecoverSwapCells(() => SignalBus.OnNext?.Invoke());

    public void OnlyRecoverSwapCells(Action? onComplete)
    {
        // The moved piece is now in the second cell.
        if (AreFilled(_movedCell0, _movedCell1))
            Exchange(_movedCell1!, _movedCell0!, onComplete);
        else
            onComplete?.Invoke();
    }

    public bool IsMovedItemCannotMatch()
    {
        if (_movedCell0 is not { MatchItem: { } item0 } cell0 || _movedCell1 is not { MatchItem: { } item1 } cell1)
            return true;
        if (item1.ItemType is ItemType.ChineseBrush or ItemType.Compass)
            return true;
        if (item0.ItemType == ItemType.ChineseBrush && (!HasRoomToPaint(cell0, cell1) || item1.ColorType == ColorType.None))
            return true;
        return cell0.IsLocked || cell1.IsLocked;
    }

    public bool CanMergeTwoItems(CellView? cell0, CellView? cell1) => cell0 != null && cell1 != null
        && (CanMerge(cell0) && CanMerge(cell1)
            || CanMergeVampireBat(cell0.MatchItem, cell1.MatchItem) || CanMergeSoccer(cell0.MatchItem, cell1.MatchItem)
            || CanMergeChineseBrush(cell0.MatchItem, cell1.MatchItem) || CanMergeCompass(cell0.MatchItem, cell1.MatchItem));

    public bool CanMerge(CellView cell) => cell.MatchItem is
    {
        ItemType: ItemType.Bomb or ItemType.HRocket or ItemType.VRocket or ItemType.Lightning or ItemType.Mushroom or ItemType.Cross,
    } item && item.CanExplode() && !item.IsExplodeCover();

    public bool CanMergeVampireBat(ItemView? item0, ItemView? item1) => HasPartner(item0, item1, ItemType.Bat);
    public bool CanMergeChineseBrush(ItemView? item0, ItemView? item1) => HasPartner(item0, item1, ItemType.ChineseBrush);
    public bool CanMergeCompass(ItemView? item0, ItemView? item1) => HasPartner(item0, item1, ItemType.Compass);

    public bool CanMergeSoccer(ItemView? item0, ItemView? item1) => IsKicked(item0, item1) || IsKicked(item1, item0);

    public Sequence MoveMatchItem(ItemView? matchItem, Vector3 destPos)
    {
        SignalBus.OnPlayAudio?.Invoke("VS_move");
        var slide = Sequence.Create();
        if (matchItem?.transform is not { Exists: true } piece)
            return slide;
        // It may still be shaking after a swap that was refused.
        Tween.Kill(matchItem, complete: true);
        return slide.Append(piece.MoveTo(destPos, _battleConfig.SwapMoveDuration).SetEase(Ease.OutSine));
    }

    public bool IsSpecial(ItemType itemType) => itemType is ItemType.Bomb or ItemType.HRocket or ItemType.VRocket
        or ItemType.Lightning or ItemType.Mushroom or ItemType.Bat or ItemType.Compass;

    public bool IsNeedPreLock(ItemType itemType) => IsSpecial(itemType);

    private static bool AreFilled(CellView? cell0, CellView? cell1) =>
        cell0?.MatchItem?.transform is { Exists: true } && cell1?.MatchItem?.transform is { Exists: true };

    /// <summary>Only straight moves paint ahead, and they need two cells to paint.</summary>
    private static bool HasRoomToPaint(CellView from, CellView to)
    {
        var way = from.X == to.X ? to.Y < from.Y ? Direction.Up : Direction.Down
            : from.Y != to.Y ? Direction.None
            : to.X < from.X ? Direction.Left : Direction.Right;
        return way == Direction.None
            || Match3Util.GetCellByDirection(from, way) is { } next && Match3Util.GetCellByDirection(next, way) != null;
    }

    private static bool HasPartner(ItemView? item0, ItemView? item1, ItemType partner) =>
        item0?.ItemType is not (null or ItemType.Treasure or ItemType.Bomberman) && item1?.ItemType is not (null or ItemType.Treasure or ItemType.Bomberman)
        && item0.ItemType == partner != (item1.ItemType == partner);

    private static bool IsKicked(ItemView? ball, ItemView? other) =>
        ball?.ItemType == ItemType.Soccer && other is { ItemType: not ItemType.Soccer, ColorType: > ColorType.Any };

    private void Exchange(CellView cell0, CellView cell1, Action? onComplete)
    {
        cell0.LockCount++;
        cell1.LockCount++;
        var (item0, item1) = (cell0.MatchItem!, cell1.MatchItem!);
        item0.Lift(true);
        var first = MoveMatchItem(item0, cell1.Position);
        MoveMatchItem(item1, cell0.Position).OnComplete(() =>
        {
            first.Kill(true);
            item0.Lift(false);
            cell0.LockCount--;
            cell1.LockCount--;
            (cell0.MatchItem, item1.Cell) = (item1, cell0);
            (cell1.MatchItem, item0.Cell) = (item0, cell1);
            onComplete?.Invoke();
        });
    }
}
