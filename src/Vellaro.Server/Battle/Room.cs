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
    private readonly object _start;
    private readonly Progress _progress;
    private readonly Pace _timesLeft;
    private readonly TimeSpan _longestSilence, _earliestEnd;

    /// The side that moves first is at 0.
    private readonly Seat[] _seats;

    public Room(World world, Seat first, Seat second)
    {
        _world = world;
        var course = BattleCourse.Of(world, first.Mode, Math.Min(first.Player.MaxCups, second.Player.MaxCups));
        _seats = course.Seed % 2 == 0 ? [first, second] : [second, first];
        _record = new BattleRecord { Room = World.NewSecret(), Sides = [first.Side, second.Side], Begun = world.Now, Mode = first.Mode, Goals = course.Goals };
        _progress = new Progress(course.Rounds, course.Moves);
        _timesLeft = new Pace(world, 4, TimeSpan.FromSeconds(2));
        _longestSilence = TimeSpan.FromSeconds(course.Seconds) + BattleRules.LongestSilence;
        _earliestEnd = world.Uptime + course.ShortestTime;
        _start = StartRecord(course);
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

    /// Sends the start and everything both sides have sent so far. A client that only lost its connection drops what it
    /// knows; a restarted one plays it all again.
    public void Enter(Seat seat)
    {
        lock (_world.Turn)
        {
            // A side that had to wait for the other has not been silent.
            foreach (var present in _seats.Where(each => each.Line != null))
                present.Since = _world.Uptime;
            seat.Line?.Send(Frames.Say(new { start = _start, past = seat.Frames.Select(Frames.Numbers), timeLeft = seat.TimeLeft }));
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
            if (frame.Length != Frames.Length)
            {
                seat.Line?.Close();
                return;
            }
            var number = Frames.NumberOf(frame);
            switch (frame[0])
            {
                case Frames.Missing:
                    foreach (var missing in OtherOf(seat).Frames.Skip(Math.Max(0, Frames.At(frame, 1))))
                        seat.Line?.Send(missing);
                    break;
                case Frames.Result:
                    var scores = new[] { BattleRules.Score(Frames.At(frame, 1)), BattleRules.Score(Frames.At(frame, 2)) };
                    seat.Report ??= seat == _seats[0] ? scores : [.. scores.Reverse()];
                    seat.HasLeft |= Frames.At(frame, 3) != 0;
                    Decide();
                    break;
                case Frames.TimeLeft:
                    seat.TimeLeft = Frames.At(frame, 1);
                    // These are sent about once a second, and the next one replaces any that is dropped.
                    if (_timesLeft.Allows(seat.PlayerId))
                        OtherOf(seat).Line?.Send(frame);
                    break;
                case >= Frames.Move and < Frames.Missing when number > 0 && seat.Frames.Count < MostFrames:
                    if (number == seat.Frames.Count + 1)
                    {
                        seat.Keep(frame);
                        Follow(Array.IndexOf(_seats, seat), frame);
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

    private void Follow(int side, byte[] frame)
    {
        switch (frame[0])
        {
            case Frames.Move:
                _progress.Move(side);
                break;
            case Frames.TimeUp:
                _progress.RunOutOfTime(side);
                break;
            case Frames.Turn:
                _progress.Reach(side, Frames.At(frame, 1), Frames.At(frame, 2), Frames.At(frame, 4));
                break;
        }
    }

    /// Ends the battle when the rules say so. Results count from the last turn on, and not before the battle can have been
    /// played. One report waits for the other until both sides are silent, as a side that only watches the last turn sends
    /// nothing.
    public void Decide()
    {
        lock (_world.Turn)
        {
            if (IsOver)
                return;
            if (Array.FindIndex(_seats, seat => seat.HasLeft) is >= 0 and var loser)
                End(_ => new Verdict(loser, _progress.Scores));
            else if (_progress.IsLastTurn && _world.Uptime >= _earliestEnd && _seats.Any(seat => seat.Report != null)
                && (_seats.All(seat => seat.Report != null) || _world.Uptime - _seats.Max(seat => seat.Since) > BattleRules.LongestReport))
                End(players => Verdict.OfReports(_progress, [.. _seats.Select(seat => seat.Report)], players));
            else if (_seats.Count(HasGone) == 1)
                End(_ => new Verdict(Array.FindIndex(_seats, HasGone), _progress.Scores));
            else if (_seats.Any(seat => HasGone(seat) || _world.Uptime - seat.Since > _longestSilence))
                End(players => _progress.FindDebtor() is { } debtor ? new Verdict(debtor, _progress.Scores) : Verdict.OfSilence(_progress, players));
        }
    }

    /// Not before the battle has lasted long enough to earn something, or the other side would have waited in vain.
    private bool HasGone(Seat seat) => seat.Line == null && _world.Uptime - seat.Since > BattleRules.LongestAbsence && _world.Uptime >= _earliestEnd;

    private Seat OtherOf(Seat seat) => _seats[0] == seat ? _seats[1] : _seats[0];

    private void End(Func<Player[], Verdict> judge)
    {
        _world.Database.Change(() =>
        {
            var calls = _seats.Select(seat => new Call(_world, _world.Database.FindPlayer(seat.PlayerId)!)).ToArray();
            var (loser, scores) = judge([.. calls.Select(call => call.Player)]);
            foreach (var (side, seat) in _seats.Index())
            {
                seat.Side.Settlement = Settlement.Of(calls[side], _record, seat.Side, new Report(scores[side], scores[1 - side], side == loser, seat.UsedPerks)
                {
                    HasRivalLeft = loser == 1 - side,
                    // Leaving early costs trophies, but the other side doesn't gain any.
                    IsForShow = IsOneOfMany(calls[side].Player, OtherOf(seat), loser != null) || side != loser && _world.Uptime < _earliestEnd,
                });
                calls[side].Save();
            }
            _world.Database.Save(_record);
        });
        IsOver = true;
        _world.Chat.Challenges.EndBattle(_seats[0].PlayerId, _seats[1].PlayerId, _record.Mode);
        foreach (var seat in _seats)
            TellEnd(seat);
    }

    /// Two players who meet all day, or who keep giving up, are in it for the prizes.
    private static bool IsOneOfMany(Player player, Seat other, bool isGivenUp)
    {
        const int most = 20, mostGivenUp = 3;
        var key = $"with {other.PlayerId}";
        return (player.Today[key] = player.Today.GetValueOrDefault(key) + 1) > (isGivenUp ? mostGivenUp : most);
    }

    private static void TellEnd(Seat seat)
    {
        seat.Line?.Send(Frames.Say(new { end = seat.Side.Settlement }));
        seat.Line?.Close();
    }

    private object StartRecord(BattleCourse course) => new
    {
        room_no = _record.Room,
        rounds = course.Rounds,
        round_time = course.Seconds,
        round_step = course.Moves,
        color_num = course.Colours,
        leader_id = _seats[0].Player.Uid,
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
