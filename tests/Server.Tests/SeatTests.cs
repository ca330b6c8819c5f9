using Vellaro.Server.Battle;
using Vellaro.Server.Content;
using Vellaro.Server.Players;

namespace Server.Tests;

public class SeatTests
{
    private static readonly Dictionary<int, GameTables.Perk> Perks = new()
    {
        [205] = new(205, false, Frames.Perk), [206] = new(206, false, Frames.Cell), [207] = new(207, false, Frames.Move),
    };

    /// The player brought 205, which acts at once, 206, which waits for a cell, and 207, which waits for a move. Frames: C a chosen
    /// cell, M a move, T a turn, and + or - a perk pressed or taken back with its place. The fourth one was won in the battle.
    [Theory]
    [InlineData("+1", new[] { 205 })]
    [InlineData("+1 -1 M", new int[0])]
    [InlineData("+1 -1 M +1", new[] { 205 })]
    [InlineData("+1 M +4 -4 M", new[] { 205 })]
    [InlineData("+2 T", new int[0])]
    [InlineData("+2 C", new[] { 206 })]
    [InlineData("M +3 T", new int[0])]
    [InlineData("M +3 T M", new[] { 207 })]
    [InlineData("+4 M", new int[0])]
    public void A_perk_is_used_up_once_it_has_acted(string sent, int[] used)
    {
        var seat = new Seat("", new Player(), new BattleSide { Perks = [205, 206, 207] }, 0, "", TimeSpan.Zero);
        foreach (var frame in sent.Split(' '))
            seat.Keep(frame switch
            {
                "C" => Frame(Frames.Cell, 0),
                "M" => Frame(Frames.Move, 0),
                "T" => Frame(Frames.Turn, 1),
                _ => Frame(frame[0] == '+' ? Frames.Perk : Frames.PerkTakenBack, frame[1] - '0'),
            });
        Assert.Equal(used, seat.UsedPerks(Perks));
    }

    private static byte[] Frame(byte code, int place)
    {
        var frame = new byte[Frames.Length];
        (frame[0], frame[9]) = (code, (byte)place);
        return frame;
    }
}
