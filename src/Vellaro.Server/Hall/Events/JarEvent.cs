using System.Security.Cryptography;
using Vellaro.Server.Players;

namespace Vellaro.Server.Hall;

/// <summary>Wins earn tickets, which are handed in all at once when the event is over.</summary>
internal class JarEvent : StepsEvent
{
    private const int Running = 0, ToHandIn = 1, Over = 2;

    public override int SourceOf(Run run) => Source.TicketJar;

    public override Dictionary<string, object?> Describe(Call call, Run run)
    {
        var state = State(call, run);
        return new()
        {
            ["data"] = Json.Write(new
            {
                // Each with the number of tickets it takes.
                showRewards = Paths.Steps(call.World.Tables, run.Row.Text("path")).Select(step => (Good: step.Goods("free")[0], Need: step.Number("need")))
                    .Select(prize => new { id = prize.Good.Id, count = prize.Good.Count, index = prize.Need }),
                claim = state.Points,
                showTime = run.Begin,
                status = run.IsOnAt(call.Time.Now) ? Running : Due(call, run).Any() ? ToHandIn : Over,
            }),
        };
    }

    public override Granted Claim(Call call, Run run, int index)
    {
        if (run.IsOnAt(call.Time.Now))
            throw new Refusal(Refusal.NotYet, "The jar is still being filled");
        var due = Paths.TakeDue(call, State(call, run), run.Row.Text("path"));
        return due.Length > 0 ? Goods.Give(call, Source.TicketJar, due) : throw new Refusal(Refusal.TakenAlready, "There is nothing left to take");
    }
}

/// <summary>Tickets pay for draws, in which all lines are equally likely.</summary>
internal sealed class DrawEvent : Happening
{
    public override int SourceOf(Run run) => Source.TicketJar;

    public override Dictionary<string, object?> Describe(Call call, Run run) => new()
    {
        ["data"] = Json.Write(new
        {
            claim = State(call, run).Points,
            minExchange = run.Row.Number("small"),
            maxExchange = run.Row.Number("large"),
            minRewards = Lines(run, "smallGoods").Select(Describe),
            maxRewards = Lines(run, "largeGoods").Select(Describe),
            showRewards = Lines(run, "largeGoods").Select(line => Goods.Describe(line.Good)),
            unlockCup = run.Row.Number("cups"),
        }),
    };

    /// <summary>0 for the small draw, 1 for the large one.</summary>
    public override Granted Claim(Call call, Run run, int index)
    {
        var (state, size) = (State(call, run), index == 0 ? "small" : "large");
        if (state.Points < run.Row.Number(size))
            throw new Refusal(Refusal.NotEnough, "There are not enough tickets");
        state.Points -= run.Row.Number(size);
        var lines = Lines(run, size + "Goods");
        return Goods.Give(call, Source.TicketJar, lines[RandomNumberGenerator.GetInt32(lines.Length)].Good);
    }

    /// <summary>Unused tickets are drawn for the player.</summary>
    public override IEnumerable<Good> Due(Call call, Run run)
    {
        var draws = State(call, run).Points / run.Row.Number("small");
        var lines = Lines(run, "smallGoods");
        return Enumerable.Range(0, draws).Select(_ => lines[RandomNumberGenerator.GetInt32(lines.Length)].Good);
    }

    private static object Describe((Good Good, int Rarity) line) => new { id = line.Good.Id, count = line.Good.Count, type = line.Rarity };

    /// <summary>Written as "id,count,rarity|...".</summary>
    private static (Good Good, int Rarity)[] Lines(Run run, string column) => [.. run.Row.Text(column).Split('|')
        .Select(line => line.Split(',').Select(int.Parse).ToArray()).Select(line => (new Good(line[0], line[1]), line[2]))];
}

/// <summary>Goods sold for money while the event lasts.</summary>
internal sealed class SaleEvent : Happening
{
    public override int SourceOf(Run run) => Source.Shop;

    public override Dictionary<string, object?> Describe(Call call, Run run) => new()
    {
        ["data"] = Json.Write(new { claim = 0 }),
        ["giftList"] = call.World.Tables.Rows("goods_config").Where(row => row.Text("per") == "sale").Select(row => new
        {
            giftId = row.Number("id"),
            buyCount = Limits.Used(call.Player, row),
            productId = row.Text("product"),
            limit = row.Number("limit"),
            rewardList = row.Goods("goods").Select(good => new { id = good.Id, count = good.Count }),
        }),
    };

    public override Granted Claim(Call call, Run run, int index) => throw new Refusal(Refusal.NotOnOffer, "This is for sale");
    public override IEnumerable<Good> Due(Call call, Run run) => [];
    public override bool OnBattle(Call call, Run run, Played battle) => false;
}
