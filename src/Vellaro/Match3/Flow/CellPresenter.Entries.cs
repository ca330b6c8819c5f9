using System.Collections;

namespace Vellaro.Match3.Presenters;

/// <summary>New pieces that enter below a hole emerge from it. Until then they are hidden: they would slide over the pieces
/// above.</summary>
public partial class CellPresenter
{
    private const float EmergeSeconds = 0.08f;

    private void HideBelowHoles(CellView start)
    {
        if (!IsBelowHole(start))
            return;
        foreach (var piece in start.PrecreateItems ?? [])
            if (piece.transform.Alive())
                piece.transform.LocalScale = Vector3.Zero;
    }

    private void Emerge(ItemView piece)
    {
        if (piece.transform!.LocalScale == Vector3.Zero && Match3Util.FindRoute(CellRoutes, piece.MoveTarget) is { } route)
            Routines.Start(IEEmerge(piece.transform, route.Cells[0]), piece.transform.Object);
    }

    private static IEnumerator IEEmerge(Transform piece, CellView entry)
    {
        var (dx, dy) = Way(entry);
        var way = new Vector3(dx, -dy, 0f);
        while (Vector3.Dot(piece.Position - entry.Position, way) < -(TileSize + Gap))
            yield return null;
        piece.ScaleTo(Vector3.One, EmergeSeconds);
    }

    /// <summary>Whether there are cells further up the path of the new pieces.</summary>
    private bool IsBelowHole(CellView start)
    {
        var (dx, dy) = Way(start);
        for (var at = start; dx != dy && at != null; at = _gridPresenter[at.X - dx, at.Y - dy])
            if (at != start && at.Exists)
                return true;
        return false;
    }

    private static (int X, int Y) Way(CellView cell) => cell.Direction switch
    {
        Direction.Up => (0, -1),
        Direction.Down => (0, 1),
        Direction.Left => (-1, 0),
        Direction.Right => (1, 0),
        _ => (0, 0),
    };
}
