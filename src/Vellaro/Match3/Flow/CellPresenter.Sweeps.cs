using System.Collections;

namespace Vellaro.Match3.Presenters;

/// <summary>The board's final show when a battle ends: every piece turns into the winner's. The cells keep their contents.</summary>
public partial class CellPresenter
{
    public void ChangeAllCellToItem(ItemType itemType, ColorType colorType) =>
        LuaPresenter?.CallAction("ChangeAllCellToItem", itemType, colorType);

    /// <summary>In growing L shapes from the top left.</summary>
    public IEnumerator IEChangeAllCellToItem(ItemType itemType, ColorType colorType)
    {
        for (var i = 0; i < _gridPresenter.Width; i++)
        {
            var ring = new List<CellView>();
            GetRowColumnCells(ref ring, i);
            foreach (var cell in ring)
            {
                if (cell.MatchItem is not { transform: { Exists: true } old })
                    continue;
                var (parent, position) = (old.Parent, old.Position);
                cell.MatchItem.PlayAnim("Disappear");
                _tansyTools.DOLateExec(0.583f, Object, () =>
                {
                    ShowPiece(colorType, position, parent)?.PlayAnim("Showup");
                    _tansyTools.DOLateExec(0.35f, Object, () => BattleResourceLoader.Instance.RemoveItem(old));
                });
            }
            yield return Wait.Seconds(0.1);
        }
    }

    /// <summary>In a spiral from the middle.</summary>
    public IEnumerator IEChangeAllCellCircle(ItemType itemType, ColorType colorType)
    {
        foreach (var point in Match3Util.OrderCyclotronCells() ?? [])
        {
            if (_gridPresenter[point.X, point.Y]?.MatchItem is not { transform: { Exists: true } old } item)
                continue;
            item.PlayAnim("Disappear");
            if (ShowPiece(colorType, old.Position, old.Parent) is { } shown)
            {
                shown.SetOrderFront();
                shown.PlayAnim("FinalShowup");
            }
            _tansyTools.DOLateExec(0.3f, Object, () => BattleResourceLoader.Instance.RemoveItem(old));
            yield return Wait.Seconds(_battleConfig.BattleOverItemChangeInterval);
        }
    }

    public void CompressCells() => Routines.Start(IECompressCells(true), Object);
    public void CompressCellsReverse() => Routines.Start(IECompressCells(false), Object);

    public IEnumerator IECompressCells(bool isOrdered)
    {
        foreach (var column in isOrdered ? CellColumns : Enumerable.Reverse(CellColumns))
        {
            column.Cells.ForEach(c => c.MatchItem?.PlayAnim("Compress"));
            yield return Wait.Seconds(_battleConfig.CompressInterval);
        }
    }

    public void GetRowColumnCells(ref List<CellView> cells, int rowIndex)
    {
        for (var y = 0; y <= rowIndex; y++)
            Match3Util.Add2Cells(_gridPresenter[rowIndex, y], ref cells);
        for (var x = 0; x < rowIndex; x++)
            Match3Util.Add2Cells(_gridPresenter[x, rowIndex], ref cells);
    }

    private ItemView? ShowPiece(ColorType colour, Vector3 position, Transform? parent)
    {
        var go = BattleResourceLoader.Instance.CreateColorItem(colour, ItemType.NormalColor, position, Vector3.Zero, parent);
        if (go == null)
            return null;
        var item = _itemPresenter.AwakeItemView(go, ItemType.NormalColor);
        item.SimpleInit();
        return item;
    }
}
