namespace Vellaro.Match3;

/// <summary>One square of the board: its position, its piece, its cover, and the cells around it. Row 0 is at the top. The neighbour
/// lists and the drop chain are built once, when all cells exist.</summary>
public class CellView
{
    private const int OrderWithoutTile = 99;

    private List<CellView> _neighbours = [];
    private List<CellView> _arounds = [];
    private List<CellView> _cross = [];
    private CellView?[] _aboves = new CellView?[2];
    private CellView?[] _belows = new CellView?[2];

    public GridPresenter? CurrentGrid;

    /// <summary>False for a hole.</summary>
    public bool Exists;
    public int X;
    public int Y;
    public SpriteRenderer[] Borders = [];
    public SpriteRenderer? TileRenderer;
    public BoxCollider? Collider;
    public SceneObject? _startArea;
    public Transform? transform;

    /// <summary>The side where pieces leave the cell.</summary>
    public Direction Direction;
    public CellType CellType;

    /// <summary>The piece resting here.</summary>
    public ItemView? MatchItem;

    /// <summary>The piece that is moving here.</summary>
    public ItemView? PresetItem;
    public ItemView? PreviousItem;

    /// <summary>At an entry point: the pieces waiting above it, oldest first.</summary>
    public List<ItemView>? PrecreateItems;
    public CellCoverView? Cover;

    /// <summary>New pieces enter the board here.</summary>
    public bool IsStartArea;

    /// <summary>How many operations hold the cell. A locked cell is neither empty nor a source of pieces.</summary>
    public int LockCount;
    public int Multiple = 1;
    public bool IsMoving;

    /// <summary>Keeps the whole board in its dropping phase.</summary>
    public bool IsPausing;

    /// <summary>The cell that pieces come from, and the one they go to.</summary>
    public CellView? Prev;
    public CellView? Next;

    public bool IsLocked => LockCount > 0;
    public bool IsEmpty => MatchItem == null && PresetItem == null && !IsLocked;

    public string name
    {
        get => transform.OrNone()?.Name ?? "";
        set
        {
            if (transform.Alive())
                transform.Name = value;
        }
    }

    public List<CellView> Neighbours => _neighbours;
    public List<CellView> Arounds => _arounds;
    public List<CellView> Cross => _cross;

    /// <summary>Diagonal cells that a piece may slide in from, and those it may slide out to.</summary>
    public CellView?[] Aboves => _aboves;
    public CellView?[] Belows => _belows;

    /// <summary>A random one of the cells above: each read draws from the battle's generator.</summary>
    public CellView? Above => _aboves.Length switch
    {
        2 => _aboves[RandomTool.Range(0, 2)],
        1 => _aboves[0],
        _ => null,
    };

    public CellView? Up => CurrentGrid?[X, Y - 1];
    public CellView? Down => CurrentGrid?[X, Y + 1];
    public CellView? Left => CurrentGrid?[X - 1, Y];
    public CellView? Right => CurrentGrid?[X + 1, Y];
    public Vector3 Pos => Position;
    public Vector3 Position => transform.OrNone()?.Position ?? Vector3.Zero;
    public Vector3 Euler => transform.OrNone()?.Euler ?? Vector3.Zero;

    public void Awake(Transform transform)
    {
        this.transform = transform;
        TileRenderer = transform.Find("Tile")?.Object.GetComponent<SpriteRenderer>();
        Collider = transform.Object.GetComponent<BoxCollider>();
        Borders = [.. transform.Find("Borders")?.Children.Select(c => c.Object.GetComponent<SpriteRenderer>()!) ?? []];
    }

    public void Init()
    {
        if (IsStartArea)
            PrecreateItems = [];
        Cover = null;
    }

    /// <summary>For scripts to fill.</summary>
    public void SetText() { }

    public void SetNeighbours() => _neighbours = Existing((0, 1), (1, 0), (0, -1), (-1, 0));
    public void SetArounds() => _arounds = Existing((0, 1), (1, 1), (1, 0), (1, -1), (0, -1), (-1, -1), (-1, 0), (-1, 1));
    public void SetCross() => _cross = [.. _neighbours, this];
    public void SetNext() => Next = Match3Util.GetNextCell(this) is { CellType: not CellType.None } next ? next : null;
    public void SetPrev() => Prev = Match3Util.GetPrevCell(this) is { CellType: not CellType.None } prev ? prev : null;

    public void SetAboves() => _aboves = Direction switch
    {
        Direction.Up => Diagonals((-1, 1, Direction.Right), (1, 1, Direction.Left)),
        Direction.Down => Diagonals((-1, -1, Direction.Right), (1, -1, Direction.Left)),
        Direction.Left => Diagonals((1, -1, Direction.Down), (1, 1, Direction.Up)),
        Direction.Right => Diagonals((-1, -1, Direction.Down), (-1, 1, Direction.Up)),
        _ => new CellView?[2],
    };

