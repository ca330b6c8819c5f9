using Vellaro.Server.Players;

namespace Vellaro.Server.Hall;

/// <summary>A ranking with prizes by place. If there are few players, the computer's fill it up.</summary>
internal class BoardEvent : Happening
{
    private const int Shown = 100, FullBoard = 20;

    public override int SourceOf(Run run) => Source.RankOfDays;

    protected sealed record Place(string Uid, string Name, string Icon, int Points, int Card, int Frame, int Number)
    {
        public object Describe(int likes) => new
        {
            uid = Uid,
            nickName = Name,
            icon = Icon,
            value = Points,
            totalValue = Points,
            likeNum = likes,
            rankNum = Number,
            monthlyCardLevel = Card,
            frame = Frame,
        };
    }

    public override Dictionary<string, object?> Describe(Call call, Run run)
    {
        var (board, likes) = (Board(run), LikeBoard(run));
        var places = List(call, run);
        object Line(Place place) => place.Describe(long.TryParse(place.Uid, out var id) ? call.World.Database.ScoreOf(likes, id) : 0);
        var own = NumberOf(call, run);
        return new()
        {
            ["rankId"] = run.Number.ToString(),
            ["rankNum"] = own,
            ["receiveStatus"] = !run.IsOnAt(call.Time.Now) && Due(call, run).Any() ? 1 : 0,
            ["selfRank"] = Line(new Place(call.Player.Uid, call.Player.Name, call.PictureOf(call.Player.Avatar), call.World.Database.ScoreOf(board, call.Player.Id),
                MonthCard.Level(call.Player, call.Time.Now), call.Player.Frame, own)),
            ["rankList"] = places.Select(Line),
            ["rewardRankList"] = PrizesOf(run, Shown),
            ["rankExpireTime"] = run.End,
        };
    }

    public override Granted Claim(Call call, Run run, int index)
    {
        if (run.IsOnAt(call.Time.Now))
            throw new Refusal(Refusal.NotYet, "The places are not settled yet");
        return TakePrize(call, run);
    }

    public override IEnumerable<Good> Due(Call call, Run run) => State(call, run).Free.Count == 0 ? PrizeOf(run, NumberOf(call, run)) : [];

    public override bool OnBattle(Call call, Run run, Played battle)
    {
        var points = Points.Of(call, run.Row, battle);
        if (points > 0)
            call.World.Database.AddScore(Board(run), call.Player.Id, points);
        State(call, run).Points += points;
        return points > 0;
    }

    protected Granted TakePrize(Call call, Run run)
    {
        var prize = Due(call, run).ToArray();
        if (prize.Length == 0)
            throw new Refusal(Refusal.TakenAlready, "There is nothing left to take");
        State(call, run).Free.Add(1);
        return Goods.Give(call, SourceOf(run), prize);
    }

    /// <summary>One list for each place.</summary>
    protected static IEnumerable<object> PrizesOf(Run run, int places) =>
        Enumerable.Range(1, places).Select(place => PrizeOf(run, place).Select(good => new { id = good.Id, count = good.Count }));

    protected static Good[] PrizeOf(Run run, int place) => place == 0 ? [] : Prizes(run).FirstOrDefault(prize => place <= prize.UpTo).Goods ?? [];

    public static string Board(Run run) => $"{run.Id}:{run.Number}";
    protected static string LikeBoard(Run run) => $"like:{run.Id}:{run.Number}";

    /// <summary>0 for players not on the board.</summary>
    protected static int NumberOf(Call call, Run run)
    {
        var (database, board) = (call.World.Database, Board(run));
        var points = database.ScoreOf(board, call.Player.Id);
        return points == 0 ? 0 : (int)database.CountBetter(board, points) + Computers(call, run).Count(place => place.Points > points) + 1;
    }

    /// <summary>Written as "up to this place=goods;...".</summary>
    protected static IEnumerable<(int UpTo, Good[] Goods)> Prizes(Run run) => run.Row.Text("prizes").Split(';', StringSplitOptions.RemoveEmptyEntries)
        .Select(prize => prize.Split('=')).Select(prize => (int.Parse(prize[0]), Good.Read(prize[1])));

