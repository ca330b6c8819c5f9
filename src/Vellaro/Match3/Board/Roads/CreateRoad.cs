namespace Vellaro.Tools;

public enum PathState
{
    None,
    Start,
    Success,
    Failed,
    End,
}

/// <summary>Lays a road across the board, from the middle of its left edge to the middle of its right edge, through chosen tiles:
/// first those in the upper half, then those in the lower. It never runs diagonally or crosses itself.</summary>
public class CreateRoad : Component
{
    private static readonly (int X, int Y) Start = (0, 3);
    private static readonly (int X, int Y) End = (6, 3);

    // The upper right corner is walked as a block, or the road would wall itself in.
    private static readonly (int X, int Y)[] Corner = [(6, 4), (6, 5), (6, 6), (5, 4), (5, 5), (5, 6)];
    private static readonly (int X, int Y)[] CornerWay = [(5, 5), (5, 6), (6, 6), (6, 4), (5, 4)];

    private readonly TileGrid _tileManager = new(7, 7);
    private readonly HashSet<Tile> _pathPoints = [];
    private readonly List<Tile> _resultPoints = [];
    private List<Tile> _wayPoints = [];

    public PathState CurState;

    public void Init() => Object.SetActive(true);

    public void SelectWayPoints(List<IntV2> selectedPoints)
    {
        foreach (var tile in _tileManager.All)
            (tile.Weighting, tile.Walkable) = (tile.X * 10 + tile.Y, true);
        var points = selectedPoints.Select(p => (p.X, p.Y)).Distinct().Where(p => p != Start && p != End).ToList();
        var half = _tileManager.gridY / 2;
        var upper = points.Where(p => p.Y >= half).OrderBy(p => p.X).ThenByDescending(p => p.Y).ToList();
        var lower = points.Where(p => p.Y < half).OrderBy(p => p.X).ThenBy(p => p.Y).ToList();
        if (upper.RemoveAll(Corner.Contains) > 0)
            upper.AddRange(CornerWay);
        if (upper.Remove((5, 3)))
            upper.Add((5, 3));
        if (upper.Remove((4, 3)))
            upper.Insert(0, (4, 3));
        if (lower.IndexOf((6, 0)) is >= 0 and var a && lower.IndexOf((5, 1)) is >= 0 and var b)
            (lower[a], lower[b]) = (lower[b], lower[a]);
        _wayPoints = [.. new[] { Start }.Concat(upper).Concat(lower).Append(End).Select(p => _tileManager.At(p.X, p.Y)).OfType<Tile>()];
    }

    /// <summary>The road is complete when this returns, unless `CurState` says that there is none.</summary>
    public void CreatePath()
    {
        _resultPoints.Clear();
        _pathPoints.Clear();
        CurState = PathState.Start;
        if (_wayPoints.Count < 2)
        {
            CurState = PathState.Failed;
            return;
        }
        var end = _wayPoints[^1];
        end.Walkable = false;
        var at = _wayPoints[0];
        foreach (var next in _wayPoints.Skip(1))
        {
            if (_pathPoints.Contains(next))
                continue;
            // Only the last stretch may enter the end tile.
            end.Walkable = next == end;
            if (_tileManager.FindPath(at, next) is not { } path)
            {
                _resultPoints.Clear();
                CurState = PathState.Failed;
                return;
            }
            foreach (var tile in path.SkipLast(1))
            {
                _pathPoints.Add(tile);
                tile.Walkable = false;
            }
            // The tile where two stretches meet is in the road twice.
            _resultPoints.AddRange(path);
            at = next;
        }
        CurState = PathState.Success;
    }

    /// <summary>Empty without a road.</summary>
    public List<IntV2> GetResultPoints() =>
        CurState == PathState.Success ? [.. _resultPoints.Select(t => new IntV2(t.X, t.Y))] : [];

    public static List<T> Swap<T>(List<T> list, int index1, int index2)
    {
        (list[index1], list[index2]) = (list[index2], list[index1]);
        return list;
    }

    /// <summary>Moves the tile nearest to the given one from the old list to the new one.</summary>
    public static void FindNearest(List<Tile> oldOnes, List<Tile> newOnes, Tile original)
    {
        if (oldOnes.MinBy(t => (t.X - original.X) * (t.X - original.X) + (t.Y - original.Y) * (t.Y - original.Y)) is not { } nearest)
            return;
        oldOnes.Remove(nearest);
        newOnes.Add(nearest);
    }

    /// <summary>For scripts to fill.</summary>
    public void ChangeTileColor(Tile tile, Color colour) { }
}
