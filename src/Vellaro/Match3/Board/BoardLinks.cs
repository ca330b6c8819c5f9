namespace Vellaro.Match3;

/// <summary>Builds the neighbours and drop chains of a board once all its cells exist.</summary>
internal static class BoardLinks
{
    public static void Build(IReadOnlyList<CellView> cells)
    {
        foreach (var cell in cells)
        {
            cell.SetNeighbours();
            cell.SetArounds();
            cell.SetCross();
            cell.SetNext();
            cell.SetPrev();
        }
        // Diagonals depend on the drop directions of their neighbours, which must be set first.
        foreach (var cell in cells)
        {
            cell.SetAboves();
            cell.SetBelows();
        }
    }
}