    protected static List<Place> List(Call call, Run run) => [.. call.World.Database.BestScores(Board(run), Shown)
        .Select(score => (Player: call.World.Database.FindPlayer(score.Player)!, score.Points))
        .Select(score => new Place(score.Player.Uid, score.Player.Name, call.PictureOf(score.Player.Avatar), score.Points,
            MonthCard.Level(score.Player, call.Time.Now), score.Player.Frame, 0))
        .Concat(Computers(call, run)).OrderByDescending(place => place.Points).Take(Shown).Select((place, i) => place with { Number = i + 1 })];

    private static IEnumerable<Place> Computers(Call call, Run run)
    {
        var count = Math.Max(0, FullBoard - (int)call.World.Database.CountScores(Board(run)));
        return Computers(run, count, call.Time.Now).Select(computer => OfComputer(call, computer.Who, computer.Points));
    }

    /// <summary>The players that fill up a ranking, best first. They depend only on the run, and score more as it progresses.</summary>
    internal static IEnumerable<(Computer Who, int Points)> Computers(Run run, int count, long now) => Enumerable.Range(0, count)
        .Select(i => (Who: Computer.Pick(run.Number * 131 + run.Id * 17 + i * 4973),
            Points: (int)(run.Row.Number("par") * (0.05 + 0.9 * (FullBoard - i) / FullBoard) * run.PartAt(now))))
        .Where(computer => computer.Points > 0);

    protected static Place OfComputer(Call call, Computer computer, int points) =>
        new(computer.Uid, computer.Name, call.PictureOf(computer.Picture), points, 0, 0, 0);
}

/// <summary>The season's ranking. Its prizes become a parcel as soon as it ends, and no trophies are taken away.</summary>
internal sealed class LeagueEvent : BoardEvent
{
    public override int SourceOf(Run run) => Source.League;

    public override Dictionary<string, object?> Describe(Call call, Run run) => new(base.Describe(call, run))
    {
        ["leagueNum"] = Calendar.SeasonOf(run.Number),
        ["cupId"] = 0,
        ["recoverCup"] = call.Player.Cups,
        ["nextLeague"] = new
        {
            leagueNum = Calendar.SeasonOf(run.Number) + 1,
            beginTime = run.End,
            endTime = run.End + (run.End - run.Begin),
        },
    };
}

/// <summary>Battles under a single rule, in which only the stars count.</summary>
internal sealed class StarDaysEvent : BoardEvent
{
    public override Dictionary<string, object?> Describe(Call call, Run run) => new(base.Describe(call, run))
    {
        ["modelList"] = new[] { call.World.Rules.OfRun(run.Number).Id },
    };
}

/// <summary>Only players who join are on the board. The top three can be given hearts.</summary>
internal sealed class AdvanceRankEvent : BoardEvent
{
    private const int Best = 3;
    private static readonly Good ForLike = new(Good.Coin, 10);

    public override Dictionary<string, object?> Describe(Call call, Run run) => new(base.Describe(call, run))
    {
        ["groupNo"] = HasJoined(call, run) ? run.Number.ToString() : "",
        ["likeNumList"] = call.Player.Today.Keys.Where(key => key.StartsWith("like ")).Select(key => key["like ".Length..]),
    };

    public override bool OnBattle(Call call, Run run, Played battle) => HasJoined(call, run) && base.OnBattle(call, run, battle);

    public static void Join(Call call, Run run)
    {
        if (HasJoined(call, run))
            throw new Refusal(Refusal.TakenAlready, "You have joined already");
        State(call, run).HasPass = true;
    }

    public static Granted Like(Call call, Run run, string uid)
    {
        if (!long.TryParse(uid, out var id) || uid == call.Player.Uid
            || !List(call, run).Take(Best).Any(place => place.Uid == uid))
            throw new Refusal(Refusal.NotYet, "Only the first three get hearts");
        if (!call.Player.Today.TryAdd("like " + uid, 1))
            throw new Refusal(Refusal.TakenAlready, "You have given your heart today");
        call.World.Database.AddScore(LikeBoard(run), id, 1);
        return Goods.Give(call, Source.Like, ForLike);
    }

    private static bool HasJoined(Call call, Run run) => State(call, run).HasPass;
}

