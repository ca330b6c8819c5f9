namespace Vellaro.Match3;

/// <summary>Draws the board's background along the outline of its cells, including holes and inner corners. Each cell has nine slots,
/// numbered like a phone's keypad.</summary>
public class BorderBuilder(GridPresenter grid, Sprite[] borderImages)
{
    private const int None = -1;

    /// <summary>Indexed by which of the four cells around a corner exist: above left, above right, below left, below right.</summary>
    private static readonly int[] Corners = [None, 0, 2, 1, 6, 3, 9, 11, 8, 10, 5, 12, 7, 13, 14, 4];

    public Sprite[] BorderImages { get; set; } = borderImages;

    public void Build()
    {
        for (var x = 0; x < grid.Width; x++)
            for (var y = 0; y < grid.Height; y++)
            {
                var cell = grid[x, y]!;
                var (e, u, l, ul) = (cell.Exists, Has(x, y - 1), Has(x - 1, y), Has(x - 1, y - 1));
                if (e)
                    FillBorderSpace(cell, 5, BorderImages[4]);
                FillBorderSpace(cell, 2, SelectLineGap(e, u));
                FillBorderSpace(cell, 4, SelectColumnGap(l, e));
                FillBorderSpace(cell, 1, SelectCorner(e, u, l, ul));
                if (x == grid.Width - 1)
                {
                    if (e && y == grid.Height - 1)
                        FillBorderSpace(cell, 9, BorderImages[8]);
                    FillBorderSpace(cell, 6, SelectColumnGap(e, false));
                    FillBorderSpace(cell, 3, SelectCorner(false, false, e, u));
                }
                if (y == grid.Height - 1)
                {
                    FillBorderSpace(cell, 8, SelectLineGap(false, e));
                    FillBorderSpace(cell, 7, SelectCorner(false, e, false, l));
                }
                RemoveUnusedCells(cell);
            }
    }

    /// <summary>"Top" is the cell below the line: rows are counted upward here.</summary>
    public Sprite? SelectLineGap(bool top, bool bottom) => Image(top && bottom ? 4 : bottom ? 7 : top ? 1 : None);
    public Sprite? SelectColumnGap(bool left, bool right) => Image(left && right ? 4 : left ? 5 : right ? 3 : None);

    public Sprite? SelectCorner(bool rightTop, bool rightBottom, bool leftTop, bool leftBottom) =>
        Image(Corners[(leftBottom ? 8 : 0) + (rightBottom ? 4 : 0) + (leftTop ? 2 : 0) + (rightTop ? 1 : 0)]);

    public static void FillBorderSpace(CellView cell, int localPos, Sprite? sprite)
    {
        if (sprite == null)
            return;
        cell.Borders[localPos].Object.SetActive(true);
        cell.Borders[localPos].Sprite = sprite;
    }

    public static void RemoveUnusedCells(CellView cell)
    {
        foreach (var border in cell.Borders)
            if (border is { Exists: true } && !border.Object.ActiveSelf)
                EngineObject.Destroy(border.Object);
    }

    private bool Has(int x, int y) => grid[x, y]?.Exists == true;

    private Sprite? Image(int index) => index == None ? null : BorderImages[index];
}
