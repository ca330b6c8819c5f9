/*
 * Places the children in rows of equal cells: Apply works out the columns from the real width,
 * sizes each child and puts it in its row, while PreferredSize uses the same arithmetic without
 * moving anything.
 */
using System.Numerics;

namespace Orrin;

/// <summary>Rows of equal cells, from the upper left.</summary>
public sealed class GridGroup : LayoutGroup
{
    [Field] public Vector2 CellSize = new(100f, 100f);

    /// <summary>0 for as many as fit.</summary>
    [Field] public int Columns;

    protected override bool ReadsSizes => false;

    public override Vector2 PreferredSize(float width)
    {
        var count = Children().Count;
        var columns = Math.Clamp(count, 1, ColumnsIn(width > 0f ? width : Rect?.Width ?? 0f));
        // Rounds up: 7 children in 3 columns make (7 + 2) / 3 = 3 rows.
        return PaddingSize + Extent(columns, (count + columns - 1) / columns);
    }

    internal override int Stamp() => HashCode.Combine(base.Stamp(), CellSize, Columns, Align, Anchor);

    internal override void Apply()
    {
        var children = Children();
        if (Rect is not { } rect || children.Count == 0)
            return;
        var columns = Math.Min(children.Count, ColumnsIn(rect.Width));
        var rows = (children.Count + columns - 1) / columns;
        for (var i = 0; i < children.Count; i++)
        {
            // Each row is aligned by itself, which matters to a short last one.
            var inRow = Math.Min(columns, children.Count - i / columns * columns);
            children[i].Size = CellSize;
            Place(children[i], Start(Extent(inRow, rows)) + new Vector2(i % columns, -(i / columns)) * (CellSize + Spacing));
        }
    }

    /// <summary>
    /// Cells have one gap fewer than their number, so one spacing is added: width 320 without
    /// padding, cells 100 and spacing 10 give 330.01 / 110, so 3 columns. The 0.01 keeps rounding
    /// from dropping a column that just fits.
    /// </summary>
    private int ColumnsIn(float width) => Columns > 0 ? Columns
        : Math.Max(1, (int)((width - PaddingSize.X + Spacing.X + 0.01f) / MathF.Max(1f, CellSize.X + Spacing.X)));

    private Vector2 Extent(int columns, int rows) =>
        new(columns * CellSize.X + (columns - 1) * Spacing.X, Math.Max(0, rows * CellSize.Y + (rows - 1) * Spacing.Y));
}
