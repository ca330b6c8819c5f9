using System.Security.Cryptography;
using Vellaro.Server.Content;
using Vellaro.Server.Players;

namespace Vellaro.Server.Hall;

/// <summary>Wheels with twelve equal sectors.</summary>
internal static class Wheel
{
    public static object Turn(Call call)
    {
        var wheel = call.Number("spinId");
        if (wheel is not (Good.Spin or Good.SuperSpin))
            throw new Refusal(Refusal.NotOnOffer, "There is no such wheel");
        var row = call.World.Tables.Rows("spin_config").Get(wheel);
        Goods.Pay(call.Player, wheel, row.Number("consume"));
        return Turn(call, row);
    }

    /// <summary>For a turn that has already been paid for.</summary>
    public static Granted Turn(Call call, int wheel) => Turn(call, call.World.Tables.Rows("spin_config").Get(wheel));

    public static Good[] Prizes(GameTables tables, int wheel) => tables.Rows("spin_config").Get(wheel).Goods("outsideRewards");

    private static Granted Turn(Call call, Row wheel)
    {
        var player = call.Player;
        var sectors = wheel.Goods("outsideRewards");
        var index = RandomNumberGenerator.GetInt32(sectors.Length);
        List<Good> prizes = [sectors[index]];
        var stars = player.Goods.GetValueOrDefault(Good.SpinStar) + wheel.Number("gainSpinStar");
        if (stars >= wheel.Number("maxSpinStar"))
        {
            // A full ring of stars earns a second prize.
            stars = 0;
            var inside = wheel.Goods("insideRewardcs");
            prizes.Add(inside[RandomNumberGenerator.GetInt32(inside.Length)]);
        }
        player.Goods[Good.SpinStar] = stars;
        return Goods.Give(call, wheel.Number("id") == Good.Spin ? Source.Wheel : Source.SuperWheel, prizes) with { index = index };
    }
}
