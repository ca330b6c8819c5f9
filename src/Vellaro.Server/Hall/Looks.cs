using Vellaro.Server.Players;

namespace Vellaro.Server.Hall;

/// <summary>What characters wear. Each has its own look and one other.</summary>
internal static class Looks
{
    public const int StepOfKind = 10000;

    public static int Own(int card) => 100000 + card * 100;
    public static int Other(int card) => Own(card) + 1;
    public static int CardOf(int look) => (look - 100000) / 100;

    /// <summary>Looks last forever, for a day or for five battles; each kind has its own id.</summary>
    private static IEnumerable<int> KindsOf(int look) => [look, look + StepOfKind, look + 2 * StepOfKind];

    public static object Wear(Call call)
    {
        var (player, card, look) = (call.Player, call.Number("cardId"), call.Number("skinId"));
        if (look != 0 && look != Own(card))
        {
            look = call.World.Tables.Rows("id_config").Get(look).Number("goods_id");
            if (call.World.Tables.Rows("skin_config").Get(look).Number("card_id") != card || !CanWear(player, look, call.Time.Now))
                throw new Refusal(Refusal.NotOnOffer, "You have no such look");
            player.Skins[card] = look;
        }
        else
            player.Skins.Remove(card);
        return Describe(call, card);
    }

    /// <summary>0 for a character's own look, also once the other one has expired.</summary>
    public static int Of(Player player, int card, long now) =>
        player.Skins.TryGetValue(card, out var look) && CanWear(player, look, now) ? look : 0;

    /// <summary>Uses up one battle of a look that lasts for five.</summary>
    public static void Use(Player player, int card, long now)
    {
        var look = Of(player, card, now);
        var forBattles = look + 2 * StepOfKind;
        if (look != 0 && !KindsOf(look).Take(2).Any(id => Holds(player, id, now)) && Goods.Has(player, forBattles))
            Goods.Pay(player, forBattles, 1);
    }

    public static object Describe(Call call, int card)
    {
        var (player, now) = (call.Player, call.Time.Now);
        return new
        {
            id = card,
            count = player.Goods.GetValueOrDefault(card),
            lockTime = player.Until.GetValueOrDefault(card) is var rests && rests > now ? rests : 0,
            skinId = Of(player, card, now),
            skins = KindsOf(Other(card)).Where(id => Holds(player, id, now)).Select(id =>
            {
                var (uses, end) = (player.Goods.GetValueOrDefault(id), player.Until.GetValueOrDefault(id));
                var forEver = id == Other(card);
                return new
                {
                    skinId = id,
                    count = forEver ? -1 : end > 0 ? 1 : uses,
                    expireTIme = end > 0 ? (end - now) / 1000 : -1,
                    remainTimes = forEver || end > 0 ? 0 : uses,
                };
            }),
        };
    }

    private static bool CanWear(Player player, int look, long now) => KindsOf(look).Any(id => Holds(player, id, now));

    private static bool Holds(Player player, int id, long now) => Goods.Has(player, id) || player.Until.GetValueOrDefault(id) > now;
}
