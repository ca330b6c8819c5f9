using Vellaro.Server.Battle;
using Vellaro.Server.Players;

namespace Server.Tests;

public class SeatTests
{
    /// The player brought the perks 205 and 206, and won another 205. Frames: M a move, T a turn, and + or - a perk pressed or taken
    /// back with its place.
    [Theory]
    [InlineData("+1 M", new[] { 205 })]
    [InlineData("+1 M T +2 M", new[] { 205, 206 })]
    [InlineData("+1 -1 M", new int[0])]
    [InlineData("+1 -1 +1 M", new[] { 205 })]
    [InlineData("M +2", new int[0])]
    [InlineData("+3 M", new int[0])]
    [InlineData("+1 M +3 -3 M", new[] { 205 })]
    public void A_perk_is_used_up_once_it_has_acted(string sent, int[] used)
    {
        var seat = new Seat("", new Player(), new BattleSide { Perks = [205, 206] }, 0, "", TimeSpan.Zero);
        foreach (var frame in sent.Split(' '))
            seat.Keep(frame switch
            {
                "M" => Frame(Frames.Move, 0),
                "T" => Frame(Frames.Turn, 1),
                _ => Frame(frame[0] == '+' ? Frames.Perk : Frames.PerkTakenBack, frame[1] - '0'),
            });
        Assert.Equal(used, seat.UsedPerks);
    }

    private static byte[] Frame(byte code, int place)
    {
        var frame = new byte[Frames.Length];
        (frame[0], frame[9]) = (code, (byte)place);
        return frame;
    }
}
