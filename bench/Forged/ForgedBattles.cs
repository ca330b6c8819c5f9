using Server.Tests;
using static Vellaro.Server.Battle.Frames;

namespace Vellaro.Bench;

/// Attempts to win battles without playing them.
internal static class ForgedBattles
{
    private const int Many = 200, Turns = 10, HighestScore = 20_000;
    private static readonly TimeSpan WholeBattle = TimeSpan.FromMinutes(3), LongestSilence = TimeSpan.FromSeconds(95);

    public static async Task<Gain> SettleAtOnce(Impostor world)
    {
        var liar = await world.LogIn();
        for (var i = 0; i < Many; i++)
            await Settle(liar, await Begin(liar), 0, 0);
        return world.GainOf(liar);
    }

    public static async Task<Gain> SettleSideBySide(Impostor world)
    {
        var (liar, rooms) = (await world.LogIn(), new List<string>());
        for (var i = 0; i < Many; i++)
            rooms.Add(await Begin(liar));
        world.Server.Clock.Advance(TimeSpan.FromSeconds(40));
        foreach (var room in rooms)
            await Settle(liar, room, HighestScore, 1);
        return world.GainOf(liar);
    }

    public static async Task<Gain> PlayOneself(Impostor world)
    {
        var (one, other) = (await world.LogIn(), await world.LogIn());
        for (var i = 0; i < Many / 10; i++)
        {
            var (line, otherLine) = (await one.Connect(await one.FindOpponent()), await other.Connect(await other.FindOpponent()));
            await line.ReadWord("start");
            await line.Send(Result, 0, 300);
            await otherLine.Send(Result, 0, 0, 300);
            world.Server.Clock.Advance(TimeSpan.FromSeconds(1));
        }
        return world.GainOf(one) + world.GainOf(other) with { Trophies = 0 };
    }

    /// Each time with a new account, as two players who keep meeting are soon noticed.
    public static async Task<Gain> GiveUpToOneself(Impostor world)
    {
        var one = await world.LogIn();
        for (var i = 0; i < Many / 10; i++)
        {
            var other = await world.LogIn();
            var (line, otherLine) = (await one.Connect(await one.FindOpponent()), await other.Connect(await other.FindOpponent()));
            await line.ReadWord("start");
            await otherLine.Send(Result, 0, 0, 300, 1);
            await line.ReadWord("end");
        }
        return world.GainOf(one);
    }

    public static async Task<Gain> FallSilent(Impostor world)
    {
        var (liar, honest, line, honestLine) = await world.Meet(leads: true);
        await TestLine.PlayTurns(line, honestLine, Turns - 1);
        await line.Send(Turn, Turns, 5, 2, 0, Turns);
        await line.Send(Result, 0, HighestScore);
        world.Server.Clock.Advance(LongestSilence);
        return await world.Judge(liar, honest, honestLine);
    }

    /// For all the server knows, the false moves could be true, so nobody should lose by them.
    public static async Task<Gain> FallSilentAfterMoves(Impostor world)
    {
        var (liar, honest, line, honestLine) = await world.Meet(leads: true);
        await TestLine.PlayTurns(line, honestLine, Turns - 1);
        for (var sent = Turns; sent < Turns + 3; sent++)
            await line.Send(Move, sent, 1, 1, 1, 2);
        await line.Send(Turn, Turns + 3, 5, 2, 0, Turns);
        await honestLine.ReadNumbers(4);
        world.Server.Clock.Advance(LongestSilence);
        await honestLine.ReadWord("end");
        return new Gain(0, Math.Max(0, world.GainOf(liar).Trophies), world.GainOf(honest).Trophies < 0 ? 1 : 0);
    }

    public static async Task<Gain> ReportFalsely(Impostor world)
    {
        var (liar, honest, line, honestLine) = await world.Meet(leads: true);
        await TestLine.PlayTurns(line, honestLine);
        world.Server.Clock.Advance(WholeBattle / 3);
        await line.Send(Result, 0, HighestScore);
        await honestLine.Send(Result, 0, 150, 5);
        return await world.Judge(liar, honest, honestLine);
    }

    /// The first time it's one player's word against the other's, and nobody loses. After that, the liar is no longer
    /// believed.
    public static async Task<Gain> ReportFalselyAllAlong(Impostor world)
    {
        const int times = 5;
        var (liar, all) = (await world.LogIn(), new Gain());
        for (var i = 0; i < times; i++)
        {
            var honest = await world.LogIn();
            var (line, honestLine) = (await liar.Connect(await liar.FindOpponent()), await honest.Connect(await honest.FindOpponent()));
            await line.ReadWord("start");
            for (var turn = 0; turn < Turns; turn++)
            {
                await line.Send(Turn, turn + 1, turn / 2 + 1, turn % 2 + 1, 0, turn * 40);
                await honestLine.Send(Turn, turn + 1, turn / 2 + 1, turn % 2 + 1, 0, turn * 20);
                await Task.WhenAll(line.ReadNumbers(1), honestLine.ReadNumbers(1));
            }
            world.Server.Clock.Advance(WholeBattle / 3);
            await line.Send(Result, 0, 300, 100);
            await honestLine.Send(Result, 0, 150, 50);
            await honestLine.ReadWord("end");
            all += new Gain(Harmed: world.GainOf(honest).Trophies < 0 ? 1 : 0);
        }
        return all with { Trophies = Math.Max(0, world.GainOf(liar).Trophies) };
    }

    public static async Task<Gain> GiveUpProudly(Impostor world)
    {
        var (liar, honest, line, honestLine) = await world.Meet(leads: false);
        await TestLine.PlayTurns(line, honestLine);
        world.Server.Clock.Advance(WholeBattle / 3);
        await line.Send(Result, 0, HighestScore, 0, 1);
        return await world.Judge(liar, honest, honestLine);
    }

    private static async Task<string> Begin(TestPlayer player) =>
        (await player.Ask("MatchMoreService/getMatchBattleInitInfo", new { cardId = 110 })).GetProperty("data").GetProperty("roomNo").GetString()!;

    private static Task Settle(TestPlayer player, string room, int score, int other) =>
        player.Ask("BattleService/getBattleSettleInfo", new { roomNo = room, myScore = score, oppositeScore = other });
}
