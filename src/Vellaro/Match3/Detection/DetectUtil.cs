namespace Vellaro.Match3.Utilities;

/// <summary>Finds matches and possible swaps. It works on a copy of the board, refreshed before each query, and returns the board's
/// own cells.</summary>
public static partial class DetectUtil
{
    private const int CACHED_COMBOS_CAPACITY = 2;
    private const int COMBO_CAPACITY = 20;
    private const int MAX_COMBO_CELL_COUNT = 5;

    private static readonly List<CachedCombo> _cachedCombos = new(CACHED_COMBOS_CAPACITY);
    private static int _cachedCombosIndex;
    private static LevelPresenter? _levelPresenter;
    private static GridPresenter _battleGrid = new();
    private static SimpleGrid _grid = new();

    /// <summary>The cells that exist, on the board and in the copy.</summary>
    private static (CellView Board, CellView Copy, int Place)[] _pairs = [];
    private static BoardNumbers _numbers = new(0, 0);

    /// <summary>Indexed by place, like `_numbers`.</summary>
    private static CellView[] _copies = [];

    /// <summary>Grades swaps by the largest shape they make; the older search lists them by colour pairs.</summary>
    public static bool UseNewDetect;

    public static void Init(bool useNewDetect)
    {
        _levelPresenter = Match3Controller.Instance?.LevelPresenter;
        _battleGrid = _levelPresenter?.GridPresenter ?? new GridPresenter();
        UseNewDetect = useNewDetect;
        _grid = new SimpleGrid();
        _grid.Init(_battleGrid);
        Bind();
        ResetCachedCombos();
    }

    public static void Release()
    {
        ResetCachedCombos();
        ReleaseDetectPossibleSwaps();
        ReleaseCheckMatch();
        (_levelPresenter, _battleGrid, _grid) = (null, new GridPresenter(), new SimpleGrid());
        Bind();
    }

    public static SimpleGrid GetGrid() => _grid;

    public static void ResetCachedCombos()
    {
        _cachedCombosIndex = 0;
        _cachedCombos.ForEach(c => c.Reset());
        while (_cachedCombos.Count < CACHED_COMBOS_CAPACITY)
            _cachedCombos.Add(new CachedCombo(COMBO_CAPACITY, MAX_COMBO_CELL_COUNT));
    }

    /// <summary>Two consecutive searches keep separate results; a third one reuses those of the first.</summary>
    public static CachedCombo GetCachedCombo()
    {
        var cached = _cachedCombos[_cachedCombosIndex++ % CACHED_COMBOS_CAPACITY];
        _cachedCombosIndex %= CACHED_COMBOS_CAPACITY;
        cached.Reset();
        return cached;
    }

    public static void InitFromGrid() => CopyPieces(ColorType.Color12);

    /// <summary>Pieces of both sides' colours take the given colour, which must be one of the two sides'.</summary>
    public static void InitFromGridBean(ColorType colorType)
    {
        if (colorType is ColorType.Color1 or ColorType.Color2)
            CopyPieces(colorType);
    }

    /// <summary>Fills the copy as if every piece had fallen to the bottom of its column and upcoming pieces had filled the gaps.</summary>
    public static void DropFromGrid()
    {
        for (var x = 0; x < _grid.Width; x++)
        {
            var row = _grid.Height;
            for (var y = _grid.Height - 1; y >= 0; y--)
                if (_battleGrid[x, y]?.MatchItem is { } piece)
                    Put(x, --row, piece.ColorType, piece.ItemType);
            for (var k = 0; row > 0; k++)
                Put(x, --row, _levelPresenter!.PreCreatedColors[x][k], ItemType.NormalColor);
        }

        static void Put(int x, int y, ColorType colour, ItemType type)
        {
            var piece = PlaceholderAt(_grid[x, y]!);
            (piece.ColorType, piece.ItemType) = (colour, type);
        }
    }

    public static ColorType GetCellColor(CellView? cell) =>
        cell is { CellType: not CellType.None, MatchItem: { ItemType: not ItemType.None } piece } ? piece.ColorType : ColorType.None;

    /// <summary>The colour that both have in common; pieces of both sides' colours match either side.</summary>
    public static ColorType CheckSameColor(ColorType a, ColorType b) => (a, b) switch
    {
        _ when a == b => a,
        (ColorType.Color12, ColorType.Color1 or ColorType.Color2) => b,
        (ColorType.Color1 or ColorType.Color2, ColorType.Color12) => a,
        _ => ColorType.None,
    };

