using Vellaro.Server.Content;
using Vellaro.Server.Players;

namespace Vellaro.Server.Hall;

/// <summary>How often a row of goods can be had: per day, per season, per offer, or ever.</summary>
internal static class Limits
{
    public const string MonthCardShare = "70043";

    /// <summary>A look obtained in another way counts as bought: nobody needs it twice.</summary>
    public static int Used(Player player, Row row) => Math.Max(CountsOf(player, row).GetValueOrDefault(row.Text("id")),
        row.Goods("goods") is [var only] && Kinds.Of(only.Id) == Kind.Look && Goods.Has(player, only.Id) ? 1 : 0);

    /// <summary>A limit of 0 means no limit.</summary>
    public static bool IsUsedUp(Player player, Row row) => row.Number("limit") is > 0 and var limit && Used(player, row) >= limit;

    public static void Use(Player player, Row row)
    {
        if (IsUsedUp(player, row))
            throw new Refusal(Refusal.NotYet, "That was all for now");
        Count(player, row);
    }

    public static void Count(Player player, Row row) => CountsOf(player, row)[row.Text("id")] = Used(player, row) + 1;

    private static SortedDictionary<string, int> CountsOf(Player player, Row row) => row.Text("per") switch
    {
        "day" => player.Today,
        // There is one sale per season.
        "season" or "sale" => player.ThisSeason,
        // Payments after the end of their offer have no limit.
        "offer" => Offers.Find(player, row.Number("id"))?.Bought ?? [],
        _ => player.Ever,
    };
}
