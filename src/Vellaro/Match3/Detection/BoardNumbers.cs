namespace Vellaro.Match3.Utilities;

/// <summary>The board as plain numbers, for frequent queries. Places are numbered column by column, with an empty margin all around,
/// so looking at a neighbour never needs an edge check.</summary>
[NoHotfix]
internal sealed partial class BoardNumbers
{
    /// <summary>The furthest that any pattern looks beyond a cell.</summary>
    private const int Margin = 4;

    /// <summary>Set where there is a piece, whatever its colour.</summary>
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

    /// <summary>All places are below this.</summary>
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

    /// <summary>Pieces without a type count as empty. Covered pieces match by colour but don't combine with neighbours.</summary>
    public void Put(int place, ColorType colour, ItemType type, bool isCovered)
    {
        _cells[place] = type == ItemType.None ? (byte)0 : (byte)(Piece | ColourBits[(int)colour]);
        var partner = isCovered ? ItemType.None : type;
        _partners[place] = partner;
        _hasPartners |= partner > ItemType.NormalColor;
    }

    /// <summary>One bit per colour; pieces of both sides' colours have both bits.</summary>
    private static byte[] MakeColourBits()
    {
        var bits = new byte[(int)ColorType.Color12 + 1];
        for (var colour = ColorType.Any; colour <= ColorType.Color6; colour++)
            bits[(int)colour] = (byte)(1 << (int)colour - 1);
        bits[(int)ColorType.Color12] = (byte)(bits[(int)ColorType.Color1] | bits[(int)ColorType.Color2]);
        return bits;
    }
}