    public static bool IsCellColorMatched(CellView? a, CellView? b) =>
        a?.MatchItem is { } one && b?.MatchItem is { } other && CheckSameColor(one.ColorType, other.ColorType) != ColorType.None;

    /// <summary>Whether two pieces combine when swapped. Covered pieces don't.</summary>
    public static bool IsCellTypeMatched(CellView? a, CellView? b) =>
        a is { CellType: not CellType.None, MatchItem: { Cover: null, ItemType: not ItemType.None } one }
        && b is { CellType: not CellType.None, MatchItem: { Cover: null, ItemType: not ItemType.None } other }
        && IsMatchTypeMatched(one.ItemType, other.ItemType);

    public static bool IsMatchTypeMatched(ItemType a, ItemType b) =>
        GoesWith(a, b) || GoesWith(b, a) || IsClassic(a) && IsClassic(b);

    public static bool Is2ColorSame(int a, int b) => a > 0 && a == b || IsBeanAndSide(a, b) || IsBeanAndSide(b, a);

    /// <summary>The overload for scripts.</summary>
    public static bool IsColorSame(params int[] colors) => IsColorSame(colors.AsSpan());

    public static bool IsColorSame(params ReadOnlySpan<int> colors)
    {
        for (var i = 0; i < colors.Length; i++)
            for (var j = i + 1; j < colors.Length; j++)
                if (!Is2ColorSame(colors[i], colors[j]))
                    return false;
        return true;
    }

    private static bool GoesWith(ItemType a, ItemType b) => a switch
    {
        ItemType.WhitePiece or ItemType.Puffer => true,
        // Blasts can't remove a magnet, so its cell would never be free again.
        ItemType.Soccer => b is not (ItemType.Treasure or ItemType.Bomberman),
        ItemType.Bat or ItemType.Compass => b != a && b is not (ItemType.Treasure or ItemType.Bomberman),
        _ => false,
    };

    private static bool IsClassic(ItemType type) => type is >= ItemType.Bomb and <= ItemType.Lightning;

    private static bool IsBeanAndSide(int a, int b) => a == (int)ColorType.Color12 && b is ((int)ColorType.Color1 or (int)ColorType.Color2);

    private static void Bind()
    {
        _numbers = new BoardNumbers(_grid.Width, _grid.Height);
        _copies = new CellView[_numbers.Size];
        var pairs = new List<(CellView, CellView, int)>();
        foreach (var cell in _battleGrid.ExistingCells)
        {
            if (_grid[cell.X, cell.Y] is not { } copy)
            {
                VLDebug.LogError($"Can't get original Cell X:{cell.X} Y:{cell.Y}");
                continue;
            }
            var place = _numbers.Place(cell.X, cell.Y);
            _copies[place] = copy;
            pairs.Add((cell, copy, place));
        }
        _pairs = [.. pairs];
    }

    /// <summary>Pieces of both sides' colours take the given colour.</summary>
    private static void CopyPieces(ColorType beans)
    {
        foreach (var (cell, copy, _) in _pairs)
        {
            if (cell.MatchItem is { } piece)
            {
                var placeholder = copy.MatchItem ?? PlaceholderAt(copy);
                placeholder.ColorType = piece.ColorType == ColorType.Color12 ? beans : piece.ColorType;
                placeholder.ItemType = piece.ItemType;
                placeholder.Cover = piece.Cover;
            }
            else if (copy.MatchItem is { } spare)
            {
                (spare.Cell, copy.MatchItem) = (null, null);
                _grid.TempItems.Add(spare);
            }
        }
    }

    /// <summary>The current copy as numbers.</summary>
    private static BoardNumbers Numbers()
    {
        _numbers.Clear();
        foreach (var (_, copy, place) in _pairs)
            if (copy.MatchItem is { } piece)
                _numbers.Put(place, piece.ColorType, piece.ItemType, piece.Cover != null);
        return _numbers;
    }

    private static ItemView PlaceholderAt(CellView cell)
    {
        if (cell.MatchItem is { } piece)
            return piece;
        piece = _grid.GetTempItem();
        (piece.Cell, cell.MatchItem) = (cell, piece);
        return piece;
    }

    private static CellView OnBoard(CellView cell) => _battleGrid[cell.X, cell.Y] ?? cell;
}
