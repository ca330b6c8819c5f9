using static Vellaro.Server.Battle.Frames;

namespace Vellaro.Bench;

/// <summary>Attempts to flood others with messages, and to ask for cards without a pause.</summary>
internal static class ForgedPeople
{
    private const int Flood = 5_000;
    private const string Enter = "1001:1:0:15{}", Challenged = "\"type\":61";

    public static async Task<Gain> WishAgain(Impostor world)
    {
        const int times = 50, coinsForHelp = 10;
        var (asker, helper) = (await world.LogIn(), await world.LogIn());
        await helper.Ask("TeamService/joinTeamV2", new { tid = 1 });
        for (var i = 0; i < times; i++)
        {
            await asker.Ask("TeamService/joinTeamV2", new { tid = 1 });
            await asker.Ask("TeamService/sendHelpV2", new { cardId = 110 });
            await helper.Ask("TeamService/helpV2", new { toId = asker.Uid });
            await asker.Ask("TeamService/leaveTeamV2", new { });
        }
        return world.GainOf(asker) + world.GainOf(helper) + new Gain(-coinsForHelp);
    }

    /// <summary>The rival reads nothing for a while, as with a bad connection.</summary>
    public static async Task<Gain> FloodRival(Impostor world)
    {
        var (_, _, line, honestLine) = await world.Meet(leads: true);
        for (var i = 0; i < Flood; i++)
            await line.Send(TimeLeft, 0, i);
        await honestLine.Send(Move, 1);
        return new Gain(Harmed: await IsAlive(honestLine, line) ? 0 : 1);
    }

    /// <summary>Opens a new connection for every few messages.</summary>
    public static async Task<Gain> FloodChat(Impostor world)
    {
        const int lines = 40, messages = 5, most = 10;
        var (liar, honest) = (await world.LogIn(), await world.LogIn());
        foreach (var player in new[] { liar, honest })
            await player.Ask("TeamService/joinTeamV2", new { tid = 1 });
        var honestLine = await Chat(world, honest);
        await honestLine.Send(Enter);
        for (var i = 0; i < lines; i++)
        {
            var line = await Chat(world, liar);
            await line.Send(Enter);
            for (var j = 0; j < messages; j++)
                await line.Send("""1002:1:0:15{"msg":"x"}""");
            await CountUntilNow(line);
            line.Break();
        }
        return new Gain(Harmed: await CountUntilNow(honestLine, "\"type\":2") > most ? 1 : 0);
    }

    /// <summary>Keeps reporting to be ready after an agreed challenge.</summary>
    public static async Task<Gain> FloodFriend(Impostor world)
    {
        const int most = 20;
        var (liar, honest) = (await world.LogIn(), await world.LogIn());
        var (line, honestLine) = (await Chat(world, liar), await Chat(world, honest));
        await line.Send($$"""1003:0:0:15{"type":61,"destuid":"{{honest.Uid}}"}""");
        await honestLine.ReadText();
        await honestLine.Send($$"""1003:0:0:15{"type":62,"value":1,"destuid":"{{liar.Uid}}"}""");
        await line.ReadText();
        for (var i = 0; i < Flood; i++)
            await line.Send($$"""1003:0:0:15{"type":63,"value":1,"destuid":"{{honest.Uid}}"}""");
        await CountUntilNow(line);
        return new Gain(Harmed: await CountUntilNow(honestLine) > most ? 1 : 0);
    }

    /// <summary>A crowd challenges somebody who wants to play with a friend. All claim to have been invited by that player.</summary>
    public static async Task<Gain> ChallengeWithoutEnd(Impostor world)
    {
        const int strangers = 40, most = 3;
        var (honest, friend) = (await world.LogIn(), await world.LogIn());
        world.Server.Change(honest, player => player.Inviter = long.Parse(friend.Uid));
        var honestLine = await Chat(world, honest);
        for (var i = 0; i < strangers; i++)
        {
            var stranger = await world.LogIn();
            world.Server.Change(stranger, player => player.Inviter = long.Parse(honest.Uid));
            await Challenge(stranger);
        }
        var fromStrangers = await CountUntilNow(honestLine, Challenged);
        await Challenge(friend);
        return new Gain(Harmed: fromStrangers > most || await CountUntilNow(honestLine, Challenged) == 0 ? 1 : 0);

        async Task Challenge(TestPlayer player)
        {
            var line = await Chat(world, player);
            await line.Send($$"""1003:0:0:15{"type":61,"destuid":"{{honest.Uid}}"}""");
            await CountUntilNow(line);
        }
    }

    /// <summary>A house has few places, and whoever lives in it is everybody's friend there.</summary>
    public static async Task<Gain> FillHouse(Impostor world)
    {
        const int strangers = 50;
        for (var i = 0; i < strangers; i++)
            await (await world.LogIn()).Ask("MatchService/matchTrainSettle", new { level = 1, star = 3, score = 300, endTime = "1" });
        var (honest, friend) = (await world.LogIn(), await world.LogIn());
        foreach (var player in new[] { honest, friend })
            world.Server.Change(player, p => p.Stars = 1);
        var friends = (await honest.Ask("InviteFriend/getFriendRank", new { })).GetProperty("data").ToString();
        return new Gain(Harmed: friends.Contains($"\"{friend.Uid}\"") ? 0 : 1);
    }

    private static async Task<bool> IsAlive(TestLine line, TestLine other)
    {
        try
        {
            await line.Send([1]);
            while (await line.Read() is { Length: > 0 } read)
                if (read is [1])
                    return (await other.ReadNumbers(1)).Count == 1;
            return false;
        }
        catch (System.Net.WebSockets.WebSocketException)
        {
            return false;
        }
    }

    private static Task<TestLine> Chat(Impostor world, TestPlayer player) => player.Connect(world.Server.Address.Replace("http", "ws") + "/chat");

    /// <summary>The number of messages with this text that arrive before the server echoes a heartbeat.</summary>
    private static async Task<int> CountUntilNow(TestLine line, string text = "")
    {
        await line.Send("1");
        var count = 0;
        while (await line.ReadText() is var message and not "1")
            count += message.Contains(text) ? 1 : 0;
        return count;
    }
}
