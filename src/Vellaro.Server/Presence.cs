namespace Vellaro.Server;

/// Who has the lobby open, or searches too: a search waits a little longer for them than for nobody.
internal sealed class Presence
{
    private readonly Lock _lock = new();
    private readonly HashSet<long> _inLobby = [];
    private int _windows;

    /// Games that run. One that ends in the lobby does not say whose it was.
    public void Count(int change)
    {
        lock (_lock)
            _windows += change;
    }

    public void EnterLobby(long player)
    {
        lock (_lock)
            _inLobby.Add(player);
    }

    public void LeaveLobby(long player)
    {
        lock (_lock)
            _inLobby.Remove(player);
    }

    public bool HasCompany(long player)
    {
        lock (_lock)
            return _windows > 1 && _inLobby.Any(other => other != player);
    }
}
