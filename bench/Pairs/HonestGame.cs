using System.Diagnostics;
using System.Text.Json;

namespace Vellaro.Bench;

/// <summary>A real game in its own process, with a server that shares its time. A script plays honestly; the rival is up to the
/// bench.</summary>
internal sealed class HonestGame : IAsyncDisposable
{
    private readonly PairClock _time;
    private readonly Process _client;
    private readonly CancellationTokenSource _over = new();
    private readonly Task _ticking;
    private int _battles;

    private HonestGame(TestServer server, int battles, PairHabits habits)
    {
        (Server, _time) = (server, new PairClock(server.Folder, 1));
        _time.Invite(0);
        _client = OwnProcess.Start([PairClient.Name, server.Folder, 0, 0, battles, JsonSerializer.Serialize(habits with { IsAlone = true })], PairRun.ShortLived);
        _ticking = Task.Run(() => PairRun.Tick(server.Clock, _time, _over.Token, () => _time.Hold(server.IsAskingBoard)));
    }

    public TestServer Server { get; }

    /// <summary>`battles`: how many it is going to play.</summary>
    public static async Task<HonestGame> Start(int battles, PairHabits habits) => new(await TestServer.Start(hasGame: true), battles, habits);

    /// <summary>Returns when the player is in the lobby, where time stands still until `Play`.</summary>
    public async Task Rest()
    {
        while (!_time.IsReady(_battles + 1))
            await Task.Delay(TimeSpan.FromMilliseconds(10), TimeProvider.System);
    }

    /// <summary>Lets the player look for a rival. Returns when the battle is over.</summary>
    public async Task<BattleReport> Play()
    {
        _time.Invite(++_battles);
        while (await _client.StandardOutput.ReadLineAsync() is { } line)
            if (line.StartsWith(PairClient.ReportMark, StringComparison.Ordinal))
                return JsonSerializer.Deserialize<BattleReport>(line.AsSpan(PairClient.ReportMark.Length))!;
            else if (line.StartsWith(PairClient.FaultMark, StringComparison.Ordinal))
                Complain(JsonSerializer.Deserialize<string>(line.AsSpan(PairClient.FaultMark.Length))!);
        throw new IOException("the game has ended");
    }

    /// <summary>Forged rivals can't know the board.</summary>
    private static void Complain(string fault)
    {
        if (!fault.StartsWith("The two boards differ", StringComparison.Ordinal))
            Console.Error.WriteLine(fault);
    }

    public async ValueTask DisposeAsync()
    {
        _client.Kill();
        await _client.WaitForExitAsync();
        _client.Dispose();
        await _over.CancelAsync();
        await _ticking;
        _time.Dispose();
        await Server.DisposeAsync();
    }
}