/// <summary>Four battles in a row; a defeat ends it. The other fifteen players and their results depend on the run and the
/// player.</summary>
internal sealed class TournamentEvent : BoardEvent
{
    private const int Rounds = 4, Players = 16;

    public override Dictionary<string, object?> Describe(Call call, Run run) => new()
    {
        ["rankNum"] = PlaceOf(call, run),
        ["winCount"] = State(call, run).Points,
        ["winsType"] = State(call, run).Lost,
        ["receiveStatus"] = Due(call, run).Any() ? 1 : 0,
        ["unlockCoins"] = State(call, run).HasPass ? 0 : run.Row.Number("price"),
        ["rewardRankList"] = PrizesOf(run, Players),
        ["rankList"] = Field(call, run).Select(place => place.Describe(0)),
        ["tournamentList"] = new[]
        {
            new
            {
                id = run.Number,
                type = Battle.BattleMode.Tournament,
                startTime = run.Begin,
                endTime = run.End,
                playersNum = Players,
                ticket = run.Row.Number("price"),
                cupLimit = run.Row.Number("cups"),
                rewardList = Prizes(run).Select(prize => new { rank = prize.UpTo, rewards = prize.Goods.Select(Goods.Describe) }),
            },
        },
    };

    /// <summary>The entry fee is paid with the first battle.</summary>
    public static void Enter(Call call, Run run, int round)
    {
        var state = State(call, run);
        if (state.Lost > 0 || round != state.Points + 1 || round > Rounds)
            throw new Refusal(Refusal.NotYet, "This round is not the next one");
        if (round == 1 && !state.HasPass)
            Goods.Pay(call.Player, Good.Coin, run.Row.Number("price"));
        state.HasPass = true;
    }

    public override bool OnBattle(Call call, Run run, Played battle)
    {
        if (battle.Battle.Mode != Battle.BattleMode.Tournament)
            return false;
        if (battle.Outcome.Wins)
            State(call, run).Points++;
        else
            State(call, run).Lost = 1;
        return true;
    }

    public override Granted Claim(Call call, Run run, int index)
    {
        if (State(call, run) is { Lost: 0, Points: < Rounds } && run.IsOnAt(call.Time.Now))
            throw new Refusal(Refusal.NotYet, "Your tournament goes on");
        return TakePrize(call, run);
    }

    public override IEnumerable<Good> Due(Call call, Run run) => State(call, run) is { HasPass: true, Free.Count: 0 } ? PrizeOf(run, PlaceOf(call, run)) : [];

    /// <summary>The player's rival in the next round.</summary>
    public static Computer RivalOf(Call call, Run run) => At(call, run, Play(call, run).Left[1]);

    private static IEnumerable<Place> Field(Call call, Run run)
    {
        var (wins, left) = Play(call, run);
        return wins.Select((won, i) =>
        {
            // 0 for players who are still in it.
            var place = left.Length > 1 && left.Contains(i) ? 0 : Players >> won;
            return i == 0
                ? new Place(call.Player.Uid, call.Player.Name, call.PictureOf(call.Player.Avatar), won, MonthCard.Level(call.Player, call.Time.Now), call.Player.Frame, place)
                : OfComputer(call, At(call, run, i), won) with { Number = place };
        }).OrderByDescending(place => place.Points);
    }

    private static Computer At(Call call, Run run, int i) => Computer.Pick(run.Number * 131 + call.Player.Id * 17 + i * 4973);

    /// <summary>Neighbours meet, and the winners advance; the player comes first. Once the player is out, the others play to the
    /// end.</summary>
    private static (int[] Wins, int[] Left) Play(Call call, Run run)
    {
        var (state, wins, left) = (State(call, run), new int[Players], Enumerable.Range(0, Players).ToArray());
        for (var round = 0; round < (state.Lost > 0 ? Rounds : state.Points); round++)
        {
            left = [.. left.Chunk(2).Select(pair => pair[0] != 0 ? pair[(pair[0] * 7 + run.Number + round) % 2] : round < state.Points ? 0 : pair[1])];
            foreach (var winner in left)
                wins[winner]++;
        }
        return (wins, left);
    }

    /// <summary>Zero to four wins mean place 16, 8, 4, 2 or 1.</summary>
    private static int PlaceOf(Call call, Run run) => Players >> State(call, run).Points;
}