    public void SetBelows() => _belows = Direction switch
    {
        Direction.Up => Diagonals((-1, -1, Direction.Left), (1, -1, Direction.Right)),
        Direction.Down => Diagonals((-1, 1, Direction.Left), (1, 1, Direction.Right)),
        Direction.Left => Diagonals((-1, -1, Direction.Up), (-1, 1, Direction.Down)),
        Direction.Right => Diagonals((1, -1, Direction.Up), (1, 1, Direction.Down)),
        _ => new CellView?[2],
    };

    public bool IsNeighbour(CellView cell, ref Direction dir)
    {
        if (!_neighbours.Contains(cell))
            return false;
        dir = cell.X > X ? Direction.Right : cell.X < X ? Direction.Left : cell.Y > Y ? Direction.Down : Direction.Up;
        return true;
    }

    /// <summary>The nearest cell upstream with a piece that can drop.</summary>
    public CellView? FindExistPrev() => Upstream(c => c is { MatchItem: not null, IsLocked: false });
    public CellView? FindEmptyPrev() => Upstream(c => c.IsEmpty);

    public CellView FindLastEmptyPrev()
    {
        var at = this;
        while (at.Prev is { } prev)
        {
            at = prev;
            if (!at.IsEmpty)
                return at;
        }
        return at;
    }

    public CellView FindPrev()
    {
        var at = this;
        while (at.Prev != null)
            at = at.Prev;
        return at;
    }

    public CellView? FindExistNext() => Downstream(c => !c.IsEmpty);
    public CellView? FindEmptyNext() => Downstream(c => c.IsEmpty);

    public CellView FindNext()
    {
        var at = this;
        while (at.Next != null)
            at = at.Next;
        return at;
    }

    public CellView? FindStart() => FindPrev() is { IsStartArea: true } start ? start : null;

    public CellView? FindNextBelowEmpty()
    {
        var at = this;
        while (true)
        {
            if (at.Next is { IsEmpty: true } next)
                at = next;
            else if (at._belows[0] is { IsEmpty: true } first)
                at = first;
            else if (at._belows[1] is not { } second)
                return at.IsEmpty ? at : null;
            else if (second.IsEmpty)
                at = second;
            else
                return at;
        }
    }

    public void DisplayStartArea() => _startArea.OrNone()?.SetActive(IsStartArea);

    public bool CheckColor(CellView opCell) =>
        MatchItem is { ItemType: not ItemType.None } a && opCell.MatchItem is { ItemType: not ItemType.None } b
        && (a.ColorType == b.ColorType && a.ColorType != ColorType.None || a.ColorType == ColorType.Any || b.ColorType == ColorType.Any);

    public int GetOrder() => TileRenderer.OrNone()?.SortingOrder ?? OrderWithoutTile;
    public bool IsExplodeCover() => Cover.OrNone()?.CanCoverExplode() == true;
    public bool IsCovered(CoverType coverType) => Cover is { Exists: true, IsExplodeAvailable: true } cover && cover.CoverType == coverType;

    public void RemoveCover()
    {
        if (Cover.Alive())
            BattleResourceLoader.Instance.RemoveCellCover(Cover);
        Cover = null;
    }

    /// <summary>False when a cover takes the blast; the cover then calls `onComplete` itself.</summary>
    public virtual bool Explode(MatchType matchType, Action? onComplete, bool showItemExplodeAnim)
    {
        if (IsExplodeCover())
        {
            Cover!.Explode(matchType, onComplete, showItemExplodeAnim);
            return false;
        }
        onComplete?.Invoke();
        return true;
    }

    public T? GetComponent<T>() where T : class => transform.OrNone()?.Object.GetComponent<T>();

    public override string ToString() => $"({X},{Y})";

    private List<CellView> Existing(params ReadOnlySpan<(int X, int Y)> ways)
    {
        var cells = new List<CellView>(ways.Length);
        foreach (var (dx, dy) in ways)
            if (CurrentGrid?[X + dx, Y + dy] is { CellType: not CellType.None } cell)
                cells.Add(cell);
        return cells;
    }

    /// <summary>A diagonal cell counts if it drops in this cell's direction or in the given one.</summary>
    private CellView?[] Diagonals(params ReadOnlySpan<(int X, int Y, Direction Way)> tries)
    {
        var found = new CellView?[2];
        var count = 0;
        foreach (var (dx, dy, way) in tries)
            if (CurrentGrid?[X + dx, Y + dy] is { CellType: not CellType.None } cell && (cell.Direction == Direction || cell.Direction == way))
                found[count++] = cell;
        return found;
    }

    private CellView? Upstream(Func<CellView, bool> wanted)
    {
        for (var at = Prev; at != null; at = at.Prev)
            if (wanted(at))
                return at;
        return null;
    }

    private CellView? Downstream(Func<CellView, bool> wanted)
    {
        for (var at = Next; at != null; at = at.Next)
            if (wanted(at))
                return at;
        return null;
    }
}
