namespace Vellaro.Server;

/// <summary>Limits how often each player can do something, over any number of connections. Callers must hold the world's turn.</summary>
internal sealed class Pace(World world, int most, TimeSpan span)
{
    /// <summary>From this many players on, those who have been idle are forgotten.</summary>
    private const int ManyPlayers = 1000;

    private readonly Dictionary<long, Queue<TimeSpan>> _times = [];

    public bool Allows(long player)
    {
        if (!_times.TryGetValue(player, out var times))
        {
            if (_times.Count >= ManyPlayers)
                foreach (var (idle, _) in _times.Where(pair => pair.Value.All(IsOver)).ToArray())
                    _times.Remove(idle);
            _times[player] = times = [];
        }
        while (times.TryPeek(out var first) && IsOver(first))
            times.Dequeue();
        if (times.Count >= most)
            return false;
        times.Enqueue(world.Uptime);
        return true;
    }

    private bool IsOver(TimeSpan time) => world.Uptime - time > span;
}
