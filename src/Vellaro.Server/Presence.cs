namespace Vellaro.Server;

/// Players who have the lobby open or are searching too. If there are any, a search waits a little longer, and they are
/// notified of it. Callers must hold the world's turn.
internal sealed class Presence(World world)
{
    private static readonly TimeSpan BetweenWords = TimeSpan.FromSeconds(12);

    private readonly HashSet<long> _inLobby = [];
    private readonly Dictionary<long, TimeSpan> _announced = [];

    public void EnterLobby(long player) => _inLobby.Add(player);
    public void LeaveLobby(long player) => _inLobby.Remove(player);

    /// Players whose window has closed are still in the list, but no longer connected.
    public IEnumerable<long> Others(long player) => _inLobby.Where(other => other != player && world.Chat.IsOnline(other));

    /// Sent now and then while the search lasts.
    public void TellSearch(Players.Player player, int mode)
    {
        if (_announced.TryGetValue(player.Id, out var last) && world.Uptime - last < BetweenWords)
            return;
        _announced[player.Id] = world.Uptime;
        foreach (var other in Others(player.Id))
            world.Chat.TellSearch(other, player, mode);
    }
}
