using Vellaro.Server.Players;

namespace Vellaro.Server.Hall;

/// <summary>Prizes waiting to be collected.</summary>
internal static class Prizes
{
    /// <summary>Claims the trophy trail's next step, the card given by the team, or what the album owes.</summary>
    public static object Receive(Call call) => call.Number("type") switch
    {
        Source.TrophyRoad => TakeRoad(call, Paths.NextDue(call, Road(call), Paths.Road)),
        Source.TeamCard => Goods.Open(call, call.Player.Parcels.Find(parcel => parcel.Source == Source.TeamCard)?.Id
            ?? throw new Refusal(Refusal.NotYet, "No card waits")),
        Source.Stickers => Album.TakeDue(call),
        _ => throw new Refusal(Refusal.NotOnOffer, "There is no such prize"),
    };

    public static object ReceiveRoad(Call call)
    {
        var cups = call.Number("cup");
        var step = Paths.Steps(call.World.Tables, Paths.Road).FirstOrDefault(row => row.Number("need") == cups);
        return TakeRoad(call, step?.Number("step") ?? throw new Refusal(Refusal.NotOnOffer, "There is no such step"));
    }

    private static Granted TakeRoad(Call call, int step) => Paths.Take(call, Road(call), Paths.Road, step, Source.NewTrophyRoad, withOthers: true);

    public static PathState Road(Call call)
    {
        var road = Paths.Of(call.Player, Paths.Road);
        road.Points = call.Player.MaxCups;
        return road;
    }

    /// <summary>The trophies needed for the last step that was taken.</summary>
    public static int LastNeed(Call call)
    {
        var road = Road(call);
        return Paths.Steps(call.World.Tables, Paths.Road).LastOrDefault(step => road.Free.Contains(step.Number("step")))?.Number("need") ?? 0;
    }

    /// <summary>For developers: the item waits like any other parcel.</summary>
    public static object GiveAnything(Call call)
    {
        var (id, count) = (call.Number("id"), call.Number("count", 1));
        if (count <= 0 || call.World.Tables.Rows("id_config").Find(id) == null)
            throw new Refusal(Refusal.NotOnOffer, "There is no such thing");
        return new { parcel = Goods.Pack(call, 0, [new Good(id, count)]).Id };
    }

    /// <summary>Draws a parcel's box again, once.</summary>
    public static object DrawAgain(Call call)
    {
        var parcel = Goods.Find(call.Player, call.Text("receiveId"));
        if (parcel.Draws < 2)
            throw new Refusal(Refusal.NotYet, "This box was drawn twice");
        Films.Watch(call);
        parcel.Draws--;
        var boxes = parcel.Goods.Where(good => good.Content != null).ToList();
        var chosen = boxes.ElementAtOrDefault(call.Number("boxIndex")) ?? throw new Refusal(Refusal.NotOnOffer, "There is no such box");
        chosen.Content = Boxes.Draw(call.World.Tables, chosen.Id);
        return new { productList = chosen.Content!.Select(Goods.Describe) };
    }

    public static object Confirm(Call call) => Goods.Take(call, call.Text("receiveId"));

    public static object ReceiveParcel(Call call) => Goods.Open(call, call.Text("rid"));

    /// <summary>The prizes of the player's last season, which may be long ago; an empty list if there are none.</summary>
    public static object DescribeSeasonEnd(Call call)
    {
        var parcel = SeasonParcel(call.Player);
        return new
        {
            cupId = 0,
            leagueNum = parcel is { Season: > 0 } ? parcel.Season : call.Time.Season - 1,
            rewardList = (parcel?.Goods ?? []).Select(Goods.Describe),
        };
    }

    public static object ReceiveSeasonEnd(Call call) =>
        Goods.Open(call, SeasonParcel(call.Player)?.Id ?? throw new Refusal(Refusal.TakenAlready, "You have this already"));

    private static Parcel? SeasonParcel(Player player) => player.Parcels.Find(parcel => parcel.Source == Source.League);

    public static object Redeem(Call call)
    {
        const int mostTries = 5;
        var (player, now) = (call.Player, call.Time.Now);
        var tries = player.Today.GetValueOrDefault("codes");
        if (tries >= mostTries)
            throw new Refusal(Refusal.NotYet, "Too many codes for today");
        var code = call.Text("redeemCode").Trim();
        var row = call.World.Tables.Rows("code_config").FirstOrDefault(row => row.Text("code").Equals(code, StringComparison.OrdinalIgnoreCase) && row.IsOn(now));
        if (row == null)
        {
            player.Today["codes"] = tries + 1;
            throw new Refusal(Refusal.NotOnOffer, "There is no such code") { IsCounted = true };
        }
        var key = "code" + row.Text("id");
        if (!player.Ever.TryAdd(key, 1))
            throw new Refusal(Refusal.TakenAlready, "You have used this code");
        return Goods.Give(call, Source.Code, row.Goods("goods"));
    }
}
