namespace Vellaro.Match3.Presenters;

/// <summary>Gaps close from above: each route knows how many pieces it still needs, new ones wait above its top, and everything that
/// can fall starts at the same moment.</summary>
public partial class CellPresenter
{
    private const float FirstLaunchDelay = 0.05f;

    // New keys take the slots of removed ones; both devices in a battle see the same order.
    private readonly Dictionary<CellRoute, int> preCreateCells = [];
    private readonly PreCreateTempCells _preCreateTempCells = new();
    private readonly List<CellView> _tempStartCells = [];
    private readonly List<ItemTier> _itemTiers = [];

    /// <summary>Pieces that start together.</summary>
    public class ItemTier
    {
        public List<ItemView> Items = [];
    }

    public void OpenDropAndCreate(bool isFirst) => Create(isFirst);

    public void Create(bool isFirst)
    {
        _itemTiers.Clear();
        ListRequests();
        if (!isFirst)
            SignalBus.OnStartCellsCalc?.Invoke(_preCreateTempCells);
        CreatePieces(isFirst);
        if (isFirst)
            SignalBus.OnStartCellsInited?.Invoke(_tempStartCells);
        if (_tempStartCells.Count > 0)
        {
            SignalBus.OnPreItemDrop?.Invoke(_tempStartCells);
            SignalBus.OnStartCellsCreated?.Invoke(_tempStartCells);
            _tempStartCells.ForEach(HideBelowHoles);
        }
        // Routes that need no new pieces can still have a gap with a piece waiting above it.
        var fed = _tempStartCells.Select(start => Match3Util.FindRoute(CellRoutes, start)!).ToList();
        foreach (var route in fed.Concat(CellRoutes.Except(fed)))
            AssignPieces(route);

        ItemTier[] tiers = [.. _itemTiers];
        if (isFirst)
            _tansyTools.DOLateExec(FirstLaunchDelay, Object, () => Launch(tiers));
        else
            Launch(tiers);
    }

    /// <summary>True until every cell holds a piece at rest.</summary>
    public bool IsDropping() =>
        _gridPresenter.ExistingCells.Exists(c => c.MatchItem is not { ItemState: ItemState.Normal } || c.IsMoving || c.IsLocked || c.IsPausing)
        || preCreateCells.Values.Any(count => count > 0)
        || _levelPresenter.DropManager.DropMovers.Count > 0;

    /// <summary>For a new level, where every piece is missing.</summary>
    public void AddAllStartCellCounts()
    {
        foreach (var route in CellRoutes)
            preCreateCells[route] = route.Cells.Count;
    }

    public void Add2StartCellCounts(CellView cell)
    {
        if (Match3Util.FindRoute(CellRoutes, cell) is { } route)
            preCreateCells[route] = preCreateCells.GetValueOrDefault(route) + 1;
    }

    public void RemoveStartCellCounts(CellView cell)
    {
        if (Match3Util.FindRoute(CellRoutes, cell) is not { } route)
            VLDebug.LogWarning($"Cell[{cell.X}, {cell.Y}] is not exist in CellRoutes");
        else if (!preCreateCells.TryGetValue(route, out var count))
            VLDebug.LogWarning($"Cell[{cell.X}, {cell.Y}]` route is not exist in preCreateCells");
        else if (count > 1)
            preCreateCells[route] = count - 1;
        else
            preCreateCells.Remove(route);
    }

    public void Add2DropRoute(ItemView item, int i, List<ItemTier> routes)
    {
        if (i >= routes.Count)
            routes.Add(new ItemTier());
        routes[Math.Min(i, routes.Count - 1)].Items.Add(item);
    }

    private void CreateCell(ItemView? item)
    {
        if (item is { Cell: { } cell, IsSpecialCreated: false })
            Add2StartCellCounts(cell);
    }

    private void CreateCell(CellView? cell)
    {
        if (cell != null)
            Add2StartCellCounts(cell);
    }

    private void RemoveCell(CellView? cell)
    {
        if (cell != null)
            RemoveStartCellCounts(cell);
    }

    private void ListRequests()
    {
        _preCreateTempCells.Clear();
        var i = 0;
        foreach (var route in preCreateCells.Keys.ToArray())
        {
            var count = preCreateCells[route];
            for (var index = 1; count > 0; index++)
                _preCreateTempCells.Add(route.Cells[0], index, i, --count);
            preCreateCells[route] = 0;
            i++;
        }
    }

    private void CreatePieces(bool isFirst)
    {
        _tempStartCells.Clear();
        for (var i = 0; i < _preCreateTempCells.Count; i++)
        {
            var request = _preCreateTempCells[i];
            var start = request.StartCell!;
            if (_itemPresenter.CreateStartColorItem(null, start, request.Index, request.I, request.Count, isFirst) is not { } piece)
                continue;
            (start.PrecreateItems ??= []).Add(piece);
            if (!_tempStartCells.Contains(start))
                _tempStartCells.Add(start);
        }
    }

    /// <summary>From the bottom up, each empty cell takes the nearest piece above it, or else the first waiting one.</summary>
    private void AssignPieces(CellRoute route)
    {
        var waiting = route.Cells[0].PrecreateItems;
        var tier = 0;
        for (var i = route.Cells.Count - 1; i >= 0; i--)
        {
            var cell = route.Cells[i];
            if (!cell.IsEmpty)
                continue;
            ItemView? piece = null;
            if (cell.FindExistPrev() is { } above)
                (piece, above.MatchItem) = (above.MatchItem, null);
            else if (waiting is { Count: > 0 })
            {
                piece = waiting[0];
                piece.isDrop = true;
                waiting.RemoveAt(0);
            }
            if (piece != null)
            {
                (cell.PresetItem, piece.MoveTarget) = (piece, cell);
                Add2DropRoute(piece, tier, _itemTiers);
            }
            tier++;
        }
    }

    private void Launch(ItemTier[] tiers)
    {
        foreach (var piece in tiers.SelectMany(t => t.Items))
        {
            if (piece.transform is not { Exists: true } || piece.MoveTarget == null)
            {
                VLDebug.LogWarning(piece.Cell is { } cell ? $"item is invalid : {cell}" : "item is invalid!");
                continue;
            }
            // It may still be shaking, which only this device shows. Both must measure the same way.
            Tween.Kill(piece, complete: true);
            _levelPresenter.DropManager.Add2DropMovers(piece.transform, piece.FinishMoving, piece.MoveTarget.Position);
            piece.PlayAnim("Create");
            Emerge(piece);
        }
    }
}
