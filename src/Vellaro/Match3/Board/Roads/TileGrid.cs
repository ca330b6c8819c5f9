namespace Vellaro.Tools;

public sealed class Tile(int x, int y)
{
    public int X { get; } = x;
    public int Y { get; } = y;
    public int Weighting = 1;
    public bool Walkable = true;
}

/// <summary>Finds paths on a grid without diagonal steps. Among equally short paths it takes the one over the lightest tiles, and
/// among equally light ones always the same, so that two devices agree.</summary>
public sealed class TileGrid
{
    private const int StepCost = 1_000_000;
    private static readonly (int X, int Y)[] Steps = [(1, 0), (0, 1), (0, -1), (-1, 0)];
    private readonly Tile[,] _tiles;

    public TileGrid(int gridX, int gridY)
    {
        _tiles = new Tile[gridX, gridY];
        for (var x = 0; x < gridX; x++)
            for (var y = 0; y < gridY; y++)
                _tiles[x, y] = new Tile(x, y);
    }

    public int gridX => _tiles.GetLength(0);
    public int gridY => _tiles.GetLength(1);
    public IEnumerable<Tile> All => _tiles.Cast<Tile>();

    public Tile? At(int x, int y) => x >= 0 && y >= 0 && x < gridX && y < gridY ? _tiles[x, y] : null;

    /// <summary>From the start to the end, both included; null when there is no path.</summary>
    public List<Tile>? FindPath(Tile from, Tile to)
    {
        var open = new PriorityQueue<Tile, (int Cost, int Order)>();
        var best = new Dictionary<Tile, (int Cost, Tile? Before)> { [from] = (0, null) };
        var order = 0;
        open.Enqueue(from, (0, order));
        while (open.TryDequeue(out var at, out var reached))
        {
            if (at == to)
                return Trace(best, to);
            if (reached.Cost > best[at].Cost)
                continue;
            foreach (var (x, y) in Steps)
            {
                if (At(at.X + x, at.Y + y) is not { Walkable: true } next)
                    continue;
                var cost = reached.Cost + StepCost + next.Weighting;
                if (best.TryGetValue(next, out var known) && known.Cost <= cost)
                    continue;
                best[next] = (cost, at);
                open.Enqueue(next, (cost, ++order));
            }
        }
        return null;
    }

    private static List<Tile> Trace(Dictionary<Tile, (int Cost, Tile? Before)> best, Tile to)
    {
        var path = new List<Tile>();
        for (Tile? at = to; at != null; at = best[at].Before)
            path.Add(at);
        path.Reverse();
        return path;
    }
}
