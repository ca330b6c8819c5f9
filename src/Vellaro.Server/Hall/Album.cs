using Vellaro.Server.Content;
using Vellaro.Server.Players;

namespace Vellaro.Server.Hall;

/// <summary>Sticker books: each sticker is put in its place, and full pages and books earn prizes.</summary>
internal static class Album
{
    /// <summary>The points that a missing sticker takes.</summary>
    public const int Goal = 100;

    /// <summary>Given when no sticker is missing any more.</summary>
    private static readonly Good Instead = new(Good.Coin, 40);

    /// <summary>Claimed prizes are stored as free steps, placed stickers as paid ones.</summary>
    private static PathState State(Call call) => Paths.Of(call.Player, Paths.Album);

    public static object Stickers(Call call) => call.Player.Goods.Where(good => Kinds.Of(good.Key) == Kind.Sticker && good.Value > 0)
        .Select(good => new { id = good.Key, count = good.Value, status = State(call).Paid.Contains(good.Key) ? 1 : 0 });

    public static object Taken(Call call) => State(call).Free.Select(key => key.ToString());

    public static object Spares(Call call) => new
    {
        compensationCount = call.Player.Spares,
        compensationGoal = Goal,
        rewardList = new[] { Goods.Describe(NextMissing(call)) },
    };

    public static object Place(Call call)
    {
        var sticker = call.Number("stickersId");
        if (Kinds.Of(sticker) != Kind.Sticker || !Goods.Has(call.Player, sticker))
            throw new Refusal(Refusal.NotOnOffer, "You have no such sticker");
        State(call).Paid.Add(sticker);
        return new { code = 200 };
    }

    /// <summary>Page 0 stands for the whole book.</summary>
    public static object Receive(Call call) => Take(call, call.Number("albumId"), call.Number("albumPage"));

    /// <summary>Claims everything that is due at once.</summary>
    public static object TakeDue(Call call)
    {
        var due = Keys(call.World.Tables).Where(key => IsDue(call, key.Book, key.Page)).ToArray();
        if (due.Length == 0)
            throw new Refusal(Refusal.NotYet, "Nothing is due yet");
        foreach (var (book, page) in due)
            State(call).Free.Add(Key(book, page));
        return Goods.Give(call, Source.Stickers, due.SelectMany(key => Prize(call.World.Tables, key.Book, key.Page)));
    }

    public static object SwapSpares(Call call)
    {
        if (call.Player.Spares < Goal)
            throw new Refusal(Refusal.NotYet, "There are not enough of these yet");
        var prize = NextMissing(call);
        call.Player.Spares -= Goal;
        var granted = Goods.Give(call, Source.Stickers, prize);
        return new
        {
            compensationCount = call.Player.Spares,
            compensationGoal = Goal,
            rewardList = new[] { Goods.Describe(NextMissing(call)) },
            lastCompensationGoal = Goal,
            lastRewardList = new[] { Goods.Describe(prize) },
            productReward = granted,
        };
    }

    private static Granted Take(Call call, int book, int page)
    {
        if (!Keys(call.World.Tables).Contains((book, page)))
            throw new Refusal(Refusal.NotOnOffer, "There is no such page");
        if (State(call).Free.Contains(Key(book, page)))
            throw new Refusal(Refusal.TakenAlready, "You have this already");
        if (!IsDue(call, book, page))
            throw new Refusal(Refusal.NotYet, "Some stickers are missing");
        State(call).Free.Add(Key(book, page));
        return Goods.Give(call, Source.Stickers, Prize(call.World.Tables, book, page));
    }

    private static IEnumerable<(int Book, int Page)> Keys(GameTables tables) => tables.Rows("book_prize_config")
        .SelectMany(book => Enumerable.Range(0, book.Number("pages") + 1).Select(page => (book.Number("belong"), page)));

    private static bool IsDue(Call call, int book, int page) => !State(call).Free.Contains(Key(book, page)) && call.World.Tables.Rows("sticker_config")
        .Where(sticker => sticker.Number("belong") == book && (page == 0 || sticker.Number("page") == page)).All(sticker => State(call).Paid.Contains(sticker.Number("id")));

    private static Good[] Prize(GameTables tables, int book, int page)
    {
        var row = tables.Rows("book_prize_config").Get(book);
        return page == 0 ? row.Goods("awards") : Good.Read(row.Text("pageawd").Split(';')[page - 1]);
    }

    /// <summary>Page 1 of book 101 is 1011.</summary>
    private static int Key(int book, int page) => page == 0 ? book : book * 10 + page;

    private static Good NextMissing(Call call) =>
        call.World.Tables.Rows("sticker_config").FirstOrDefault(sticker => !Goods.Has(call.Player, sticker.Number("id"))) is { } missing
            ? new Good(missing.Number("id"), 1) : Instead;
}
