namespace Vellaro.Match3.Utilities;

/// Finds matches and possible swaps. It never works on the board itself but on a copy, refreshed before each question; the
/// answers name the board's own cells.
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

    /// Grades swaps by the largest shape they make; the older search lists them by pairs of colours.
    public static bool UseNewDetect;

    public static void Init(bool useNewDetect)
    {
        _levelPresenter = Match3Controller.Instance?.LevelPresenter;
        _battleGrid = _levelPresenter?.GridPresenter ?? new GridPresenter();
        UseNewDetect = useNewDetect;
        _grid = new SimpleGrid();
        _grid.Init(_battleGrid);
        ResetCachedCombos();
    }

    public static void Release()
    {
        ResetCachedCombos();
        ReleaseDetectPossibleSwaps();
        ReleaseCheckMatch();
        (_levelPresenter, _battleGrid, _grid) = (null, new GridPresenter(), new SimpleGrid());
    }

    public static SimpleGrid GetGrid() => _grid;

    public static void ResetCachedCombos()
    {
        _cachedCombosIndex = 0;
        _cachedCombos.ForEach(c => c.Reset());
        while (_cachedCombos.Count < CACHED_COMBOS_CAPACITY)
            _cachedCombos.Add(new CachedCombo(COMBO_CAPACITY, MAX_COMBO_CELL_COUNT));
    }

    /// The results of two searches in a row stay apart; a third one takes the first one's place.
    public static CachedCombo GetCachedCombo()
    {
        var cached = _cachedCombos[_cachedCombosIndex++ % CACHED_COMBOS_CAPACITY];
        _cachedCombosIndex %= CACHED_COMBOS_CAPACITY;
        cached.Reset();
        return cached;
    }

    public static void InitFromGrid() => CopyPieces(colour => colour);

    /// Pieces of both sides' colours take the one given, which is the first or the second side's.
    public static void InitFromGridBean(ColorType colorType)
    {
        if (colorType is ColorType.Color1 or ColorType.Color2)
            CopyPieces(colour => colour == ColorType.Color12 ? colorType : colour);
    }

    /// The board as if every piece had fallen to the bottom of its column and the coming ones had filled it up.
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

    /// The colour that both have in common; a piece of both sides' colours goes with either side's.
    public static ColorType CheckSameColor(ColorType a, ColorType b) => (a, b) switch
    {
        _ when a == b => a,
        (ColorType.Color12, ColorType.Color1 or ColorType.Color2) => b,
        (ColorType.Color1 or ColorType.Color2, ColorType.Color12) => a,
        _ => ColorType.None,
    };

    public static bool IsCellColorMatched(CellView? a, CellView? b) =>
        a?.MatchItem is { } one && b?.MatchItem is { } other && CheckSameColor(one.ColorType, other.ColorType) != ColorType.None;

    /// Two pieces that do something together when they are swapped. Covered ones don't.
    public static bool IsCellTypeMatched(CellView? a, CellView? b) =>
        a is { CellType: not CellType.None, MatchItem: { Cover: null, ItemType: not ItemType.None } one }
        && b is { CellType: not CellType.None, MatchItem: { Cover: null, ItemType: not ItemType.None } other }
        && IsMatchTypeMatched(one.ItemType, other.ItemType);

    public static bool IsMatchTypeMatched(ItemType a, ItemType b) =>
        GoesWith(a, b) || GoesWith(b, a) || IsClassic(a) && IsClassic(b);

    public static bool Is2ColorSame(int a, int b) => a > 0 && a == b || IsBeanAndSide(a, b) || IsBeanAndSide(b, a);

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
        ItemType.Soccer => b != ItemType.Treasure,
        ItemType.Bat or ItemType.Compass => b != a && b != ItemType.Treasure,
        _ => false,
    };

    private static bool IsClassic(ItemType type) => type is >= ItemType.Bomb and <= ItemType.Lightning;

    private static bool IsBeanAndSide(int a, int b) => a == (int)ColorType.Color12 && b is ((int)ColorType.Color1 or (int)ColorType.Color2);

    private static void CopyPieces(Func<ColorType, ColorType> colourOf)
    {
        foreach (var live in _battleGrid.ExistingCells)
        {
            if (_grid[live.X, live.Y] is not { } cell)
            {
                VLDebug.LogError($"Can't get original Cell X:{live.X} Y:{live.Y}");
                continue;
            }
            if (live.MatchItem is { } piece)
            {
                var copy = PlaceholderAt(cell);
                (copy.ColorType, copy.ItemType, copy.Cover) = (colourOf(piece.ColorType), piece.ItemType, piece.Cover);
            }
            else if (cell.MatchItem is { } spare)
            {
                (spare.Cell, cell.MatchItem) = (null, null);
                _grid.TempItems.Add(spare);
            }
        }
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
