namespace Vellaro.Match3.Utilities;

/// The board as plain numbers, for frequent queries. Places are numbered column by column, with an empty margin all around,
/// so looking at a neighbour never needs an edge check.
[NoHotfix]
internal sealed partial class BoardNumbers
{
    /// The furthest that any pattern looks beyond a cell.
    private const int Margin = 4;

    /// Set where there is a piece, whatever its colour.
    private const byte Piece = 0x80;

    private static readonly byte[] ColourBits = MakeColourBits();

    private readonly int _column;
    private readonly byte[] _cells;
    private readonly ItemType[] _partners;
    private bool _hasPartners;

    public BoardNumbers(int width, int height)
    {
        (Width, Height, _column) = (width, height, height + Margin);
        var size = (width + 2 * Margin) * _column + Margin;
        (_cells, _partners, _areas, _known) = (new byte[size], new ItemType[size], new int[size], new int[2 * size]);
        (_runs, _open, _swaps) = (new Run[width * height], new int[width * height], new Swap[2 * width * height]);
    }

    public int Width { get; }
    public int Height { get; }

    /// All places are below this.
    public int Size => _cells.Length;

    public int Place(int x, int y) => (x + Margin) * _column + y;
    public int ColumnOf(int place) => place / _column - Margin;
    public int RowOf(int place) => place % _column;

    public void Clear()
    {
        Array.Clear(_cells);
        Array.Clear(_partners);
        _hasPartners = false;
    }

    /// Pieces without a type count as empty. Covered pieces match by colour but don't combine with neighbours.
    public void Put(int place, ColorType colour, ItemType type, bool isCovered)
    {
        _cells[place] = type == ItemType.None ? (byte)0 : (byte)(Piece | ColourBits[(int)colour]);
        var partner = isCovered ? ItemType.None : type;
        _partners[place] = partner;
        _hasPartners |= partner > ItemType.NormalColor;
    }

    /// One bit per colour; pieces of both sides' colours have both bits.
    private static byte[] MakeColourBits()
    {
        var bits = new byte[(int)ColorType.Color12 + 1];
        for (var colour = ColorType.Any; colour <= ColorType.Color6; colour++)
            bits[(int)colour] = (byte)(1 << (int)colour - 1);
        bits[(int)ColorType.Color12] = (byte)(bits[(int)ColorType.Color1] | bits[(int)ColorType.Color2]);
        return bits;
    }
}
