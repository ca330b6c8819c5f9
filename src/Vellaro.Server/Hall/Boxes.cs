using System.Security.Cryptography;
using Vellaro.Server.Content;
using Vellaro.Server.Store;

namespace Vellaro.Server.Hall;

/// What is in a box is drawn here, by the chances that players are shown.
internal static class Boxes
{
    /// Nothing for what is no box.
    public static Good[]? Draw(GameTables tables, int box)
    {
        if (Kinds.Of(box) != Kind.Box)
            return null;
        // So many draws, of so many pieces each.
        var (draws, pieces) = tables.Rows("id_config").Get(box).Numbers("param") is [var first, var second] ? (first, second) : (1, 1);
        return [.. Enumerable.Range(0, draws).Select(_ => Draw(tables.Boxes[box])).GroupBy(id => id).Select(same => new Good(same.Key, same.Count() * pieces))];
    }

    /// The lines are rounded: they count by their share of the sum.
    private static int Draw((int Id, double Share)[] lines)
    {
        const int precision = 1 << 30;
        var at = lines.Sum(line => line.Share) * RandomNumberGenerator.GetInt32(precision) / precision;
        foreach (var (id, share) in lines)
            if ((at -= share) < 0)
                return id;
        return lines[^1].Id;
    }
}
