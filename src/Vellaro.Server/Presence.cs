namespace Vellaro.Server;

/// Who has the lobby open, or searches too: a search waits a little longer for them than for nobody, and they are told of it.
/// Called within the world's turn.
internal sealed class Presence(World world)
{
    private static readonly TimeSpan BetweenWords = TimeSpan.FromSeconds(12);

    private readonly HashSet<long> _inLobby = [];
    private readonly Dictionary<long, TimeSpan> _told = [];

    public void EnterLobby(long player) => _inLobby.Add(player);
    public void LeaveLobby(long player) => _inLobby.Remove(player);

    public bool HasCompany(long player) => Others(player).Any();

    /// Now and then while the search lasts.
    public void TellSearch(Store.Player player)
    {
        if (_told.TryGetValue(player.Id, out var last) && world.Uptime - last < BetweenWords)
            return;
        _told[player.Id] = world.Uptime;
        foreach (var other in Others(player.Id))
            world.Chat.TellSearch(other, player);
    }

    /// Whose window has closed is still in the list, but has no line any more.
    private IEnumerable<long> Others(long player) => _inLobby.Where(other => other != player && world.Chat.IsOnline(other));
}
