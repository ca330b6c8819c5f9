using Vellaro.Server.Hall;
using Vellaro.Server.Players;

namespace Vellaro.Server.Battle;

/// A battle between two players. Passes each one's frames to the other, once and in order, over any number of
/// connections; decides when one of them is absent; settles the result.
internal sealed class Room
{
    /// Far more than a battle needs, but few enough to send all of them to a client that reconnects.
    private const int MostFrames = 5_000;

    private readonly World _world;
    private readonly BattleRecord _record;
    private readonly Seat[] _seats;
    private readonly byte[] _start;
    private readonly Seat _leader;
    private readonly (int Round, int Side) _lastTurn;
    private readonly TimeSpan _longestSilence;

    public Room(World world, Seat first, Seat second)
    {
        (_world, _seats) = (world, [first, second]);
        var course = BattleCourse.Of(world, first.Mode, _seats.Min(seat => seat.Player.MaxCups));
        _record = new BattleRecord { Room = World.NewSecret(), Sides = [first.Side, second.Side], Begun = world.Now, Mode = first.Mode, Goals = course.Goals };
        (_leader, _lastTurn) = (_seats[course.Seed % 2], (course.Rounds, 2));
        _longestSilence = TimeSpan.FromSeconds(course.Seconds) + BattleRules.LongestSilence;
        _start = Frames.Say(new { start = StartRecord(course) });
        foreach (var seat in _seats)
            (seat.Room, seat.Since) = (this, world.Uptime);
        world.Database.Change(() =>
        {
            foreach (var seat in _seats)
            {
                var call = new Call(world, world.Database.FindPlayer(seat.PlayerId)!);
                Battles.Pay(call, _record);
                call.Save();
            }
            world.Database.Save(_record);
        });
    }

    public bool IsOver { get; private set; }

    /// Sends the start and everything the other side has sent so far, as a reconnecting client drops what it knows.
    public void Enter(Seat seat)
    {
        lock (_world.Turn)
        {
            seat.Since = _world.Uptime;
            seat.Line?.Send(_start);
            if (IsOver)
            {
                TellEnd(seat);
                return;
            }
            foreach (var frame in OtherOf(seat).Frames)
                seat.Line?.Send(frame);
            // Recovers frames that were sent into a broken connection.
            seat.Line?.Send(Frames.AskBehind(seat.Frames.Count));
            OtherOf(seat).Line?.Send(Frames.Say(new { online = true }));
        }
    }

    public void Leave(Seat seat)
    {
        lock (_world.Turn)
        {
            seat.Since = _world.Uptime;
            if (!IsOver)
                OtherOf(seat).Line?.Send(Frames.Say(new { online = false, seconds = (int)BattleRules.LongestAbsence.TotalSeconds }));
        }
    }

    /// A malformed frame closes its sender's connection.
    public void Receive(Seat seat, byte[] frame)
    {
        lock (_world.Turn)
        {
            seat.Since = _world.Uptime;
            var number = frame.Length == Frames.Length ? Frames.NumberOf(frame) : -1;
            switch (frame.Length == Frames.Length ? frame[0] : 0)
            {
                case Frames.Missing:
                    foreach (var missing in OtherOf(seat).Frames.Skip(Math.Max(0, Frames.At(frame, 1))))
                        seat.Line?.Send(missing);
                    break;
                case Frames.Result:
                    seat.Report ??= (Frames.At(frame, 1), Frames.At(frame, 2), Frames.At(frame, 3) != 0);
                    Decide();
                    break;
                case Frames.TimeLeft:
                    OtherOf(seat).Line?.Send(frame);
                    break;
                case >= Frames.FirstOperation and < Frames.Missing when number > 0 && seat.Frames.Count < MostFrames:
                    if (number == seat.Frames.Count + 1)
                    {
                        seat.Keep(frame);
                        OtherOf(seat).Line?.Send(frame);
                    }
                    else if (number > seat.Frames.Count)
                        seat.Line?.Send(Frames.AskBehind(seat.Frames.Count));
                    break;
                default:
                    seat.Line?.Close();
                    break;
            }
        }
    }

    /// Ends the battle when the rules say so.
    public void Decide()
    {
        lock (_world.Turn)
        {
            if (IsOver)
                return;
            var reports = _seats.Select(seat => seat.Report).ToArray();
            if (reports.All(report => report != null) || reports.Any(report => report?.HasGivenUp == true)
                || reports.Any(report => report != null) && _seats.All(seat => seat.Report != null || HasLostItsWord(seat)))
                End(null);
            else if (FindAbsent() is { } absent)
                End(absent);
        }
    }

    /// A side that only watches the last turn sends nothing during it, and finishes a moment after the other.
    private bool HasLostItsWord(Seat seat) => seat.Turn == _lastTurn
        && _world.Uptime - (seat.Since > OtherOf(seat).Since ? seat.Since : OtherOf(seat).Since) > BattleRules.LongestReport;

