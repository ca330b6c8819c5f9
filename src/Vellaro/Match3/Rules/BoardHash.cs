/*
 * Mixes the state of a level into one 64-bit number: `Of` walks the cells, then the colour queues,
 * then the generator's seed, and the `Add` overloads fold each value into the running hash. Every
 * step builds on the hash so far, so the order of the walk is part of the result.
 */
namespace Vellaro.Match3.Utilities;

/// <summary>A hash of all that decides how a board continues: pieces, covers, upcoming pieces and colours, the shared generator.</summary>
public static class BoardHash
{
    private const ulong Seed = 14695981039346656037;
    private const ulong Prime = 1099511628211;

    public static ulong Of(LevelPresenter level)
    {
        var hash = Seed;
        foreach (var cell in level.GridPresenter.TotalCells)
        {
            // Adding 1 keeps a cover whose type has the value 0 apart from no cover.
            Add(ref hash, cell.Cover is { } ground ? (int)ground.CoverType + 1 : 0);
            Add(ref hash, cell.MatchItem);
            if (cell.PrecreateItems is not { } waiting)
                continue;
            // The count goes in ahead of the pieces, so lists of different length differ before
            // their contents are read.
            Add(ref hash, waiting.Count);
            foreach (var piece in waiting)
                Add(ref hash, piece);
        }
        foreach (var queue in level.PreCreatedColors)
        {
            Add(ref hash, queue.Count);
            foreach (var colour in queue)
                Add(ref hash, (int)colour);
        }
        Add(ref hash, (int)RandomTool.GetSeed());
        return hash;
    }

    private static void Add(ref ulong hash, ItemView? piece)
    {
        Add(ref hash, piece == null ? 0 : (int)piece.ItemType << 8 | (int)piece.ColorType);
        if (piece == null)
            return;
        Add(ref hash, (int)piece.Direction << 8 | (piece.Cover is { } cover ? (int)cover.CoverType + 1 : 0));
    }

    private static void Add(ref ulong hash, int value) => hash = (hash ^ (uint)value) * Prime;
}
