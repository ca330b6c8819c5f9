namespace Vellaro.Bench;

/// <summary>What all attacks need: players, what they gained, and battles between two of them.</summary>
internal sealed class Impostor(TestServer server)
{
    /// <summary>Enough for a defeat to cost trophies.</summary>
    private const int Cups = 600;

    private int _players;

    public TestServer Server => server;

    public async Task<TestPlayer> LogIn()
    {
        var player = await server.LogIn($"forged-{_players++}");
        server.Change(player, p => (p.Cups, p.MaxCups) = (Cups, Cups));
        return player;
    }

    /// <summary>Coins and trophies since the log-in.</summary>
    public Gain GainOf(TestPlayer player)
    {
        var gain = new Gain();
        server.Change(player, p => gain = new Gain(p.Coins - player.Coins, p.Cups - Cups));
        return gain;
    }

    /// <summary>`leads`: whether the liar has to move first.</summary>
    public async Task<(TestPlayer Liar, TestPlayer Honest, TestLine LiarsLine, TestLine HonestLine)> Meet(bool leads)
    {
        while (true)
        {
            var (liar, honest) = (await LogIn(), await LogIn());
            var (line, other) = (await liar.Connect(await liar.FindOpponent()), await honest.Connect(await honest.FindOpponent()));
            if ((await line.ReadWord("start")).GetProperty("leader_id").GetString() == liar.Uid == leads)
                return (liar, honest, line, other);
            // The next two may get the other order.
            line.Break();
            other.Break();
        }
    }
}