    /// The side that has gone. If both are merely silent, it is the one the other is waiting for.
    private Seat? FindAbsent()
    {
        var gone = _seats.Where(seat => seat.HasLeft || seat.Line == null && _world.Uptime - seat.Since > BattleRules.LongestAbsence)
            .ToArray();
        if (gone.Length == 1)
            return gone[0];
        if (gone.Length == 0 && !_seats.Any(seat => _world.Uptime - seat.Since > _longestSilence))
            return null;
        var (leader, other) = (_leader, OtherOf(_leader));
        return leader.Turn.CompareTo(other.Turn) switch
        {
            < 0 => leader,
            > 0 => other,
            _ => leader.Turn.Side == 1 ? leader : other,
        };
    }

    private Seat OtherOf(Seat seat) => _seats[0] == seat ? _seats[1] : _seats[0];

    private void End(Seat? absent)
    {
        _world.Database.Change(() =>
        {
            var reports = _seats.Select(seat => ResultOf(seat, absent)).ToArray();
            foreach (var (i, seat) in _seats.Index())
            {
                var (own, other, hasGivenUp) = reports[i];
                var call = new Call(_world, _world.Database.FindPlayer(seat.PlayerId)!);
                seat.Side.Settlement = Settlement.Of(call, _record, seat.Side, new Report(own, other, hasGivenUp, seat.UsedPerks)
                {
                    IsForShow = IsOneOfMany(call.Player, OtherOf(seat)) && reports.Any(report => report.HasGivenUp),
                });
                call.Save();
            }
            _world.Database.Save(_record);
        });
        IsOver = true;
        _world.Chat.Challenges.EndBattle(_seats[0].PlayerId, _seats[1].PlayerId, _record.Mode);
        foreach (var seat in _seats)
            TellEnd(seat);
    }

    /// Two players who keep meeting and giving up are after the trophies, not the game.
    private static bool IsOneOfMany(Player player, Seat other)
    {
        const int most = 3;
        var key = $"with {other.PlayerId}";
        return (player.Today[key] = player.Today.GetValueOrDefault(key) + 1) > most;
    }

    private static void TellEnd(Seat seat)
    {
        seat.Line?.Send(Frames.Say(new { end = seat.Side.Settlement }));
        seat.Line?.Close();
    }

    /// Conflicting reports make a draw; a side that is absent or has given up loses, whatever the scores.
    private (int Own, int Other, bool HasGivenUp) ResultOf(Seat seat, Seat? absent)
    {
        var other = OtherOf(seat);
        var (mine, theirs) = (seat.Report, other.Report);
        if (absent != null || mine?.HasGivenUp == true || theirs?.HasGivenUp == true)
        {
            var loses = absent == seat || mine?.HasGivenUp == true;
            var (own, opposite) = mine is { } told ? (told.Own, told.Other) : theirs is { } word ? (word.Other, word.Own) : (0, 0);
            return loses ? (own, opposite, true) : (Math.Max(own, opposite + 1), opposite, false);
        }
        if (mine is { } a && theirs is { } b && (a.Own, a.Other) != (b.Other, b.Own))
        {
            _world.Log.LogWarning("The two sides of {Room} tell {Mine} and {Theirs}", _record.Room, mine, theirs);
            return (0, 0, false);
        }
        return mine ?? (theirs!.Value.Other, theirs.Value.Own, false);
    }

    private object StartRecord(BattleCourse course) => new
    {
        room_no = _record.Room,
        rounds = course.Rounds,
        round_time = course.Seconds,
        round_step = course.Moves,
        color_num = course.Colours,
        leader_id = _leader.Player.Uid,
        random_seed = course.Seed,
        system_time = _world.Now,
        element_desc = course.Element,
        mode_desc = course.Modes,
        room_rule = new { consecutive = 0 },
        goals = course.Goals,
        users = _seats.Select(seat => new
        {
            uid = seat.Player.Uid,
            nick_name = seat.Player.Name,
            avatar = seat.Player.Avatar,
            avatar_frame = "",
            country_code = seat.Player.Country,
            cup = seat.Player.Cups,
            max_cup = seat.Player.MaxCups,
            card_id = seat.Side.Card,
            card_charge = _world.Tables.Cards[seat.Side.Card].Charge,
            skin_id = Looks.Of(seat.Player, seat.Side.Card, _world.Now),
            items = seat.Side.Perks.Select(id => new { item_id = id, unlock = true }),
            robot_level = 0,
            monthly_card_level = 0,
            settle_skin = 0,
            frame = seat.Player.Frame,
            hof_rank = 0,
            network_latency = 0,
        }).ToArray(),
    };
}
