using System.Buffers.Binary;
using System.Net.WebSockets;
using static Vellaro.Server.Battle.Frames;

namespace Vellaro.Bench;

/// <summary>`relay 100 [seconds]`: this many players battle over the relay, each with a connection that breaks now and then.</summary>
internal static class RelayBench
{
    public static int Run(string[] args) => RunAsync(args.Length > 0 ? int.Parse(args[0]) : 100, args.Length > 1 ? int.Parse(args[1]) : 30).Result;

    private static async Task<int> RunAsync(int count, int seconds)
    {
        await using var server = await TestServer.Start(TimeProvider.System);
        var players = new List<Player>();
        for (var i = 0; i < count / 2 * 2; i++)
        {
            var login = await server.LogIn($"relay-{i}");
            players.Add(new Player(login.Uid, await login.FindOpponent(), i));
        }
        using var end = new CancellationTokenSource(TimeSpan.FromSeconds(seconds), TimeProvider.System);
        await Task.WhenAll(players.Select(player => player.Play(end.Token)));

        var byUid = players.ToDictionary(player => player.Uid);
        var delays = players.SelectMany(player => player.Delays).Order().ToArray();
        var lost = players.Sum(player => player.Other is { } other ? byUid[other].Sent - player.Received : 1);
        var reordered = players.Sum(player => player.Reordered);
        Console.WriteLine($"frames: {players.Sum(player => player.Received)}");
        Console.WriteLine($"breaks: {players.Sum(player => player.Breaks)}");
        Console.WriteLine($"median-delay-ms: {delays[delays.Length / 2]:0.0} ms");
        Console.WriteLine($"lost: {lost}");
        Console.WriteLine($"reordered: {reordered}");
        return lost + reordered == 0 ? 0 : 1;
    }

    /// <summary>Behaves like the battle's scripts: numbers and keeps its frames, resends those requested, and drops duplicates.</summary>
    private sealed class Player(string uid, string url, int seed)
    {
        /// <summary>After a break, the start record comes with everything this player has sent.</summary>
        private const int LongestMessage = 1 << 19;

        private static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(50);
        private static readonly TimeSpan Rest = TimeSpan.FromSeconds(3);

        private readonly Random _random = new(seed);
        private readonly List<byte[]> _sent = [];
        private readonly SemaphoreSlim _sending = new(1);
        private ClientWebSocket _socket = new();

        public string Uid => uid;
        public string? Other { get; private set; }
        public int Sent => _sent.Count;
        public int Received { get; private set; }
        public int Reordered { get; private set; }
        public int Breaks { get; private set; }
        public List<double> Delays { get; } = [];

        public async Task Play(CancellationToken end)
        {
            await Connect();
            var moving = SendMoves(end);
            using var rest = new CancellationTokenSource();
            _ = moving.ContinueWith(_ => rest.CancelAfter(Rest), TaskScheduler.Default);
            while (!rest.IsCancellationRequested)
                try
                {
                    await Listen(rest.Token);
                }
                catch (Exception e) when (e is WebSocketException or ObjectDisposedException or OperationCanceledException)
                {
                    if (!rest.IsCancellationRequested)
                        await Connect();
                }
            await moving;
        }

        private async Task Connect()
        {
            var socket = new ClientWebSocket();
            await socket.ConnectAsync(new Uri(url), default);
            _socket = socket;
        }

        private async Task SendMoves(CancellationToken end)
        {
            while (!end.IsCancellationRequested)
            {
                await Task.Delay(Pause, TimeProvider.System, default);
                if (Other == null)
                    continue;
                var frame = new byte[21];
                frame[0] = Move;
                BinaryPrimitives.WriteInt32LittleEndian(frame.AsSpan(1), _sent.Count + 1);
                BinaryPrimitives.WriteInt64LittleEndian(frame.AsSpan(5), TimeProvider.System.GetTimestamp());
                lock (_sent)
                    _sent.Add(frame);
                await Send(frame);
                if (_random.Next(200) > 0)
                    continue;
                Breaks++;
                _socket.Abort();
            }
        }

        private async Task Send(byte[] frame)
        {
            await _sending.WaitAsync();
            try
            {
                if (_socket.State == WebSocketState.Open)
                    await _socket.SendAsync(frame, WebSocketMessageType.Binary, true, default);
            }
            catch (Exception e) when (e is WebSocketException or ObjectDisposedException or OperationCanceledException)
            {
                // It is sent again when the relay asks for it.
            }
            finally
            {
                _sending.Release();
            }
        }

        private async Task Listen(CancellationToken stop)
        {
            var buffer = new byte[LongestMessage];
            var length = 0;
            while (true)
            {
                var part = await _socket.ReceiveAsync(buffer.AsMemory(length), stop);
                if (part.MessageType == WebSocketMessageType.Close)
                    throw new WebSocketException("closed");
                length += part.Count;
                if (!part.EndOfMessage)
                    continue;
                await Take(buffer[..length]);
                length = 0;
            }
        }

        private async Task Take(byte[] frame)
        {
            var number = BinaryPrimitives.ReadInt32LittleEndian(frame.AsSpan(1));
            switch (frame[0])
            {
                case Word:
                    if (System.Text.Json.JsonDocument.Parse(frame[1..]).RootElement.TryGetProperty("start", out var start))
                        Other = start.GetProperty("users").EnumerateArray().Select(user => user.GetProperty("uid").GetString()).Single(id => id != uid);
                    break;
                case Missing:
                    byte[][] again;
                    lock (_sent)
                        again = [.. _sent.Skip(BinaryPrimitives.ReadInt32LittleEndian(frame.AsSpan(5)))];
                    foreach (var one in again)
                        await Send(one);
                    break;
                case Move when number == Received + 1:
                    Received = number;
                    Delays.Add(TimeProvider.System.GetElapsedTime(BinaryPrimitives.ReadInt64LittleEndian(frame.AsSpan(5))).TotalMilliseconds);
                    break;
                case Move when number > Received:
                    Reordered++;
                    break;
            }
        }
    }
}
