namespace Vellaro.Match3;

/// Neighbours and drop chains of a board whose cells are all there.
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
        // Diagonals look at their own neighbours' ways, which have to stand first.
        foreach (var cell in cells)
        {
            cell.SetAboves();
            cell.SetBelows();
        }
    }
}
