using System.Net.WebSockets;
using static Vellaro.Server.Battle.Frames;

namespace Vellaro.Bench;

/// <summary>Plays a trick on a real game, in the way in which games talk to each other.</summary>
internal sealed class Cheat(TestServer server, TestPlayer player, Trick trick)
{
    private const byte TimeUp = 9;
    private static readonly TimeSpan Moment = TimeSpan.FromMilliseconds(1);

    private string _place = "";
    private TestLine _line = null!;
    private int _sent, _turn;

    /// <summary>Waits for a rival.</summary>
    public async Task Come() => _line = await player.Connect(_place = await player.FindOpponent(trick.Brings));

    /// <summary>Returns when the battle is over. `rival`: ends when it is over for the honest player; the game's time stands still soon
    /// after.</summary>
    public async Task Play(Task rival)
    {
        var start = await _line.ReadWord("start");
        var (turns, parity) = (start.GetProperty("rounds").GetInt32() * 2, start.GetProperty("leader_id").GetString() == player.Uid ? 1 : 0);
        try
        {
            while (await _line.Read() is { Length: > 0 } frame && !IsEnd(frame))
                // The rival is ready for a turn.
                if (frame[0] == Turn && At(frame, 1) * 2 + At(frame, 2) - 2 is var turn && turn >= _turn)
                {
                    await BeReady(turn);
                    if (turn % 2 != parity)
                    {
                        if (trick.IsEarly)
                            await BeReady(Math.Min(turn + 1, turns));
                    }
                    else
                    {
                        await Wait(trick.SecondsIdle, rival);
                        await Send(trick.Turn);
                        if ((turn + 1) / 2 == trick.SilentIn)
                        {
                            await Report();
                            await (trick.SecondsAway > 0 ? ComeAndGo(rival) : _line.ReadWord("end"));
                            return;
                        }
                        await Send($"{TimeUp}");
                        await BeReady(Math.Min(turn + 1, turns));
                    }
                    if (turn == turns)
                        await Report();
                }
        }
        catch (WebSocketException)
        {
            // The server has had enough.
        }
    }

    private async Task ComeAndGo(Task rival)
    {
        while (!rival.IsCompleted)
        {
            _line.Break();
            await Wait(trick.SecondsAway, rival);
            _line = await player.Connect(_place);
            var end = _line.ReadWord("end");
            await Wait(trick.SecondsAway, Task.WhenAny(end, rival));
            if (end.IsCompletedSuccessfully)
                return;
            _ = end.ContinueWith(task => task.Exception, TaskContinuationOptions.OnlyOnFaulted);
        }
    }

    /// <summary>In the game's time.</summary>
    private async Task Wait(int seconds, Task orFor)
    {
        for (var since = server.Clock.GetTimestamp(); !orFor.IsCompleted && server.Clock.GetElapsedTime(since).TotalSeconds < seconds;)
            await Task.Delay(Moment, TimeProvider.System);
    }

    private async Task BeReady(int turn)
    {
        while (_turn < turn)
            await _line.Send(Turn, ++_sent, (++_turn + 1) / 2, 2 - _turn % 2);
    }

    private async Task Send(string operations)
    {
        foreach (var operation in operations.Split(", ", StringSplitOptions.RemoveEmptyEntries))
        {
            int[] numbers = [.. operation.Split(' ').Select(int.Parse), 0, 0, 0, 0];
            await _line.Send((byte)numbers[0], ++_sent, numbers[1], numbers[2], numbers[3], numbers[4]);
        }
    }

    private async Task Report()
    {
        if (trick.Result is [var own, var other, .. var givesUp])
            await _line.Send(Result, 0, own, other, givesUp is [1] ? 1 : 0);
    }

    private static bool IsEnd(byte[] frame) => frame[0] == Word && frame.AsSpan().IndexOf("\"end\""u8) >= 0;
}
