using System.Security.Cryptography;
using Vellaro.Server.Content;
using Vellaro.Server.Players;

namespace Vellaro.Server.Hall;

/// <summary>Draws the contents of boxes, with the chances that players are shown.</summary>
internal static class Boxes
{
    /// <summary>Null if the id is not a box.</summary>
    public static Good[]? Draw(GameTables tables, int box)
    {
        if (Kinds.Of(box) != Kind.Box)
            return null;
        // The number of draws, and of pieces in each.
        var (draws, pieces) = tables.Rows("id_config").Get(box).Numbers("param") is [var first, var second] ? (first, second) : (1, 1);
        return [.. Enumerable.Range(0, draws).Select(_ => Draw(tables.Boxes[box])).GroupBy(id => id).Select(same => new Good(same.Key, same.Count() * pieces))];
    }

    /// <summary>The shares are rounded, so each counts in proportion to their sum.</summary>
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
